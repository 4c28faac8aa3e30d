/*
 * Turns the server's share messages into the offer on show. A message with a known table row is
 * kept in SharePortVO, and its text, rewards and deadline are copied for the town; one without
 * takes the town's offer away. The town reports back through onShareOver, which empties
 * SharePortVO.
 */
#include "features/record/profile/Port_Share.h"

#include "data/table.h"
#include "features/town/popups/TipShare.h"
#include "framework/PortLine.h"
#include "framework/TimeManager.h"
#include "net/SocketController.h"
#include "ui/popups/pieces.h"
#include "ui/tips/TipPort.h"

DESCRIBE("ShareOffer", ShareOffer, void, id, sid, v, urlPf);
DESCRIBE("Port_Share", Port_Share, void, DeleteShareVO);
PORT(Port_Share).stays();

Ref<Base_share> ShareOffer::BaseData() const {
  static const Table<Base_share> shares{"base_share"};
  return shares.find(sid);
}
std::string ShareOffer::UrlGet() const {
  const Ref<Base_share> row = BaseData();
  // With picPath "a/", v "2" and picName "b.png" the address is urlPf + "a/2/b.png"; without a row
  // or a picture name it is empty.
  return row && !row->picName.empty() ? urlPf + row->picPath + v + "/" + row->picName : "";
}

Port_Share::Port_Share() {
  SocketController::SetHandler("shareTrigger", {this, &Port_Share::HandlerShareVO});
  SocketController::SetHandler("shareTriggerNull", {this, &Port_Share::DeleteShareVO});
  town::onShareOver.add(this, [this] { SharePortVO(nullptr); });
}

void Port_Share::HandlerShareVO(const Json& jd) {
  const Ref<ShareOffer> offer = make<ShareOffer>();
  if (jd.isObject()) fill(*offer, jd);
  // A sid without a row counts as no offer, as the lines below read that row.
  if (!offer->BaseData()) return DeleteShareVO();
  offer->addTime = TimeManager::CurrentServerTime();
  SharePortVO(offer);

  const Ref<town::ShareVO> shown = make<town::ShareVO>();
  shown->id = offer->id;
  shown->info = offer->BaseData()->info;
  shown->awards = offer->BaseData()->awards;
  shown->UrlGet = offer->UrlGet();
  // An offer received at 1000 runs until 1015.
  shown->until = offer->addTime + ShareOffer::TimeRect + 1;
  town::offerShare(shown);
  reactiveData.force();
}
void Port_Share::DeleteShareVO() {
  town::offerShare(nullptr);
  reactiveData.force();
}

void Port_Share::ToApiShare(const Json& jd, int id, bool isShowAward, Callback<const Json&, const Json&> callBack) {
  // Parameters given in jd are sent as they are; id is used only without them.
  const Json parameters = jd.isNull() ? Json{{"id", id}} : jd;
  api(this, "Share.shareAw", parameters, [parameters, isShowAward, callBack](const Json& reply) {
    if (isShowAward) showGained(reply);
    callBack(reply, parameters);
  });
}

/*
 * Shows the popup for crying a message with a horn, an item that the player must own and can buy
 * here. The popup doesn't send by itself: it passes the text to the Crier given to ShowWorldTalk,
 * with cried as the follow-up. That clears the field, closes the popup and hands the line to the
 * scroll in the town.
 */
#include "features/chat/ChatWorldTalk.h"

#include "data/items/ItemPort.h"
#include "engine/interface/ByHand.h"
#include "engine/interface/screen.h"
#include "features/chat/town/ChatWorldScroll.h"
#include "features/chat/window/ChatAll.h"
#include "features/shops/Port_Exchange.h"
#include "ui/blocks/drafts.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"

namespace chat {

void ShowWorldTalk(Crier send) { OpenUI("WorldTalk", {.parent = container(Layer::Top), .data = given(std::move(send)), .isAdd = true}); }

namespace {

class ChatWorldTalk : public UIViewController<Crier> {
 public:
  Ref<CommonCell> horn;
  Ref<Text> count, curFontNum;
  Ref<InputField> info;
  int useItemIid = 1043;

  void UpdateUI() override { Show(); }
  void UpdateUINull() override { Show(); }
  void Show() {
    horn->Data(make<CommonCellData>(code() + ":1"));
    keepsWords(info, "horn");
    // Show runs on every update of the popup, so the listener must not be added again each time.
    info->onChange.addOnce(this, &ChatWorldTalk::refreshTextNum);
    needs("Send", this, &ChatWorldTalk::mayCry);
    buttonOf(*this, "Send")->object().getOrAdd<ByHand>();
    ReFresh();
    refreshTextNum();
  }
  void ReFresh() { setText(count, text(Func::GetUserHasNum(code()))); }
  void refreshTextNum() { setText(curFontNum, format("({0}/{1})", len16(info->text), info->limit)); }
  void onUpdate() override { curFontNum->alpha = screen.focus.get() != info.get(); }  // the focused field shows its own count
  void Close() { CloseUI("WorldTalk", true); }

  // Gives up with a message if the exchange shop doesn't sell the horn. The offer is built on the
  // first click and reused by later ones.
  void Buy() {
    const Ref<Base_shop> ware = port<shops::Port_Exchange>()->GetBuyAwardID(code());
    if (!ware) return tip()->ViewSys(say("Chat/noHornsSold"));
    if (!vo) vo = offerOf(*ware);
    tip()->ViewBuy(vo);
  }
  void Send() { Data()(info->text, {this, &ChatWorldTalk::cried}); }

 private:
  std::string code() const { return "i_" + text(useItemIid); }
  bool mayCry(bool tell) const {
    // The checks stop at the first that fails, so the player is told one reason at a time. The
    // text is looked at last.
    return ChatAll::mayBeHeard(tell) && (Func::GetUserHasNum(code()) > 0 || unmet(tell, "Chat/noHorn")) && hasWords(info, tell);
  }
  Ref<TipBuyExchangeVo> offerOf(const Base_shop& ware) {
    const Ref<TipBuyExchangeVo> offer = make<TipBuyExchangeVo>();
    offer->name = ItemPort::Find(useItemIid)->name;
    offer->moneyType = ware.payType;
    offer->price = float(ware.price);
    offer->baseId = ware.id;
    offer->originData = make<CommonCellData>(code() + ":1");
    offer->onSuccess = {this, &ChatWorldTalk::buyCallBack};
    return offer;
  }
  // The count on the popup was read when it was shown, so it has to be read again after a
  // purchase.
  void buyCallBack() {
    tip()->ViewSys(say("Popups/bought"));
    ReFresh();
  }
  void cried(const ChatData& line) {
    // The field is tied to the "horn" draft by keepsWords, so it is emptied before closing to keep
    // the sent text from coming back.
    info->set("");
    Close();
    // The popup can be used while no scroll exists; the line is then simply not shown there.
    if (ChatWorldScroll::instance) ChatWorldScroll::instance->SetHorn(line);
  }
  Ref<TipBuyExchangeVo> vo;
};
DESCRIBE("zelq.ui.chat.ChatWorldTalk", ChatWorldTalk, ViewController, horn, count, curFontNum, info, Buy, Send);

}  // namespace
}  // namespace chat

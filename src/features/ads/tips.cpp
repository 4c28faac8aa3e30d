// The choice between an ad and a ticket, and a hero's showcase film.
#include "data/items/ItemPort.h"
#include "engine/io/localisation.h"
#include "features/ads/Port_AD.h"
#include "stage/video/VideoPlayerController.h"
#include "ui/popups/TipVideoVO.h"
#include "ui/screens.h"
#include "ui/views/AsDayTurns.h"

DESCRIBE("TipVideoVO", TipVideoVO, void, url);

namespace ads {
namespace {

class TipADSeeSubItem : public UIViewController<Callback<bool>> {
 public:
  Ref<Text> txtItem;
  Ref<Button> btnL, btnR;

  void UpdateUI() override {
    setText(txtItem, say(70009, Func::MoneyItemToIcon(std::string(Port_AD::ticket) + ":" + text(tickets()), 30)));
    Func::SetGrey(btnR, !tickets());
  }
  void OnClickL() { choose(false); }
  void OnClicR() {
    if (tickets()) choose(true);
  }
  void OnClickClose() { view->Close(); }

 private:
  static int64_t tickets() { return ItemPort::GetUserHasNum(std::string(Port_AD::ticket)); }
  void choose(bool isTicket) {
    Data()(isTicket);
    OnClickClose();
  }
};

class TipSkillVideo : public UIViewController<TipVideoVO> {
 public:
  Ref<Box> videoPlay;

  void UpdateUI() override {
    goesOn(*this);
    videoPlay->object().getOrAdd<VideoPlayerController>()->Play("videoclips/" + lower(Data()->url), Data()->url,
                                                                {.durationIn = .5f, .durationOut = .5f});
  }
  void OnClickClose() {
    CloseUI("TipSkillVideo", true);
    if (Data()) Data()->cb_Close();
  }
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipADSeeSubItem", TipADSeeSubItem, ViewController, txtItem, btnL, btnR, OnClickL, OnClicR, OnClickClose);
DESCRIBE("zelq.ui.martial.TipSkillVideo", TipSkillVideo, ViewController, videoPlay, OnClickClose);

}  // namespace ads

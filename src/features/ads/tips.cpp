// The choice between an ad and a ticket, and a hero's showcase film.
#include "data/items/ItemPort.h"
#include "engine/io/localisation.h"
#include "features/ads/Port_AD.h"
#include "stage/video/VideoPlayerController.h"
#include "ui/blocks.h"
#include "ui/popups/TipVideoVO.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

DESCRIBE("TipVideoVO", TipVideoVO, void, url);

namespace ads {
namespace {

// The data of this popup is the callback that gets the answer: false from the left button for the
// ad, true from the right one for the ticket. Closing the popup by OnClickClose() alone gives no
// answer.
class TipADSeeSubItem : public UIViewController<Callback<bool>> {
 public:
  Ref<Text> txtItem;
  Ref<Button> btnL, btnR;

  void UpdateUI() override {
    const std::string ticket(Port_AD::ticket);
    setText(txtItem, say("Item/ownedCount", Func::MoneyItemToIcon(ticket + ":" + text(ItemPort::GetUserHasNum(ticket)), 30)));
    // The right button depends on owning at least one ticket; the left one has no such condition.
    needs(btnR, this, [](bool tell) { return canPay(std::string(Port_AD::ticket) + ":1", tell); });
  }
  void OnClickL() { choose(false); }
  void OnClicR() { choose(true); }
  void OnClickClose() { view->Close(); }

 private:
  void choose(bool isTicket) {
    checkCallbackOwner(Data(), "TipADSeeSubItem");
    Data()(isTicket);
    OnClickClose();
  }
};

class TipSkillVideo : public UIViewController<TipVideoVO> {
 public:
  Ref<Box> videoPlay;

  void UpdateUI() override {
    // UpdateUI() may run again, so an existing player is reused instead of adding a second one to
    // the box.
    film = videoPlay->object().getOrAdd<VideoPlayerController>();
    play();
  }
  void onUpdate() override {  // repeats the film, which ends in black
    // Until UpdateUI() has run, film is null. Both tests are needed, as a film that isn't playing
    // may not have reached its end.
    if (film && !film->isPlaying && film->player()->isOver()) play();
  }
  void OnClickClose() {
    CloseUI("TipSkillVideo", true);
    if (Data()) Data()->cb_Close();
  }

 private:
  // The path is in lower case, while the second argument keeps the spelling of the url. The film
  // fades in and out for half a second.
  void play() { film->Play("videoclips/" + lower(Data()->url), Data()->url, {.durationIn = .5f, .durationOut = .5f}); }
  Ref<VideoPlayerController> film;
};

}  // namespace

DESCRIBE("zelq.ui.tip.TipADSeeSubItem", TipADSeeSubItem, ViewController, txtItem, btnL, btnR, OnClickL, OnClicR, OnClickClose);
DESCRIBE("zelq.ui.martial.TipSkillVideo", TipSkillVideo, ViewController, videoPlay, OnClickClose);

}  // namespace ads

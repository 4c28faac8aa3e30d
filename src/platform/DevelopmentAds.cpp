/*
 * Plays the ad kit's part with a film of its own. developmentAds() answers the kit's methods by
 * calling operations on "ADManager", and "show" opens AdFilm, which reports the start, the end and
 * the closing in the same way.
 */
#include "platform/DevelopmentAds.h"

#include <cmath>

#include "engine/scene/loop.h"
#include "services/Language.h"
#include "stage/video/VideoPlayerController.h"
#include "ui/screens.h"
#include "ui/views/UIViewSwitcher.h"

static void tellAdManager(const char* operation) { tellGame("ADManager", operation, ""); }

namespace {

class AdFilm : public ViewController {
 public:
  Ref<Box> film;
  Ref<Text> txtLeft;
  Ref<Button> btnSkip, btnDone;

  void OnBeforeShow() override {
    ends = loop.realTime + length;
    seen = false;
    film->object().getOrAdd<VideoPlayerController>()->Play("videoclips/turnipad", "TurnipAd", {.fadeIn = false, .fadeOut = false});
    show(btnSkip, true);
    show(btnDone, false);
    tellAdManager("OnVideoStartPlayback");
  }
  void onUpdate() override {
    if (seen) return;
    // Rounded up, so 4.2 left reads as 5, and the text stays at 1 until the time is over.
    setText(txtLeft, say("Ads/left", toInt(std::ceil(ends - loop.realTime))));
    if (loop.realTime < ends) return;
    seen = true;
    setText(txtLeft, say("Ads/seen"));
    show(btnSkip, false);
    show(btnDone, true);
  }
  void OnBeforeHide() override {
    // The reward has to be told before OnAdClose, which fails a request that is still open.
    // Closing early sends OnAdClose alone, so the request ends without a reward.
    if (seen) {
      tellAdManager("OnEndVideoPlayback");
      tellAdManager("OnReward");
    }
    tellAdManager("OnAdClose");
  }
  void OnClickClose() { view->Close(); }
  void onClickEmpty() {}  // an accidental tap must not cost the reward

 private:
  static constexpr double length = 5;
  double ends = 0;
  bool seen = false;
};

}  // namespace

DESCRIBE("AdFilm", AdFilm, ViewController, film, txtLeft, btnSkip, btnDone, OnClickClose, onClickEmpty);

Json developmentAds(std::string_view method) {
  if (method == "init") tellAdManager("initSuccess");
  else if (method == "isReady") return true;
  else if (method == "load") tellAdManager("OnAdLoad");
  else if (method == "show")
    UIViewSwitcher::LoadToState("AdFilm", ViewState::Show, {.parent = TipPort::tipCanvasTeach(), .additional = true});
  return {};
}

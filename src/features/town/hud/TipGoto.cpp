/*
 * Shows one hint banner at a time and lets flower hints wait for their turn. UpdateUI either shows
 * a hint through Reset or queues it; when its time is up, CloseTip goes on to the next or closes
 * the view. Hidden notes close the view at once, but the queue lives outside it, so goesOn can
 * resume when they return.
 */
#include "features/town/hud/TipGoto.h"

#include <deque>

#include "features/town/hud/notes.h"
#include "framework/DataPort.h"
#include "services/readingTime.h"
#include "shell/MainController.h"
#include "ui/screens.h"

DESCRIBE_ENUM("TipGotoType", town::TipGotoType, GulfTreasure, Flower999);
DESCRIBE("TipGotoData", town::TipGotoData, void, info, sprIcon, closeTime, isShowBtn, tipGotoType);

DESCRIBE("NoteUIController", town::NoteUIController, void);

namespace town {
namespace {

std::deque<Ref<TipGotoData>> queueData;  // banners about flowers that wait for their turn, even while a page hides the current one

// The queue must not be empty; both callers check this first.
Ref<TipGotoData> nextInQueue() {
  const Ref<TipGotoData> hint = queueData.front();
  queueData.pop_front();
  return hint;
}

class TipGoto : public UIViewController<TipGotoData> {
 public:
  Ref<SceneObject> banner;
  Ref<Image> imgIcon;
  Ref<Text> txtInfo;
  Ref<Button> btnGoto;

  void UpdateUI() override {
    if (isHide()) return;
    // Only flower hints wait. A hint of another type replaces the current banner at once.
    if (isBusy && Data()->tipGotoType == TipGotoType::Flower999) queueData.push_back(Data());
    else Reset(Data());
  }
  void OnClickGoto() {
    cancelAll();
    isBusy = false;
    view->Close();
  }
  void onUpdate() override {
    if (isHide()) OnClickGoto();
  }

 private:
  static bool isHide() { return !NoteUIController::isShown; }
  void Reset(const Ref<TipGotoData>& hint) {
    // Stops the timer of the banner before, which would otherwise close this one too early.
    cancelAll();
    isBusy = true;
    show(banner, true);
    banner->setParent(&object());
    hang(Ref<Box>(banner->box), hangAt(.5f, 1, -40, -130));
    setText(txtInfo, hint->info);
    setPicture(imgIcon, hint->tipGotoType == TipGotoType::Flower999 ? "symbols/rose"
                        : hint->sprIcon.empty()                     ? "items/chest"
                                                                    : hint->sprIcon);
    show(btnGoto, hint->isShowBtn);
    // Long texts stay longer: a closeTime of 3 with a reading time of 5 gives 5.
    after(std::max(float(hint->closeTime), readingTime(hint->info)), &TipGoto::CloseTip);
  }
  void CloseTip() {
    if (queueData.empty()) return OnClickGoto();
    show(banner, false);
    // isBusy stays true during the pause, so flower hints arriving now are queued. The queue is
    // checked again because it may have been cleared in the meantime.
    after(1, [this] { queueData.empty() ? OnClickGoto() : Reset(nextInQueue()); });
  }
  bool isBusy = false;
};

// The queue is global and would otherwise carry old hints over a re-entry.
const AtReentry forgetsFlowers{[] { queueData.clear(); }};
const WithMain goesOn{WithMain::running, [] {
                        NoteUIController::onShowHide.add(MainController::instance.get(), [](bool shown) {
                          if (shown && !queueData.empty()) tip()->ViewGoto(nextInQueue());
                        });
                      }};

DESCRIBE("zelq.ui.tip.TipGoto", TipGoto, ViewController, banner, imgIcon, txtInfo, btnGoto, OnClickGoto);

}  // namespace
}  // namespace town

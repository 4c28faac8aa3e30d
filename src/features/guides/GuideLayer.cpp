/*
 * Draws the guide over the game on a canvas of its own. onCreate builds the spotlight, the talk
 * and the bar under one content object, so showContent can hide them together without losing their
 * state. For a step, point() aims the spotlight and speak() sets the voice, the message and the
 * talk; silence() clears the words again but leaves the spotlight alone. The canvas order is
 * chosen anew each time point() is called.
 */
#include "features/guides/GuideLayer.h"

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "shell/MainController.h"
#include "stage/plot/Plot.h"
#include "ui/tips/chain.h"
#include "ui/views/UIViewSwitcher.h"
#include "ui/views/templates.h"

namespace guides {

DESCRIBE("GuideBar", GuideBar, void, contentMsg, txtMsg, btnMsg, btnNext, btnSkip);

constexpr int belowLoadingAndDialogs = 900;

void GuideLayer::onCreate() {
  const Ref<Canvas> canvas = object().add<Canvas>();
  canvas->order = belowLoadingAndDialogs;
  const Ref<Box> all = hang(put<Box>(*canvas, "content"), hangFull());
  content = &all->object();
  spotlight = hang(put<Spotlight>(*all, "spotlight"), hangFull());
  teachTalk = putPart<TeachTalk>(content);
  hang(Ref<Box>(teachTalk->object().box), hangFull(screen.side, 16, screen.side, 16));
  bar = putPart<GuideBar>(content);
  // The buttons start hidden; they are shown only where a guide needs them.
  for (const Ref<Button>& button : {bar->btnMsg, bar->btnNext, bar->btnSkip}) show(button, false);
  silence();
}

void GuideLayer::showContent(bool wanted) {
  const bool story = PlotManager::IsValid() && PlotManager::I()->playing();
  // Loading only keeps a hidden guide from appearing. One that is already visible stays.
  const bool somethingComes = !isSeen() && UIViewLoader::busy();  // else the new page would interrupt the guide
  content->setActive(wanted && !PopupHold::any() && !story && !somethingComes);
}

void GuideLayer::point(const Pointing& step, Spotlight::Aim how) {
  how.shape = step.emptyType;
  const Ref<SceneObject> target = step.hasTarget() ? step.target() : nullptr;
  const Ref<Canvas> below = target ? target->getAbove<Canvas>() : nullptr;  // a dropdown's choices are above the views
  // Goes one above the target's canvas if that is higher than usual: a canvas at 950 puts the
  // guide at 951, while one at 400 leaves it at 900.
  object().get<Canvas>()->order = std::max(belowLoadingAndDialogs, below ? below->order + 1 : 0);
  if (step.hasTarget()) {
    if (!(how.window = spotlight->windowOn(target))) return spotlight->show({});
  } else if (step.followTagPosUpdata) {
    // The given point is the middle of the place, so half the size is taken off: (300, 400) with
    // 160 by 196 starts at (220, 302).
    const Vec2 corner = step.followTagPosUpdata() - step.touchSize * .5f;
    how.window = Rect{corner.x, corner.y, step.touchSize.x, step.touchSize.y};
  }
  if (const Ref<SceneObject> goal = step.dragTo ? step.dragTo() : nullptr) how.dragTo = seenAt(*goal->box).middle();
  spotlight->show(how);
}

void GuideLayer::speak(const Pointing& step, std::string_view voices) {
  if (!step.soundKey.empty()) {
    // Stops the previous voice first, so that two steps don't talk over each other when the player
    // moves on quickly.
    MainController::StopSound();
    MainController::PlaySound(std::string(voices), step.soundKey);
  }
  showMessage(step.message);
  if (step.talk) teachTalk->SetData(TeachTalkVO::GetTalkInfo(step.talker, step.talk));
  // Runs for steps without a talk as well, and so removes the talk of the step before.
  show(teachTalk, bool(step.talk));
}

// A message goes to the bottom, where pages show the least. Buttons without one go to the top, clear of the talk.
void GuideLayer::showMessage(const std::string& message) {
  setText(bar->txtMsg, message);
  show(bar->contentMsg, !message.empty());
  hang(Ref<Box>(bar->object().box), message.empty() ? hangAt(.5f, 0, 0, 88) : hangAt(.5f, 1, 0, -100));
}

void GuideLayer::silence() {
  show(teachTalk, false);
  showMessage("");
}

}  // namespace guides

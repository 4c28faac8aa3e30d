/*
 * Runs the column of seals: lets them pop up in turn, folds them away with the arrow and remembers
 * that choice. onStart restores the saved state and plays the first entrance. Later entrances need
 * two steps: townEnters marks one with AddPlay, and the next onEnable plays it.
 */
#include "shell/MainBtnAnimCtrl.h"

#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "engine/io/prefs.h"
#include "engine/motion/tween.h"
#include "shell/MainController.h"
#include "ui/FuncPort.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/shell.h"

DESCRIBE("MainBtnAnimCtrl", MainBtnAnimCtrl, void, mainBtn, btnMiddle, showVectMiddle, hideVectMiddle, time, timeAnimAdd, showBtnChildNum,
         onClickMain);

// The uid keeps the choices of several players on one device apart. The user must be loaded before
// this is called.
static std::string key() { return "MainBtnStatus" + text(port<UserPort>()->GetUser()->uid); }

void MainBtnAnimCtrl::onStart() {
  instance = this;
  show = prefs().get(key(), 1);
  btnMiddle->local.position.x = (show ? showVectMiddle : hideVectMiddle).x;
  SetBtnStatus();
  isCandClick = true;
  after(.07, &MainBtnAnimCtrl::PlayAnim);
  every(1, &MainBtnAnimCtrl::ChangeChildNum, 0);  // events come and go
}
void MainBtnAnimCtrl::onEnable() {
  if (MainController::instance) MainController::instance->WeakTipEnabled();  // the menu was hidden during a film
  // isAwake stays true until the first PlayAnim, so the first onEnable leaves the entrance to
  // onStart.
  if (!isAwake && playList) PlayAnim();
}

void MainBtnAnimCtrl::PlayAnim() {
  playList = isAwake = false;
  double delay = 0;
  for (SceneObject* each : btnMiddle->children()) {
    if (!each->active()) continue;
    each->local.scale = {.01f, .01f, 1};  // at 0 it would leave the layout, and the others would move up
    scale(each, {1, 1, 1}, .3, {.ease = EaseType::easeOutBack, .delay = delay});
    // Inactive seals take no turn. With the default of .3, the third visible seal starts after .6
    // seconds.
    delay += timeAnimAdd;
  }
}

// With the default limit of 2, two seals hide the arrow and three show it.
void MainBtnAnimCtrl::ChangeChildNum() {
  int seen = 0;
  for (const SceneObject* each : btnMiddle->children()) seen += each->activeSelf();
  ::show(mainBtn, seen > showBtnChildNum);
}
void MainBtnAnimCtrl::SetBtnStatus() {
  if (const Ref<Symbol> arrow = mainBtn->object().getBelow<Symbol>()) arrow->turn = show ? -90 : 90;
  btnMiddle->setActive(show);
}

void MainBtnAnimCtrl::onClickMain() {
  if (isTeach() || !isCandClick || port<FuncPort>()->NoTimeToNext("mainBtn", time + .4f)) return;
  // Blocks further clicks until the slide has ended, so that two slides never move the seals at
  // once.
  isCandClick = false;
  if (MainController::instance) MainController::instance->hideActivBtn();  // its seal "More" is folded away, too
  show = !show;
  prefs().set(key(), show);
  // The seals must be active to be seen sliding in. When folding, SetBtnStatus turns them off
  // after the slide, not before.
  btnMiddle->setActive(true);
  const auto slide = [this](const float& x) { btnMiddle->local.position.x = x; };
  const float in = showVectMiddle.x, out = hideVectMiddle.x;
  tween(show ? out : in, show ? in : out, time, {this, slide})->onComplete.add(this, [this] {
    SetBtnStatus();
    isCandClick = true;
  });
}

static const Answer answersBack{
    townEnters,
    [] {
      if (MainBtnAnimCtrl::instance) MainBtnAnimCtrl::instance->AddPlay();
    },
};

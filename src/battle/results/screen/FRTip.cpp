/*
 * Runs the banners shown after a won or lost fight. Reset takes the record of the fight and starts
 * the music once. A win then begins with the stars, and onUpdate watches the animators to move the
 * state from a View value to its Hold value. After a defeat, four buttons lead on through
 * FightResult.
 */
#include "battle/results/screen/FRTip.h"

#include "battle/results/FightResult.h"
#include "battle/session/GameInfo.h"
#include "engine/motion/animator.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"
#include "ui/tips/TipPort.h"

DESCRIBE("FRTipWin", FRTipWin, void, victory, star, acWin, ViewStar, ViewVictory);
DESCRIBE("FRTipLost", FRTipLost, void, boar0, acLose, OnClickGetHero, OnClickEquip, OnClickHero, OnClickShop);

void FRTipWin::onCreate() {
  show(victory, false);
  show(star, false);
}

void FRTipWin::Reset(const Ref<FightEndVo>& record) {
  vo = record;
  SoundManager::PlayBg(acWin, {.isLoop = false});
  ViewStar();
}

void FRTipWin::ViewStar() {
  anState = WinAnimatorState::ViewStar;
  show(victory, false);
  show(star, true);
}

void FRTipWin::ViewVictory() {
  anState = WinAnimatorState::ViewVictory;
  show(victory, true);
}

void FRTipWin::onUpdate() {
  constexpr float starIsShownAt[] = {.65f, .775f, 1};
  // The star count picks the moment of the change: one star at .65 of the animation, two at .775,
  // three or more at the end, since std::min(5, 3) - 1 is 2. A count of 0 must stay out, as it
  // would give index -1.
  if (anState == WinAnimatorState::ViewStar && star && vo && vo->star > 0) {
    if (star->normalizedTime() >= starIsShownAt[std::min(vo->star, 3) - 1]) anState = WinAnimatorState::HoldStar;
  } else if (anState == WinAnimatorState::ViewVictory && victory && victory->normalizedTime() >= 1) {
    anState = WinAnimatorState::HoldVictory;
  }
}

void FRTipLost::onCreate() {
  for (const Ref<SceneObject>& each : boar0) show(each, false);
}

void FRTipLost::Reset(const Ref<FightEndVo>& record) {
  vo = record;
  SoundManager::PlayBg(acLose, {.isLoop = false});
  for (const Ref<SceneObject>& each : boar0) show(each, GameInfo::kind().isWildBoarCopy());
}

// While isTeach() holds, a click shows a message and does not leave the panel.
static void leaveUnlessTaught(ResultBtnState state) {
  if (isTeach()) tip()->ViewSys(say("Result/lessonFirst"));
  else FightResult::OnResultBtn(nullptr, state);
}

// The state that is passed decides, not the method's name: OnClickEquip passes Hero, and
// OnClickHero passes Pet.
void FRTipLost::OnClickGetHero() { leaveUnlessTaught(ResultBtnState::Card); }
void FRTipLost::OnClickEquip() { leaveUnlessTaught(ResultBtnState::Hero); }
void FRTipLost::OnClickHero() { leaveUnlessTaught(ResultBtnState::Pet); }
void FRTipLost::OnClickShop() { leaveUnlessTaught(ResultBtnState::Shop); }

/*
 * Reports tutorial steps as done to the tutorial controllers that are present. A spawner's event
 * and a zone share complete(), and once isComplete is set neither reports again. A tip reports its
 * step itself, after its intro, stay and outro have run in that order. The player box reports
 * nothing and only places itself in the world.
 */
#include "spare/battle/tutorial.h"

#include "battle/hud/tutorial/TutorialController.h"
#include "battle/hud/widgets.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/units/kinds.h"
#include "engine/core/space.h"
#include "engine/world/camera.h"

DESCRIBE("M.Battle.TutorialEvent", TutorialEvent, void, step, autoInit, autoDestory, waitTime, onBegin, onEnd, isEnd, OnSpawnBegin,
         OnSpawnEnd, enter);

DESCRIBE("M.Battle.TutorialTrigger", TutorialTrigger, void, step, autoInit, autoDestory);

// The value of isEnd reaches only the XinShou controller; the other one is told true in any case.
void TutorialCompleter::complete(bool isEnd) {
  const auto ask = [&](TutorialSteps& tutorial, bool ends) {
    if (autoInit) tutorial.TutorialInit();
    isComplete = tutorial.SetStepComplete(step, ends);
  };
  if (TutorialController::present) ask(*TutorialController::present, true);
  if (TutorialController_XinShou::present) ask(*TutorialController_XinShou::present, isEnd);
  // The object goes only when the step was accepted; after a refusal it stays and can report
  // again.
  if (isComplete && autoDestory) destroy(Ref<SceneObject>(&object()));
}

void TutorialEvent::onEvent(bool wanted) {
  if (!wanted || isComplete) return;
  // Without a wait the step completes within the spawner's own call, not a frame later.
  if (waitTime > 0) after(waitTime, &TutorialEvent::enter);
  else enter();
}

void TutorialTrigger::onTriggerEnter(const Contact& contact) {
  const Ref<Player> hero = battleManager() ? battleManager()->player : nullptr;
  if (!isComplete && hero && contact.other && contact.other->object().get<Player>() == hero) complete(true);
}

DESCRIBE("M.Battle.TutorialTip", TutorialTip, TutorialItem, changeStart, changeEnd, waitOnEnd);
DESCRIBE("M.Battle.TutorialPlayerBox", TutorialPlayerBox, TutorialItem);

void TutorialTip::SetItem(Vec3 pos, Vec3 scale, const std::string&, int step) {
  TutorialItem::SetItem(pos, scale, "", step);
  // A tip that is set again drops its running routine, which would otherwise complete the earlier
  // step later and change the scale at the same time.
  stopRoutines();
  run(play(step));
}

// Of both vectors x is the scale and y the alpha. With .5 seconds and frames of .3 the shares are
// 0, .6 and 1, so the end value is always reached. If seconds is 0 or less, scale and alpha stay
// untouched.
Routine TutorialTip::change(Vec3 from, Vec3 to, float seconds) {
  for (float gone = 0; seconds > 0; gone += loop.delta) {
    const Vec3 now = mix(from, to, std::min(gone / seconds, 1.f));
    object().local.scale = {std::max(now.x, .001f), now.x, now.x};
    if (object().box) object().box->alpha = now.y;
    if (gone >= seconds) break;
    co_await frame();
  }
}

Routine TutorialTip::play(int step) {
  const Vec3 whole{1, 1};
  // Taken before the intro, so the intro counts towards the stay: with a wait of 2 and an intro of
  // .5, the full size lasts about 1.5 seconds.
  const double stayUntil = loop.time + waitOnEnd;
  co_await change(changeStart, whole, changeStart.z);
  do co_await frame();
  while (loop.time < stayUntil);
  co_await change(whole, changeEnd, changeEnd.z);
  if (TutorialController::present) TutorialController::present->SetStepComplete(step);
}

void TutorialPlayerBox::SetItem(Vec3, Vec3, const std::string&, int) {
  SetActive(true);
  const Ref<Player> hero = battleManager() ? battleManager()->player : nullptr;
  if (battleCamera() && hero) SetPosRot(battleCamera()->object().position(), hero->position());
}

void TutorialPlayerBox::SetPosRot(Vec3 cameraPos, Vec3 playerPos) {
  // The direction is flattened first, so the mark turns towards the hero without tilting.
  object().setWorld({{cameraPos.x, playerPos.y, cameraPos.z}, space::looking(space::flat(playerPos - cameraPos))});
}

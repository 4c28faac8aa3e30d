// Hides the battle while a plot plays, and shows it again afterwards.
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/StageObject.h"
#include "battle/objects/TagManager.h"
#include "battle/session/neighbours.h"
#include "engine/core/answer.h"
#include "engine/motion/animator.h"
#include "framework/FixedMirrorManager.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "stage/effects/EffectManager.h"
#include "stage/plot/PlayPlotCommand.h"

namespace {
// The parts that putUnitAway() switched and bringBattleBack() has to switch back.
std::vector<Ref<Component>> behindCurtain;
// True if the curtain itself set the lock. A lock that was already there isn't lifted when the
// battle returns.
bool isLockInputs = false, isLockMovements = false;

void putUnitAway(const Ref<StageObject>& unit, bool shown) {
  std::vector<Ref<Component>> parts{unit, unit->object().getBelow<Animator>(false)};
  std::ranges::copy(unit->object().allBelow<Visible>(), std::back_inserter(parts));
  for (const Ref<Component>& part : parts) {
    // Only enabled parts are noted, so what was off before the plot stays off after it. A unit met
    // twice isn't listed twice either, as its parts are off by then.
    if (!part || !part->enabled()) continue;
    behindCurtain.push_back(part);
    part->enable(shown);
  }
}

void showBattleView(bool shown) {
  if (InGameCameraManager::IsValid()) show(InGameCameraManager::I()->mainCamera(), shown);
  hud().ActiveMainUI(shown);
}

// Stops the fight's time for a plot, or lets it go on. A plot plays at normal speed, even if the player has chosen a faster fight.
void stopTime(bool stop) {
  // The speed is touched only in a running fight: one played at speed 2 drops to 1 for the plot
  // and then takes the speed of GameSetting again.
  TimeManager::IsInScreenDirector(stop);
  if (FightHub::gameRunning) TimeManager::GameSpeed(stop ? 1 : GameSetting::GameSpeed());
}

void putBattleAway(bool shown) {
  if (InGameManager_Base::IsValid()) {
    GlobalInfo& options = *FightHub::config;
    // With shown false and no lock, the assignment sets the lock and both values become true. If
    // the lock is set already, the && stops before the assignment and the flag becomes false.
    isLockInputs = !options.lockInputs && (options.lockInputs = !shown);
    isLockMovements = !options.lockMovements && (options.lockMovements = !shown);
    for (const StageObjectTag tag : {StageObjectTag::Player, StageObjectTag::Friend, StageObjectTag::Opponent})
      for (const Ref<TagMark>& mark : TagMarks(TagManager::I()->GetTargets(tag)))
        if (mark && mark->owner) putUnitAway(mark->owner, shown);
    if (FixedMirrorManager::IsValid()) FixedMirrorManager::I()->ResetFixedMirror();
    if (InGameCameraManager::IsValid()) InGameCameraManager::I()->ResetCameraCinematic();
    showBattleView(shown);
    stopTime(!shown);
  }
  // Outside the test, so effects are tidied even without a battle manager.
  if (EffectManager::IsValid()) EffectManager::I()->HideEffectIfParentNull();
}

void bringBattleBack(bool shown) {
  stopTime(false);
  // The config is tested because the battle may have ended during the plot.
  if (FightHub::config && isLockInputs) FightHub::config->lockInputs = !shown;
  if (FightHub::config && isLockMovements) FightHub::config->lockMovements = !shown;
  showBattleView(shown);
  // The exchange empties the list before the parts are switched, so a second call finds nothing to
  // do. Parts that have become null are passed over.
  for (const Ref<Component>& part : std::exchange(behindCurtain, {}))
    if (part) part->enable(shown);
}

static const Answer battlesHaveCurtain[]{
    {plotScenes::putBattleAway, putBattleAway},
    {plotScenes::bringBattleBack, bringBattleBack},
};
}  // namespace

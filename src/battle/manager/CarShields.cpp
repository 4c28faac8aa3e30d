/*
 * A side's units share one pool of shield points that soaks up damage before they lose it
 * themselves. InitBuffHp fills the pool and hooks the units on the field, while CoverNewcomer
 * hooks later arrivals. The hook passes a loss through UpdateBuffHp, which hands back what the
 * pool can't take.
 */
#include "battle/manager/CarShields.h"

#include <algorithm>

#include "battle/fighter/ControlsScript.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/neighbours.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"

void CarShields::cover(const Ref<Character>& car) {
  if (!car) return;
  car->controlsScript()->hits.OnChangeBuffHp = {&manager,
                                                [this](const Ref<Character>& hurt, float& loss) { loss = UpdateBuffHp(hurt, loss); }};
}

void CarShields::CoverNewcomer(const Ref<Character>& car, bool isFriend) {
  if (of(isFriend).laid) cover(car);
}

void CarShields::InitBuffHp(bool isMyCar, float totalHp, Callback<> action) {
  Shield& shield = of(isMyCar);
  shield.onUsedUp.push_back(std::move(action));
  // A used-up shield starts anew, so a refill of 50 gives 50 of 50. With 30 of 100 left, it gives
  // 80 of 150.
  if (shield.curBuffHp <= 0) shield.buffHp = 0;
  shield.buffHp += totalHp;
  shield.curBuffHp += totalHp;
  shield.laid = true;
  for (const Ref<SiegeCar>& car : manager.units.of(isMyCar).cars) cover(car);
  if (isMyCar && manager.isOnFoot()) cover(manager.player);
  hud().ActiveBuffHpInfo(isMyCar, true, shield.curBuffHp);
  hud().UpdateBuffHpInfo(isMyCar, shield.curBuffHp, shield.buffHp);
}

float CarShields::UpdateBuffHp(const Ref<Character>& car, float huntHp) {
  const bool isMyCar = car->mainObjTag == StageObjectTag::Friend;
  Shield& shield = of(isMyCar);
  // The opponent's shield is what of() gives for any tag but Friend, so a unit of neither side has
  // to be turned away here.
  if ((!isMyCar && car->mainObjTag != StageObjectTag::Opponent) || shield.curBuffHp <= 0 || huntHp <= 0) return huntHp;
  // With 30 points left, a hit of 50 takes 30 and lets 20 through.
  const float taken = std::min(huntHp, shield.curBuffHp);
  shield.curBuffHp -= taken;
  if (shield.curBuffHp <= 0) {
    hud().ActiveBuffHpInfo(isMyCar, false, 0);
    // Goes through a copy, because an action that lays a new shield appends to this list and would
    // invalidate the loop.
    for (const Callback<>& action : std::vector(shield.onUsedUp)) action();
  }
  hud().UpdateBuffHpInfo(isMyCar, shield.curBuffHp, shield.buffHp);
  return huntHp - taken;
}

/*
 * Finds units by side, takes them out of the lists and switches their AI. The lookups skip empty
 * entries and return null when nothing fits. A unit can be in several lists at once, so remove
 * goes through them together.
 */
#include "battle/manager/BattleUnits.h"

#include "battle/manager/sides.h"
#include "battle/objects/FightDataVo.h"
#include "battle/units/SiegeCar.h"
#include "framework/GameSetting.h"
#include "services/ConstUtility.h"

// A standing car wins over wrecks listed before it: wreck A and standing B give B. With wrecks
// alone, the last is returned; without cars, null.
Ref<SiegeCar> Troops::car() const {
  Ref<SiegeCar> wreck;
  for (const Ref<SiegeCar>& car : cars) {
    if (car && !car->IsDied) return car;
    if (car) wreck = car;
  }
  return wreck;
}

// The list and the tag must agree. A unit among the player's fighters without the Friend tag
// doesn't get the player's car.
Ref<SiegeCar> BattleUnits::GetSiegeCar(const Ref<BattleStageObject>& unit) const {
  if (isAmong(mine.fighters, unit) && unit->IsTag(StageObjectTag::Friend)) return mine.car();
  return isAmong(theirs.fighters, unit) && unit->IsTag(StageObjectTag::Opponent) ? theirs.car() : nullptr;
}

// The pointer to a member lets the searches by id and by type share this loop. Units without a
// fight record are skipped.
static Ref<Character> firstWith(const Characters& units, int FightDataVo::*field, int value) {
  for (const Ref<Character>& unit : units)
    if (unit && unit->FightRoleVo() && (*unit->FightRoleVo()).*field == value) return unit;
  return nullptr;
}
Ref<Character> BattleUnits::GetEnemyById(int id) const { return firstWith(theirs.fighters, &FightDataVo::eid, id); }
Ref<Character> BattleUnits::GetEnemyByType(int enemyType) const { return firstWith(theirs.fighters, &FightDataVo::enemyType, enemyType); }

// Don't pass a reference to an element of these lists, since erasing moves elements while
// comparing with it. Cars and towers aren't touched.
void BattleUnits::remove(const Ref<Character>& unit) {
  std::erase(all, unit);
  for (Troops* side : {&mine, &theirs})
    for (Characters* units : {&side->fighters, &side->called, &side->summoned}) std::erase(*units, unit);
}

void BattleUnits::clear() {
  all.clear();
  for (Troops* side : {&mine, &theirs}) {
    side->fighters.clear();
    side->summoned.clear();
  }
}

// --- AI

static void switchAI(const Characters units, bool on) {
  // units is a copy, so the loop stays valid if switching an AI changes the lists.
  for (const Ref<Character>& unit : units)
    if (unit) on ? unit->ResetAI() : unit->StopAI();
}
void BattleUnits::SetAllAI(bool value) const { switchAI(all, value); }
void BattleUnits::SetEnemyAI(bool value) const { switchAI(theirs.fighters, value); }

void BattleUnits::ResetAI(Characters units) {
  for (const Ref<Character>& unit : units) {
    if (!unit || !unit->isStopAi()) continue;
    // The player's own fighters take up the current auto mode before the restart below. The name
    // is set even if manualOpenAI then prevents the restart.
    if (unit->object().tag == ConstUtility::TagFriend && unit->IsTag(StageObjectTag::PlayerController))
      unit->currentAiName = GameSetting::AutoAiModeName();
    if (unit->manualOpenAI) unit->ResetAI();
  }
}

void BattleUnits::ResetAllAI() const {
  ResetAI(mine.fighters);
  ResetAI(theirs.fighters);
}

void BattleUnits::ReactiveAutoAiMode() const {
  // Unlike ResetAI, this also restarts AIs that are running and doesn't ask for manualOpenAI. The
  // loop walks a copy of the list.
  for (const Ref<Character>& unit : Characters(mine.fighters)) {
    if (!unit) continue;
    unit->currentAiName = GameSetting::AutoAiModeName();
    unit->OpenAutoAI(true);
    unit->ResetAI();
  }
}

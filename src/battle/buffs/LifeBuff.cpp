/*
 * Heals living units with a number and an effect, and kills those whose life has run out.
 */
#include "battle/buffs/LifeBuff.h"

#include "battle/objects/BattleStageObject.h"
#include "battle/objects/space.h"

void LifeBuff::heal(const Unit& unit, float life, std::optional<Vec3> numberAt) {
  if (unit->IsDied) return;
  change(unit, life);
  // Shows the amount asked for, even if full life cut the change short.
  show(HurtNumberType::addHp, life, unit, numberAt);
  CreateTriggerEff(unit->GetTransform(BodyPart::buffEffect));
}

void LifeBuff::show(HurtNumberType type, float life, const Unit& unit, std::optional<Vec3> at) {
  BuffController::AddHurtShow(type, toInt(life), unit, at);
}

void LifeBuff::killIfDrained(const Unit& unit) {
  if (unit->IsDied || unit->currentLifePoints() > 0) return;
  unit->DoKill(nullptr);
  // DoKill() may leave the unit alive, and then its life isn't touched here.
  if (unit->IsDied) unit->currentLifePoints(0);
}

Vec3 LifeBuff::chestOf(const Unit& unit) { return BattleUtility::GetBodyPartPosition(unit, BodyPart::upperTorso); }

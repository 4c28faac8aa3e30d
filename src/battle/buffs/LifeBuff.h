// Base class of buffs that give or take life.
#pragma once
#include "battle/buffs/Buff_Produce.h"
#include "battle/objects/messages.h"

class LifeBuff : public BaseBuff {
 protected:
  // Changes a unit's life in the releaser's name. Returns the actual change.
  float change(const Unit& unit, float life) const { return BuffController::ChangeLifePoint(releaser, unit, attackType, life); }
  void heal(const Unit& unit, float life, std::optional<Vec3> numberAt = {});  // also shows the amount and the trigger effect
  static void show(HurtNumberType type, float life, const Unit& unit, std::optional<Vec3> at = {});
  static void killIfDrained(const Unit& unit);
  static Vec3 chestOf(const Unit& unit);
};

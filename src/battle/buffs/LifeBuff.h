// What the kinds that give and take life have in common.
#pragma once
#include "battle/buffs/Buff_Produce.h"
#include "battle/objects/messages.h"

class LifeBuff : public BaseBuff {
 protected:
  // In the releaser's name. Returns the change that was made.
  float change(const Unit& unit, float life) const { return BuffController::ChangeLifePoint(releaser, unit, attackType, life); }
  void heal(const Unit& unit, float life, std::optional<Vec3> numberAt = {});  // and shows the amount, and on him what helped
  static void show(HurtNumberType type, float life, const Unit& unit, std::optional<Vec3> at = {});
  static void killIfDrained(const Unit& unit);
  static Vec3 chestOf(const Unit& unit);
};

// A hit's damage and buffs. If a damage row of the attacker's skill is set, it replaces these values.
#pragma once
#include <vector>

#include "battle/records/enums.h"
#include "engine/core/ref.h"

struct User_skill_damage;

struct DamageValue {
  int damageId = -1;
  int damagePos = -1;  // which of the skill's damage rows to use
  int atkType = 0;     // an AttackHurtType, set when the hit lands
  std::string buffIds;
  DamageType damageType = DamageType::Percentage;
  float damageOnHit = 1, damageOnBlock = 0.1f;
  int hitRecoverOnHit = -1, hitRecoverOnBlock = -1;
  float damagePercentage = 1;
  bool damageScaling = false;
  Ref<User_skill_damage> user_Skill_Damage;

  std::vector<int> BuffIds() const;
  void UpdateData();
};

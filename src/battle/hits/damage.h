// Calculates how much life a hit takes.
#pragma once
#include "engine/core/ref.h"

class BattleStageObject;
class Hit;

struct DamageResult {
  float damage = 0;  // before the minimum for a hit is applied
  bool miss = false, destroy = false, crit = false;
  int anger = 0;
  int hitRecover = 0;
  float typeHurtAdd = 0;  // 1: the attacker's career has an advantage; below 0: the damage lost to resistance
};

namespace BattleUtility {

// Returns the damage factor of one career against another. Null: the battle has no such rules.
inline float (*CareerRestraint)(int career, int targetCareer, int heroId, int targetHeroId) = nullptr;

inline bool CalculateHit(const Hit&, const BattleStageObject&) { return true; }  // nobody dodges
bool CalculateCrit(const Hit& hit, BattleStageObject& target);
DamageResult CalculateTheDamage(const Hit& hit, BattleStageObject& target, bool isCrit);
DamageResult GetHurt3(const Hit& hit, const Ref<BattleStageObject>& attacker, const Ref<BattleStageObject>& target, bool isCrit);

}  // namespace BattleUtility

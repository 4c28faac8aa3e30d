// What a hit that was taken costs in life.
#pragma once
#include "engine/core/ref.h"

class BattleStageObject;
class Hit;

struct DamageResult {
  float damage = 0;  // before the least damage of a hit applies
  bool miss = false, destroy = false, crit = false;
  int anger = 0;
  int hitRecover = 0;
  float typeHurtAdd = 0;  // 1: the attacker's career has the upper hand; below 0: what resistance took away
};

namespace BattleUtility {

// The factor of one career against another; set while a battle has such rules.
inline float (*CareerRestraint)(int career, int targetCareer, int heroId, int targetHeroId) = nullptr;

inline bool CalculateHit(const Hit&, const BattleStageObject&) { return true; }  // nobody dodges
bool CalculateCrit(const Hit& hit, BattleStageObject& target);
DamageResult CalculateTheDamage(const Hit& hit, BattleStageObject& target, bool isCrit);
DamageResult GetHurt3(const Hit& hit, const Ref<BattleStageObject>& attacker, const Ref<BattleStageObject>& target, bool isCrit);

}  // namespace BattleUtility

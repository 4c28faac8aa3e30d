/*
 * Turns a hit's settings and the values of attacker and target into an amount of damage, without
 * changing either unit. CalculateTheDamage uses a short formula of attack times factor unless
 * skill data and both fighters' records are there, or a trap needs more; then GetHurt3 takes over.
 * That handles percentage and fixed damage directly and sends the rest through critical, plain and
 * final steps, then resistance. Whether the blow is critical is an input, for which CalculateCrit
 * makes the roll.
 */
#include "battle/hits/damage.h"

#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/records/Hit.h"
#include "battle/records/MoveInfo.h"
#include "data/GameConfig.h"
#include "data/heroes/User_skill.h"
#include "data/stats/Base_Property.h"

bool BattleUtility::CalculateCrit(const Hit& hit, BattleStageObject&) {
  const Ref<BattleStageObject> attacker = cast<BattleStageObject>(hit.owner);
  if (!attacker) return false;
  const MoveType type = hit.currentMoveInfo->moveType;
  const float rate = type == MoveType::Skill || type == MoveType::Skill_ ? attacker->currentCritRateSkill() : attacker->currentCritRate();
  // The comparison is strict, so a rate of 0 gives no critical blow. With a rate of 0.25, rolls
  // from 0 to 2499 are critical.
  return float(Dice::below(10000)) / 10000 < rate;
}

DamageResult BattleUtility::CalculateTheDamage(const Hit& hit, BattleStageObject& target, bool isCrit) {
  const Ref<BattleStageObject> attacker = cast<BattleStageObject>(hit.owner);
  const MoveInfo& move = *hit.currentMoveInfo;
  if (move.skillData && move.fightRoleVo && target.FightRoleVo()) return GetHurt3(hit, attacker, &target, isCrit);
  const DamageValue& value = hit.damageValue;
  const bool isTrap = attacker && !attacker->characterInfo;  // a trap has no attack value to multiply
  if (isTrap && value.damageType != DamageType::Points) return GetHurt3(hit, attacker, &target, isCrit);
  // With an attack of 200, a damageOnHit of 1.5 and a damagePercentage of 1, the damage is 300.
  // Without an attacker the base is 1, so damagePercentage alone is the damage. A critical blow
  // changes nothing in this formula.
  const float base = attacker ? value.damageOnHit * attacker->currentAttack() : 1;
  return {.damage = base * value.damagePercentage, .hitRecover = value.hitRecoverOnHit};
}

namespace {
// The factors and amounts of attacker and target in one step of the damage formula.
struct DamageStep {
  float dealtMultiply, borneMultiply, dealt, borne;
  // The multipliers are shares added around 1, not factors of each other: 0.2 dealt and -0.1 borne
  // give 1.1.
  float factor() const { return dealtMultiply + 1 + borneMultiply; }
};
// attackSteps and skillSteps fill these structs by position, so a change in the order of the
// fields must be made in both lists too.
struct DamageSteps {
  DamageStep crit, plain, final;
};
}  // namespace

static DamageSteps attackSteps(const BattleStageObject& by, const BattleStageObject& on) {
  return {{by.currentCritHurtMultiply(), on.currentBearCritHurtMultiply(), by.currentCritHurt(), on.currentBearCritHurt()},
          {by.currentHurtMultiply(), on.currentBearHurtMultiply(), by.currentHurt(), on.currentBearHurt()},
          {by.currentHurtFinalMultiply(), on.currentBearHurtFinalMultiply(), by.currentHurtFinal(), on.currentBearHurtFinal()}};
}

static DamageSteps skillSteps(const BattleStageObject& by, const BattleStageObject& on) {
  return {
      {by.currentCritHurtSkillMultiply(), on.currentBearCritHurtSkillMultiply(), by.currentCritHurtSkill(), on.currentBearCritHurtSkill()},
      {by.currentHurtSkillMultiply(), on.currentBearHurtSkillMultiply(), by.currentHurtSkill(), on.currentBearHurtSkill()},
      {by.currentHurtFinalSkillMultiply(), on.currentBearHurtFinalSkillMultiply(), by.currentHurtFinalSkill(),
       on.currentBearHurtFinalSkill()}};
}

// A factor of 1 is neutral. It applies when the battle has no career rules or when either side
// lacks its record or base property.
static float careerFactor(const Ref<FightDataVo>& by, const Ref<FightDataVo>& on) {
  if (!BattleUtility::CareerRestraint || !by || !on || !by->base_property() || !on->base_property()) return 1;
  return BattleUtility::CareerRestraint(by->profession, on->profession, by->base_property()->id, on->base_property()->id);
}

// Returns the share of a blow that the target's defence stops.
static float shareStopped(float StatValues::*defence, const BattleStageObject& target) {
  const Ref<FightDataVo> record = target.FightRoleVo();
  // This is the defence at which half of the blow is stopped. With 100 here, a defence of 300
  // stops 300 / 400 = 0.75, and no defence reaches 1. A setting of 0, also the default, turns
  // defence off.
  const float half = Port_GameConfig::GetFloatValue("defenceHalf", 0);
  const float held = record ? std::max(0.f, record->property.*defence + record->guard.*defence) : 0;
  return half > 0 ? held / (held + half) : 0;
}

// Physical and magic damage meet a resistance plus the share stopped by defence. Pure damage meets
// only the block value, and other types meet nothing.
static float resistanceTo(AttackHurtType type, const BattleStageObject& target) {
  switch (type) {
    case AttackHurtType::Physical: return target.currentResistancePhy() + shareStopped(&StatValues::pDef, target);
    case AttackHurtType::Magic: return target.currentResistanceMag() + shareStopped(&StatValues::mDef, target);
    case AttackHurtType::Pure: return target.currentBlock();
    default: return 0;
  }
}

static float skillCoefficient(const Hit& hit) {
  const Ref<SkillData>& skill = hit.currentMoveInfo->skillData;
  return skill && skill->us ? skill->us->Data() : 1;
}

static DamageResult damageInPoints(const Hit& hit, const BattleStageObject& attacker, const BattleStageObject& target, bool isCrit) {
  const auto [crit, plain, final] = hit.buffSkillType == 1 ? skillSteps(attacker, target) : attackSteps(attacker, target);
  const DamageValue& value = hit.damageValue;
  const float career = careerFactor(attacker.FightRoleVo(), target.FightRoleVo());
  // The amounts of this step are added to the factor as shares, not as points of damage. A step
  // factor of 1.2 gives 1.8, and the result can't fall below 0.1.
  const float critical = isCrit ? std::max(crit.factor() * 1.5f + crit.dealt + crit.borne, 0.1f) : 1;
  // Puncture offsets resistance: 0.1 against 0.4 leaves 0.7 of the blow. The result may exceed 1
  // but not go below 0, so resistance can't heal the target.
  const float piercing = std::max(0.f, attacker.currentPuncture() + 1 - resistanceTo(attacker.attackHurtType(), target));

  const float base = career * (attacker.attack() * (value.damageOnHit * skillCoefficient(hit)));
  // The order decides what multiplies what. A base of 100, a critical of 1.5, a plain factor of
  // 1.2 and 10 dealt give 190: the critical leaves the 10 alone. A final factor of 1.1 then raises
  // the whole sum to 209.
  const float modified = critical * (base * plain.factor()) + plain.dealt + plain.borne;
  const float unresisted = modified * final.factor() + final.dealt + final.borne;
  const float advantage = career > 1 ? 1 : 0;
  // With a piercing of 0.7 and 200 unresisted, typeHurtAdd is -60, taken before damagePercentage.
  // A loss to resistance thus hides a career advantage. Recovery is split over the hits, and is 0
  // if there are none.
  return {.damage = piercing * unresisted * value.damagePercentage,
          .hitRecover = hit.totalHits ? value.hitRecoverOnHit / hit.totalHits : 0,
          .typeHurtAdd = piercing < 1 ? piercing * unresisted - unresisted : advantage};
}

DamageResult BattleUtility::GetHurt3(const Hit& hit, const Ref<BattleStageObject>& attacker, const Ref<BattleStageObject>& target,
                                     bool isCrit) {
  if (!attacker || !target) return {};
  switch (hit.damageValue.damageType) {
    // Takes a share of the target's life points, so 5 against 1000 points gives 50. Critical,
    // career and resistance play no part here or in fixed damage.
    case DamageType::Percentage: return {.damage = target->LifePoints() * hit.damageValue.damageOnHit / 100};
    case DamageType::FixedValue: return {.damage = hit.damageValue.damageOnHit};
    default: return damageInPoints(hit, *attacker, *target, isCrit);
  }
}

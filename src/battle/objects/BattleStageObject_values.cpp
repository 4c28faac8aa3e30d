// Combat values come from characterInfo. Without it, an object returns neutral values and ignores new ones.
#include "battle/buffs/BuffController.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/space.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"

// Defines a getter that forwards to the method of the same name on characterInfo. The neutral
// value is used only when characterInfo is null; a 0 that characterInfo returns is passed on as it
// is.
#define READS(name, neutral) \
  float BattleStageObject::name() const { return characterInfo ? characterInfo->name() : (neutral); }

// The neutral value is 0 except where 0 would distort a result: weakProperty is 1, the two
// critical damage multipliers are 1.5, the hit rate is 100 and the dodge rate 30. HitRecoverTime
// gives -1, which can't be mistaken for a real duration of 0.
READS(LifePoints, 0)
READS(currentLifePoints, 0)
READS(currentRunForwardSpeed, 0)
READS(currentRotateSpeed, 0)
READS(weakProperty, 1)
READS(attack, 0)
READS(currentAttack, 0)
READS(resistancePhy, 0)
READS(currentResistancePhy, 0)
READS(resistanceMag, 0)
READS(currentResistanceMag, 0)
READS(block, 0)
READS(currentBlock, 0)
READS(currentPuncture, 0)
READS(currentHitRate, 100)
READS(currentDodgeRate, 30)
READS(critRate, 0)
READS(currentCritRate, 0)
READS(currentCritRateSkill, 0)
READS(currentCritHurt, 0)
READS(currentCritHurtMultiply, 1.5f)
READS(currentBearCritHurt, 0)
READS(currentBearCritHurtMultiply, 0)
READS(currentCritHurtSkill, 0)
READS(currentCritHurtSkillMultiply, 1.5f)
READS(currentBearCritHurtSkill, 0)
READS(currentBearCritHurtSkillMultiply, 0)
READS(currentHurt, 0)
READS(currentHurtMultiply, 0)
READS(currentHurtFinal, 0)
READS(currentHurtFinalMultiply, 0)
READS(currentBearHurt, 0)
READS(currentBearHurtMultiply, 0)
READS(currentBearHurtFinal, 0)
READS(currentBearHurtFinalMultiply, 0)
READS(currentHurtSkill, 0)
READS(currentHurtSkillMultiply, 0)
READS(currentHurtFinalSkill, 0)
READS(currentHurtFinalSkillMultiply, 0)
READS(currentBearHurtSkill, 0)
READS(currentBearHurtSkillMultiply, 0)
READS(currentBearHurtFinalSkill, 0)
READS(currentBearHurtFinalSkillMultiply, 0)
READS(currentGaugePoints, 0)
READS(currentHitRecover, 0)
READS(HitRecoverTime, -1)
#undef READS

Ref<FightDataVo> BattleStageObject::FightRoleVo() const { return characterInfo ? characterInfo->fightRoleVo : nullptr; }
std::string BattleStageObject::currentCharacterName() const { return characterInfo ? characterInfo->currentCharacterName() : ""; }
// The fallback is a field of the object and not a constant, so an object without combat values can
// still have its own damage type.
AttackHurtType BattleStageObject::attackHurtType() const { return characterInfo ? characterInfo->attackHurtType() : m_attackHurtType; }
// The -1 falls in the range that means no time limit, so an object without characterInfo doesn't
// expire by this value.
float BattleStageObject::currentLiftTime() const { return characterInfo ? characterInfo->currentLifeTime() : -1; }
// A scale is a factor, so its neutral value is 1; 0 would stop the movement.
float BattleStageObject::movementScale() const { return characterInfo ? characterInfo->movementScale : 1; }
float BattleStageObject::rotateScale() const { return characterInfo ? characterInfo->rotateScale : 1; }
float BattleStageObject::Puncture() const { return characterInfo ? characterInfo->puncture() : 0; }
// Reads the maximum through currentGaugePointsMax, whereas the setter goes through MaxGaugePoints.
// Don't assume that the two are the same plain field.
float BattleStageObject::gaugePointsMax() const { return characterInfo ? characterInfo->currentGaugePointsMax() : 0; }
int BattleStageObject::ragePoint() const { return characterInfo ? characterInfo->RagePoint() : 0; }
float BattleStageObject::currentRagePoint() const { return characterInfo ? characterInfo->currentRagePoint : 0; }
int BattleStageObject::HitRecover() const { return characterInfo ? characterInfo->hitRecoverMax() : 0; }
int BattleStageObject::HitRecoverAttack() const { return characterInfo ? characterInfo->hitRecoverAttack : 0; }
float BattleStageObject::currentHitRecoverAttack() const { return characterInfo ? characterInfo->currentHitRecoverAttack : 0; }
bool BattleStageObject::armored() const { return characterInfo && characterInfo->armored; }
// characterInfo has the last word once it exists; the object's own flag counts only without it.
bool BattleStageObject::ignoreForce() const { return characterInfo ? characterInfo->physics.ignoreForce : m_ignoreForce; }
// Takes the value straight from the buff controller, so it works without characterInfo but needs
// buff to be set. onCreate makes one if there is none.
float BattleStageObject::buffCritRate() const { return buff->critRate.current(); }
float BattleStageObject::buffCritRateMultiple() const { return buff->critRate.currentMultiply(); }

void BattleStageObject::FightRoleVo(const Ref<FightDataVo>& record) {
  if (characterInfo) characterInfo->fightRoleVo = record;
}

// Passes on the maximum only; current life has its own setter below.
void BattleStageObject::LifePoints(float most) {
  if (characterInfo) characterInfo->LifePoints(most);
}

void BattleStageObject::currentLifePoints(float life) {
  if (characterInfo) characterInfo->currentLifePoints(life);
}

void BattleStageObject::movementScale(float to) {
  if (characterInfo) characterInfo->movementScale = to;
}

void BattleStageObject::rotateScale(float to) {
  if (characterInfo) characterInfo->rotateScale = to;
}

void BattleStageObject::block(float to) {
  if (characterInfo) characterInfo->block(to);
}

void BattleStageObject::gaugePointsMax(float most) {
  if (characterInfo) characterInfo->MaxGaugePoints(most);
}

void BattleStageObject::currentGaugePoints(float points) {
  if (characterInfo) characterInfo->currentGaugePoints(points);
}

void BattleStageObject::ragePoint(int most) {
  if (characterInfo) characterInfo->RagePoint(most);
}

void BattleStageObject::currentRagePoint(float points) {
  if (characterInfo) characterInfo->currentRagePoint = points;
}

void BattleStageObject::HitRecover(int most) {
  if (characterInfo) characterInfo->hitRecoverMax(most);
}

void BattleStageObject::HitRecoverAttack(int to) {
  if (characterInfo) characterInfo->hitRecoverAttack = to;
}

void BattleStageObject::currentHitRecover(float to) {
  if (characterInfo) characterInfo->currentHitRecover(to);
}

void BattleStageObject::currentHitRecoverAttack(float to) {
  if (characterInfo) characterInfo->currentHitRecoverAttack = to;
}

void BattleStageObject::HitRecoverTime(float seconds) {
  if (characterInfo) characterInfo->hitRecoverTime = seconds;
}

void BattleStageObject::armored(bool on) {
  if (characterInfo) characterInfo->armored = on;
}

void BattleStageObject::ignoreForce(bool ignore) {
  // The flag is stored here even without characterInfo, so unlike the other setters this one isn't
  // lost then. Both copies are written so that they agree while characterInfo is present.
  m_ignoreForce = ignore;
  if (characterInfo) characterInfo->physics.ignoreForce = ignore;
}

// The gauge is looked up by the move's name. If move is null it is the object's own maximum, and
// if characterInfo is null the result is 0, through gaugePointsMax.
float BattleStageObject::GetGaugePointsPublic(const Ref<MoveInfo>& move) const {
  return move && characterInfo ? characterInfo->GaugePointsPublic(move->moveName) : gaugePointsMax();
}

// Uses the same test as the maximum above and the setter below. Keep the three alike, or a move
// would be checked against one gauge and charged to another.
float BattleStageObject::GetCurrentGaugePointsPublic(const Ref<MoveInfo>& move) const {
  return move && characterInfo ? characterInfo->GetCurrentGaugePointsPublic(move->moveName) : currentGaugePoints();
}

void BattleStageObject::SetCurrentGaugePointsPublic(const Ref<MoveInfo>& move, float value) {
  // Without characterInfo the value goes to currentGaugePoints, which ignores it.
  if (move && characterInfo) characterInfo->SetCurrentGaugePointsPublic(move->moveName, value);
  else currentGaugePoints(value);
}

// Only attacks and skills are stretched; other moves, and objects without a buff controller, keep
// the plain reach. A move that is both counts as an attack.
static float stretched(float reach, const MoveInfo& move, const Ref<BuffController>& buff) {
  if (!buff || !(move.isAttack() || move.isSkill())) return reach;
  const Modifier& by = move.isAttack() ? buff->attackDis : buff->skillDis;
  // multiply is a share of the plain reach and isn't applied to flat. A reach of 4 with multiply
  // 0.5 and flat 1 gives 4 + 2 + 1 = 7.
  return reach + reach * by.multiply + by.flat;
}

// A unit on a car can't walk up to its enemy, so it reaches farther.
float BattleStageObject::GetCurrentAttackDistance(const Ref<MoveInfo>& move) const {
  // move is read without a check here and in the width below, so callers must pass one, unlike
  // with the gauge methods.
  const float reach = stretched(move->attackDistance, *move, buff);
  // The reach from the car is a lower limit, applied after the buffs. If it is 5, a reach of 3
  // becomes 5 and a reach of 7 stays 7.
  return IsTag(StageObjectTag::SiegeCarItem) ? std::max(reach, BattleUtility::ReachFromCar(*this)) : reach;
}
// The width grows by the same modifiers as the distance, attackDis or skillDis, but has no lower
// limit for units on a car.
float BattleStageObject::GetCurrentAttackDisWidth(const Ref<MoveInfo>& move) const { return stretched(move->attackDisWidth, *move, buff); }

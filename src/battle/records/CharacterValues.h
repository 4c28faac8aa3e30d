// The values in a fighter's definition. If the fighter has a fightRoleVo, CharacterInfo::characterData() returns that instead.
#pragma once
#include "battle/records/ICharacterInfoData.h"
#include "battle/records/MoveSetData.h"
#include "battle/records/PhysicsData.h"

// Plain storage behind the ICharacterInfoData interface: setters keep what they are given, and
// limits such as the life and gauge caps are applied by CharacterInfo before it writes. Definition
// values and the fighter's current state sit in the same object, so two fighters that shared one
// would also share their life. Values with a getter alone, such as attack and resistances, can't
// be changed through the interface.
class CharacterValues : public ICharacterInfoData, public HurtEffects {
 public:
  std::string portraitName;
  float lifePoints = 4500, m_lifeTime = -1;
  int hpNumber = 1, m_attack = 100;
  AttackHurtType m_attackHurtType = AttackHurtType::None;
  float m_resistancePhy = 0, m_resistanceMag = 0, m_block = 0, m_critRate = 0.2f, m_critHurt = 1.5f, m_hitRate = 100, m_dodgeRate = 30;
  // A whole number, while the current poise is a float; CharacterInfo converts it on a refill and
  // skips the refill if the maximum is below 1.
  int m_hitRecoverMax = 100;
  float hitRecoverTime = -1;  // seconds for which a broken poise stays broken
  float maxGaugePoints = 50;
  int maxRagePoint = 50, _lv = 1, _upGrade = 1;
  PhysicsData physics;
  // These start at 0, not at their maximums, and nothing in this class fills them. Whoever
  // prepares a fighter has to set the life before it counts as alive.
  float m_currentLifePoints = 0, m_currentGaugePoints = 0, m_currentHitRecover = 0;

  std::string iPortraitName() const override { return portraitName; }
  void iPortraitName(std::string value) override { portraitName = value; }
  float iLifePoint() const override { return lifePoints; }
  // Changes the maximum alone; the current life is neither raised nor cut to match.
  void iLifePoint(float value) override { lifePoints = value; }
  float iCurrentLifePoints() const override { return m_currentLifePoints; }
  void iCurrentLifePoints(float value) override { m_currentLifePoints = value; }
  float iLifeTime() const override { return m_lifeTime; }
  void iLifeTime(float value) override { m_lifeTime = value; }
  int iHpNumber() const override { return hpNumber; }
  void iHpNumber(int value) override { hpNumber = value; }
  AttackHurtType iAttackHurtType() const override { return m_attackHurtType; }
  // Stored as an int but handed out as a float, so that fractional multipliers work on it without
  // integer rounding.
  float iAttack() const override { return float(m_attack); }
  float iResistancePhy() const override { return m_resistancePhy; }
  float iResistanceMag() const override { return m_resistanceMag; }
  float iBlock() const override { return m_block; }
  // There is no field behind this. From a base of 0, raisedBy keeps just the flat part of a
  // puncture buff, since its multiplier has nothing to scale.
  float iPuncture() const override { return 0; }
  float iHitRate() const override { return m_hitRate; }
  float iDodgeRate() const override { return m_dodgeRate; }
  float iCritRate() const override { return m_critRate; }
  float iCritHurt() const override { return m_critHurt; }
  float iMaxGaugePoints() const override { return maxGaugePoints; }
  void iMaxGaugePoints(float value) override { maxGaugePoints = value; }
  float iCurrentGaugePoints() const override { return m_currentGaugePoints; }
  void iCurrentGaugePoints(float value) override { m_currentGaugePoints = value; }
  int iMaxRagePoint() const override { return maxRagePoint; }
  void iMaxRagePoint(int value) override { maxRagePoint = value; }
  float iHitRecoverTime() const override { return hitRecoverTime; }
  int iHitRecoverMax() const override { return m_hitRecoverMax; }
  void iHitRecoverMax(int value) override { m_hitRecoverMax = value; }
  float iCurrentHitRecover() const override { return m_currentHitRecover; }
  void iCurrentHitRecover(float value) override { m_currentHitRecover = value; }
  float iRunForwardSpeed() const override { return physics.runForwardSpeed; }
  // Writes into physics itself, so code that reads physics.runForwardSpeed directly sees the new
  // speed too.
  void iRunForwardSpeed(float value) override { physics.runForwardSpeed = value; }
  int iLv() const override { return _lv; }
  void iLv(int value) override { _lv = value; }
  int iUpGrade() const override { return _upGrade; }
  void iUpGrade(int value) override { _upGrade = value; }
};

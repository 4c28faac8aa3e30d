// The source of a fighter's plain values: the fighter's record or, without one, the definition.
#pragma once
#include <string>

#include "battle/records/enums.h"

// Lets callers read and change a fighter's values without knowing which class stores them. A
// getter and its setter share one name and differ by the parameter: iLv() reads, iLv(3) writes.
// Values that have a getter alone, such as iAttack or iCritRate, can't be changed through this
// interface. The functions are pure virtual, so a new one must be added to every implementing
// class.
class ICharacterInfoData {
 public:
  virtual std::string iPortraitName() const = 0;
  virtual void iPortraitName(std::string value) = 0;
  virtual float iLifePoint() const = 0;
  virtual void iLifePoint(float value) = 0;
  // The interface promises no link between the current and the full value, so whoever changes one
  // must look after the other.
  virtual float iCurrentLifePoints() const = 0;
  virtual void iCurrentLifePoints(float value) = 0;
  virtual float iLifeTime() const = 0;
  virtual void iLifeTime(float value) = 0;
  virtual int iHpNumber() const = 0;
  virtual void iHpNumber(int value) = 0;
  virtual AttackHurtType iAttackHurtType() const = 0;
  virtual float iAttack() const = 0;
  virtual float iResistancePhy() const = 0;
  virtual float iResistanceMag() const = 0;
  virtual float iBlock() const = 0;
  virtual float iPuncture() const = 0;
  virtual float iHitRate() const = 0;
  virtual float iDodgeRate() const = 0;
  virtual float iCritRate() const = 0;
  virtual float iCritHurt() const = 0;
  virtual float iMaxGaugePoints() const = 0;
  virtual void iMaxGaugePoints(float value) = 0;
  virtual float iCurrentGaugePoints() const = 0;
  virtual void iCurrentGaugePoints(float value) = 0;
  virtual int iMaxRagePoint() const = 0;
  virtual void iMaxRagePoint(int value) = 0;
  virtual float iHitRecoverTime() const = 0;
  virtual int iHitRecoverMax() const = 0;
  virtual void iHitRecoverMax(int value) = 0;
  virtual float iCurrentHitRecover() const = 0;
  virtual void iCurrentHitRecover(float value) = 0;
  virtual float iRunForwardSpeed() const = 0;
  virtual void iRunForwardSpeed(float value) = 0;
  virtual int iLv() const = 0;
  virtual void iLv(int value) = 0;
  virtual int iUpGrade() const = 0;
  virtual void iUpGrade(int value) = 0;

 protected:
  // Protected and not virtual: deleting through a pointer to this interface doesn't compile, so
  // the owner has to hold the concrete type.
  ~ICharacterInfoData() = default;
};

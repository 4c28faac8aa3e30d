// A fighter's values with buffs. They are calculated at each call, so a buff counts at once.
#include "battle/buffs/BuffController.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "framework/TimeManager.h"

// The flat part is added after the multiplication, so the multiplier never scales it. With a base
// of 100, a multiplier of 0.2 and a flat 10 the result is 100 * 1.2 + 10 = 130.
static float raisedBy(float base, const Modifier& by) { return base * (1 + by.currentMultiply()) + by.current(); }
// Only the multiplied share goes through toInt; the gauge and the flat part keep their fractions.
// A gauge of 8 with a multiplier of 0.25 and a flat 1 gives 1 + 8 + 2 = 11.
static float gaugeGain(float gauge, const Modifier& by) { return by.current() + gauge + float(toInt(by.currentMultiply() * gauge)); }

// Lets the getters below read modifiers without a null check: a fighter with no controller gets
// one shared, default-built set. It returns a reference into the controller, not a copy, so don't
// keep it beyond the controller's life.
const Modifiers& CharacterInfo::buffs() const {
  static const Modifiers none;
  return buffValue ? *buffValue : none;
}

// --- life and poise

float CharacterInfo::LifePoints() const { return raisedBy(characterData().iLifePoint(), buffs().maxHp); }
// The total includes the controller's hp(), so it can exceed LifePoints(): 800 stored and 200 from
// hp() read as 1000.
float CharacterInfo::currentLifePoints() const { return characterData().iCurrentLifePoints() + (buffValue ? buffValue->hp() : 0); }

// Takes a new total on the same scale as the getter, shields included, and works out what falls on
// the stored life. Without a controller the call changes nothing.
void CharacterInfo::currentLifePoints(float value) {
  // This reference of its own keeps the controller in hand for the whole call, even if buffValue
  // is replaced meanwhile.
  const Ref<BuffController> holder = buffValue;
  if (!holder) return;
  ICharacterInfoData& data = characterData();
  // All three figures are taken before anything is written, so the branches below work from one
  // consistent state.
  const float now = currentLifePoints(), shields = holder->hp(), loss = now - value;
  // Shields are taken off first because the stored life excludes them. With 800 stored and shields
  // of 200, a value of 1100 stores 900, or LifePoints() if that is lower.
  if (value > now) data.iCurrentLifePoints(std::min(value - shields, LifePoints()));
  else if (value < now && shields <= 0) data.iCurrentLifePoints(value);
  else if (value < now) {
    // Shields absorb first and only the excess reaches the stored life. From 800 stored and
    // shields of 200, a value of 700 is a loss of 300, so 100 comes off and 700 stays. A loss of
    // 200 or less leaves the stored life alone.
    if (loss > shields) data.iCurrentLifePoints(data.iCurrentLifePoints() - (loss - shields));
    // The controller gets the whole loss, not just the part that the shields covered.
    holder->DoUpdateHpAdd(loss);
  }
  // Runs after the stored life is written, and also when value equals the current total.
  holder->HPChangeUpdate(character);
}

// Reading can also write: the first read after the recovery time refills a broken poise. No timer
// does it, so the stored value stays broken until someone calls this.
float CharacterInfo::currentHitRecover() {
  ICharacterInfoData& data = characterData();
  if (HitRecoverTime() > 0) {
    // The limit itself still counts as broken. With a time of 3 and a break at 10, a read at 13
    // gives 0 and the next later one may refill. This return comes before the super armour test,
    // so super armour doesn't lift it.
    if (TimeManager::fixedTimeUnPause() - lastHitRecoverTime <= HitRecoverTime()) return 0;
    if (data.iCurrentHitRecover() <= 0 && hitRecoverMax() >= 1) data.iCurrentHitRecover(float(hitRecoverMax()));
  }
  // Super armour makes an empty poise read as 1, so a caller that tests for 0 doesn't see a break.
  // The stored value is unchanged.
  return data.iCurrentHitRecover() <= 0 && buffs().isSuperArmor ? 1 : data.iCurrentHitRecover();
}

// Under super armour the write is dropped altogether, so neither the poise nor the break time
// moves.
void CharacterInfo::currentHitRecover(float value) {
  if (buffs().isSuperArmor) return;
  ICharacterInfoData& data = characterData();
  // Must run before the store below, since it compares the old poise with the new one. Only the
  // step from above 0 to 0 or less starts the clock; more hits on a broken poise don't prolong it.
  if (HitRecoverTime() > 0 && value <= 0 && data.iCurrentHitRecover() > 0) lastHitRecoverTime = TimeManager::fixedTimeUnPause();
  data.iCurrentHitRecover(value);
}

// --- attack and defence

float CharacterInfo::weakProperty() const { return 1 - buffs().totalPropertyM; }
// weakProperty() scales the finished sum, flat part included. An attack of 100 with a multiplier
// of 0.2 is 120, and a totalPropertyM of 0.3 brings it down to 84.
float CharacterInfo::currentAttack() const { return weakProperty() * raisedBy(attack(), buffs().atk); }
float CharacterInfo::currentResistancePhy() const { return raisedBy(resistancePhy(), buffs().resistancePhy) * weakProperty(); }
float CharacterInfo::currentResistanceMag() const { return raisedBy(resistanceMag(), buffs().resistanceMag) * weakProperty(); }
float CharacterInfo::finalResistanceMag() const { return currentResistanceMag() * weakProperty(); }
float CharacterInfo::currentBlock() const { return raisedBy(block(), buffs().block) * weakProperty(); }
float CharacterInfo::currentPuncture() const { return raisedBy(puncture(), buffs().puncture) * weakProperty(); }
float CharacterInfo::currentLifeTime() const { return raisedBy(lifeTime(), buffs().lifeTime); }

float CharacterInfo::currentRunForwardSpeed() const {
  const float speed = characterData().iRunForwardSpeed();
  // movementScale acts on the whole sum, flat bonus included: a speed of 5, flat 1, multiplier 0.2
  // and scale 0.5 give 0.5 * (5 + 1 + 1) = 3.5.
  return movementScale * (speed + buffs().moveSpeed.flat + speed * buffs().moveSpeed.multiply);
}

// --- critical hits. A fighter's bonus to their damage also raises the damage of those that it takes.

float CharacterInfo::currentCritRate() const { return raisedBy(critRate(), buffs().critRate) * weakProperty(); }
float CharacterInfo::currentCritHurt() const { return buffs().critHurt.current(); }
// The fighter's own critHurt() counts only without a controller. With one, the controller's
// multiplier is the whole answer and the two are not added.
float CharacterInfo::currentCritHurtMultiply() const { return buffValue ? buffs().critHurt.currentMultiply() : critHurt(); }
float CharacterInfo::currentBearCritHurt() const { return currentCritHurt(); }
// Reads the same modifier as the dealing side, but without a controller it takes the empty set's
// multiplier, not critHurt().
float CharacterInfo::currentBearCritHurtMultiply() const { return buffs().critHurt.currentMultiply(); }
float CharacterInfo::currentCritHurtSkill() const { return buffs().critHurtSkill.current(); }
float CharacterInfo::currentCritHurtSkillMultiply() const { return buffValue ? buffs().critHurtSkill.currentMultiply() : critHurtSkill(); }
float CharacterInfo::currentBearCritHurtSkill() const { return currentCritHurtSkill(); }
float CharacterInfo::currentBearCritHurtSkillMultiply() const { return buffs().critHurtSkill.currentMultiply(); }

float CharacterInfo::currentCritRateSkill() const {
  // The multiplier scales the flat bonus here, as there is no base: 0.2 with a multiplier of 0.5
  // gives 0.3. Without a controller the ordinary critRate() stands in.
  return buffValue ? buffs().critRateSkill.current() * (1 + buffs().critRateSkill.currentMultiply()) : critRate();
}

// --- damage dealt and taken

float CharacterInfo::currentHurt() const { return buffs().hurt.current(); }
// From here to the gauge section flat parts and multipliers are returned apart and hold buffs
// only, so the caller has to combine them with its own base damage.
float CharacterInfo::currentHurtMultiply() const { return buffs().hurt.currentMultiply(); }
float CharacterInfo::currentHurtFinal() const { return buffs().hurtFinal.current(); }
float CharacterInfo::currentHurtFinalMultiply() const { return buffs().hurtFinal.currentMultiply(); }
float CharacterInfo::currentBearHurt() const { return buffs().bearHurt.current(); }
float CharacterInfo::currentBearHurtMultiply() const { return buffs().bearHurt.currentMultiply(); }
float CharacterInfo::currentBearHurtFinal() const { return buffs().bearHurtFinal.current(); }
float CharacterInfo::currentBearHurtFinalMultiply() const { return buffs().bearHurtFinal.currentMultiply(); }
float CharacterInfo::currentHurtSkill() const { return buffs().hurtSkill.current(); }
float CharacterInfo::currentHurtSkillMultiply() const { return buffs().hurtSkill.currentMultiply(); }
float CharacterInfo::currentHurtFinalSkill() const { return buffs().hurtFinalSkill.current(); }
float CharacterInfo::currentHurtFinalSkillMultiply() const { return buffs().hurtFinalSkill.currentMultiply(); }
float CharacterInfo::currentBearHurtSkill() const { return buffs().bearHurtSkill.current(); }
float CharacterInfo::currentBearHurtSkillMultiply() const { return buffs().bearHurtSkill.currentMultiply(); }
float CharacterInfo::currentBearHurtFinalSkill() const { return buffs().bearHurtFinalSkill.current(); }
float CharacterInfo::currentBearHurtFinalSkillMultiply() const { return buffs().bearHurtFinalSkill.currentMultiply(); }

// --- gauge

float CharacterInfo::currentGaugePointsMax() const { return raisedBy(MaxGaugePoints(), buffs().maxGauge); }
// The cap applies only when writing. If a buff on the maximum ends, the stored gauge stays above
// the new maximum until the next write.
void CharacterInfo::currentGaugePoints(float value) { characterData().iCurrentGaugePoints(std::min(value, currentGaugePointsMax())); }
float CharacterInfo::GetMoveGaugeKill(float gauge) const { return gaugeGain(gauge, buffs().gaugeKill); }
float CharacterInfo::GetMoveGaugeHit(float gauge) const { return gaugeGain(gauge, buffs().gaugeHit); }
float CharacterInfo::GetMoveGaugeHurt(float gauge) const { return gaugeGain(gauge, buffs().gaugeHurt); }

float CharacterInfo::GetMoveGaugeUsage(float gauge) const {
  if (!buffValue) return gauge;
  // Unlike the gains, a cost isn't passed through toInt, and it can't drop below 0. A cost of 10
  // with a multiplier of -0.5 and a flat -8 would be -3, so it becomes 0.
  return std::max(buffs().gaugeUsage.current() + gauge + buffs().gaugeUsage.currentMultiply() * gauge, 0.f);
}

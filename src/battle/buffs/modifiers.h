// What buffs do to a unit's numbers and states. They write it anew in every step; stats, moves and hits read it.
#pragma once
#include <string>
#include <vector>

// Of one stat: the base is scaled by 1 + the fraction, then the flat part is added.
struct Modifier {
  float flat = 0, multiply = 0;          // standing: for this step
  float flatTemp = 0, multiplyTemp = 0;  // for the hit that is being resolved
  float current() const { return flat + flatTemp; }
  float currentMultiply() const { return multiply + multiplyTemp; }
};

// All that lapses at the start of a step.
struct StepModifiers {
  Modifier atk, resistancePhy, resistanceMag, puncture, block;
  Modifier critRate, critHurt, bearCritHurt, critRateSkill, critHurtSkill, bearCritHurtSkill;
  Modifier hurt, hurtFinal, hurtSkill, hurtFinalSkill;                  // damage dealt
  Modifier bearHurt, bearHurtFinal, bearHurtSkill, bearHurtFinalSkill;  // damage taken
  Modifier cd, moveTimesCD, moveTimes;
  Modifier gaugeUsage, gaugeHit, gaugeHurt, gaugeKill;
  Modifier maxHp, maxGauge, attackDis, skillDis, moveSpeed;  // never for one hit
  float totalPropertyM = 0;                                  // weakens attack and resistances
  float suckingBlood = 0;

  bool canNormalAttack = true, canUseSkill = true, canMovement = true;
  bool isChaos = false, isRenegade = false, isInvincible = false, isSuperArmor = false, isFreeze = false;
  bool breakArmor = false, physicalArmor = false, magicArmor = false;
  bool physicalImmunity = false, magicImmunity = false, purelyImmunity = false;
  bool privacy = false;               // unseen by the AI's search
  std::vector<std::string> immunity;  // kinds of buffs; a first entry of "0" or "1" bars all harmful or all beneficial ones
};

struct Modifiers : StepModifiers {
  Modifiers() { attackDis.multiply = skillDis.multiply = 1; }  // until the first step

  // These keep what was last written.
  Modifier lifeTime;
  float inverseHurt = 0;
  bool isCharm = false;

  void BeforeUpdateData();
  void BeforeHitDataUpdate();
};

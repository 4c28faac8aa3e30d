// The changes that buffs make to a unit's stats and states. Buffs write them in every step; stats, moves and hits read them.
#pragma once
#include <string>
#include <vector>

// The change of one stat: base * (1 + multiply) + flat.
struct Modifier {
  float flat = 0, multiply = 0;          // for the whole step
  float flatTemp = 0, multiplyTemp = 0;  // for the hit that is being resolved
  float current() const { return flat + flatTemp; }
  float currentMultiply() const { return multiply + multiplyTemp; }
};

// Everything that is reset at the start of a step.
struct StepModifiers {
  Modifier atk, resistancePhy, resistanceMag, puncture, block;
  Modifier critRate, critHurt, bearCritHurt, critRateSkill, critHurtSkill, bearCritHurtSkill;
  Modifier hurt, hurtFinal, hurtSkill, hurtFinalSkill;                  // damage dealt
  Modifier bearHurt, bearHurtFinal, bearHurtSkill, bearHurtFinalSkill;  // damage taken
  Modifier cd, moveTimesCD, moveTimes;
  Modifier gaugeUsage, gaugeHit, gaugeHurt, gaugeKill;
  Modifier maxHp, maxGauge, attackDis, skillDis, moveSpeed;  // these never change for a single hit
  float totalPropertyM = 0;                                  // the share that attack, resistances, block, puncture and critical rate lose
  float suckingBlood = 0;

  bool canNormalAttack = true, canUseSkill = true, canMovement = true;
  bool isChaos = false, isRenegade = false, isInvincible = false, isSuperArmor = false, isFreeze = false;
  bool breakArmor = false, physicalArmor = false, magicArmor = false;
  bool physicalImmunity = false, magicImmunity = false, purelyImmunity = false;
  bool privacy = false;               // the AI doesn't find the unit
  std::vector<std::string> immunity;  // kinds of buffs. A first entry "0" stops all harmful buffs, "1" all beneficial ones
};

struct Modifiers : StepModifiers {
  Modifiers() { attackDis.multiply = skillDis.multiply = 1; }  // these values last until the first step

  // Never reset: these keep the last value written.
  Modifier lifeTime;
  float inverseHurt = 0;
  bool isCharm = false;

  void BeforeUpdateData();
  void BeforeHitDataUpdate();
};

// How a fighter takes hits: the checks, the damage, the stun, and the recovery.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/records/enums.h"
#include "engine/scene/scene.h"

class BasicMoveInfo;
class BattleStageObject;
class Character;
class CharacterInfo;
class ControlsScript;
class MoveInfo;
enum class SourceType;
struct BasicPlay;
struct DamageResult;
struct HitTypeOptions;
struct SubKnockdownOptions;
struct User_skill_buff;

// One hit while it is being processed.
struct Blow {
  Ref<BattleStageObject> attacker;
  Ref<Hit> hit;
  Ref<MoveInfo> move;  // the attacker's move
  int framesLeft = 0;
  ContactPoints positions;
  Ref<HitTypeOptions> effect;
  bool overridesEffect = true;              // uses the hit's own effectSpawnPoint, if it has one
  BodyPart numberPart = BodyPart::custom8;  // where the damage number appears
  bool armored = false, immune = false, crit = false, dead = false;
  float damage = 0, typeHurtAdd = 0, lifeLost = 0, stunFactor = 1;

  Blow(const Ref<StageObject>& fromAttack, const HitPayload& data);
};

class HitTaker {
 public:
  explicit HitTaker(ControlsScript& fighter) : me(fighter) {}
  HitTaker(const HitTaker&) = delete;
  static constexpr float noDeceleration = -9999, forGood = 9999;

  void GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data);
  bool ValidateHit(const Ref<Hit>& hit) const;
  bool DamageMe(float damage, bool doesntKill = false);                       // true: the fighter is dead
  Event<const Ref<CharacterInfo>&, const Ref<CharacterInfo>&> OnHurt, OnHit;  // the attacker and the target
  Callback<const Ref<Character>&, float&> OnChangeBuffHp;                     // may change the life that a hit takes

  // --- the latest hit and its stun
  Ref<Hit> currentHit;
  std::string currentHitAnimation;
  float hitAnimationSpeed = 0, hitStunDeceleration = noDeceleration;
  float stunTime1 = 0, stunTime2 = 0, invincableTime = 0;
  StandUpOptions standUpOverride = StandUpOptions::None;
  bool isAirRecovering = false;
  AirRecoveryType airRecoveryType = AirRecoveryType::AllowMoves;
  float realStunTime() const;
  bool isInvincable() const;
  void SetInvincable(float time, bool showEffect, int flashTimes);
  void SetInvincableEffect(float time, int flashTimes);
  void ApplyStun();
  void ReleaseStun1(), ReleaseStun2();
  void forgetHits();
  void reset();  // ends the fighter's own combo, invincibility and air recovery

  // --- combos
  int comboHits = 0, airJuggleHits = 0;  // hits taken in a row
  float comboDamage = 0, comboHitDamage = 0, lastComboHitTime = 0, resetComboHitTime = 0.3f;
  int comboAttack();  // hits dealt in a row
  void comboAttack(int hits);

  // --- the steps of taking a hit. Buildings combine them in their own way.
  void bindDamage(const Blow& blow);
  void beginPullIn(const Blow& blow);
  void takeHelp(const Blow& blow);
  void tellBuffsBefore(const Blow& blow);
  bool hasBuffArmor(const Hit& hit) const, isImmuneTo(const Hit& hit) const;
  void miss(Blow& blow);
  void showHit(const Blow& blow, bool mayShake = true);
  void countCombos(const Blow& blow, bool ofSkill);  // for the attacker, a skill's hit counts at every contact, others once
  static void rewardKill(const Blow& blow, const Ref<MoveInfo>& move);
  void postHitScore(const Blow& blow);
  void addBuff(const Blow& blow, const Ref<User_skill_buff>& buff, SourceType source, bool isCheckUpGrade = false);
  void addSkillBuffs(const Blow& blow);
  void addHitBuffs(const Blow& blow);
  void postHitInfo(const Blow& blow, bool missed);
  void tellBuffsAfter(Blow& blow, float amount);
  void spare(const Blow& blow);
  void stopHit(const Blow& blow);
  float stunSeconds(const Blow& blow) const;
  BasicPlay reactionPlay(const Hit& hit, const BasicMoveInfo& reaction, float speed) const;

  // --- not used by the game yet
  bool TestBlockStances(HitType hitType) const, TestParryStances(HitType hitType) const;
  float GetHitAnimationSpeed(HitStrengh strength) const, GetHitFreezingTime(HitStrengh strength) const;
  float AdjustKnockdownVariables(const SubKnockdownOptions& options);

 private:
  void standUp();
  bool isArmoredAgainst(const Hit& hit) const;
  bool allowsGuard(HitType hitType, bool inAir) const;
  bool isUnbreakable() const;
  void land(Blow& blow, const DamageResult& result, float lifeBefore, float poiseBefore);
  bool wearPoise(Blow& blow, const DamageResult& result, float poiseBefore);
  void interrupt(Blow& blow, bool poiseLeft);
  void takeDamage(Blow& blow, float lifeBefore);
  void addPassiveBuffs(const Blow& blow);
  bool react(const Blow& blow);  // false: the death move plays instead
  float liftOf(const Blow& blow);
  void push(const Hit& hit, float lift);
  void weighForJuggle(const Hit& hit);
  void flyHelplessly(const Hit& hit, const Ref<BasicMoveInfo>& reaction, float lift);
  void stagger(const Hit& hit, const Ref<BasicMoveInfo>& reaction, float seconds);
  void recover(bool standsUp);

  ControlsScript& me;
  int m_comboAttack = 0;
  float lastComboAttackTime = 1;
};

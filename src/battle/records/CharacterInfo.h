// A kind of fighter. Each fighter in a battle has a copy, which also returns the current life, gauge and cool-downs. attack() is the plain
// value of the fighter's record, currentAttack() the value with buffs.
#pragma once
#include <map>
#include <optional>

#include "battle/records/CharacterValues.h"
#include "engine/core/question.h"

class Character;
class CharacterBattleData;
class FightDataVo;
class BuffController;
struct Modifiers;

// One entry of CharacterInfo::aiInstructionsSet: an AI description with the behaviour it is meant
// for.
struct AIInstructionsSet {
  Ref<Object> aiInfo;
  AIBehavior behavior = AIBehavior::Any;
};

// Copies a dialogue database for one fighter, without its "Player". The first other actor in it gets the fighter's name.
extern Question<Ref<Object>(const Ref<Object>& source, const std::string& name)> registerDialogueCopy;
// Takes the copy that registerDialogueCopy returned, not its source.
extern Question<void(const Ref<Object>& copy)> removeDialogueCopy;

// A value can come from three places. characterData() gives the plain one, from the record or else
// from this object; buffs() changes it in the current... methods; and for single moves the
// functions in `shared` can replace the fighter's own gauge or cool-down.
class CharacterInfo : public PoolObjectData<CharacterInfo>, public CharacterValues {
 public:
  std::string name;    // the asset's name
  // InitCharacterData() overwrites it from the record's row. If there is no record or no row, it
  // stays as it was.
  std::string dataId;  // id of the unit's row
  std::string characterName, characterDescription, militaryRank, bloodType;
  int quality = 0, star = 0, age = 0;
  Job job = Job::None;
  Gender gender = Gender::Unknown;
  float height = 0, aBreak = 0;
  bool armored = false;
  // ResetData() copies it to currentHitRecoverAttack.
  int hitRecoverAttack = 50;
  float gaugeRecover = 1, rageRecover = -4, rageOnHurt = 0;
  float executionTiming = 0.3f, blendingTime = 0.1f, landingMinDistanceFromAir = 0.3f;
  int possibleAirMoves = 1;
  // originalDialogueDatabase is the source; dialogueDatabase is this fighter's own copy of it,
  // which is registered with the dialogue manager and has to be given back.
  Ref<Object> avatar, originalDialogueDatabase, dialogueDatabase;
  bool applyRootMotion = false;
  AnimationFlow animationFlow = AnimationFlow::FightHubEngine;
  // The current stance is part of the key of each clock. After a change of stance, the same move
  // has another cool-down and other charges.
  CombatStances combatStance = CombatStances::Stance1, currentCombatStance = CombatStances::None;
  std::vector<MoveSetData> moves;
  std::vector<AIInstructionsSet> aiInstructionsSet;
  Ref<OverrideCameraSettingProperty> overrideaCameraSetting;
  bool canUseSlowMotionEffect = true, canUseAlterSceneBackGround = true, canUseCinematicOptions = true;
  float currentRagePoint = 0, currentHitRecoverAttack = 0, lastHitRecoverTime = 0, lastDamageValue = 0;
  float movementScale = 1, rotateScale = 1;
  // During a fight:
  Ref<Character> character;
  // Taken from the fighter in Initialize().
  Ref<BuffController> buffValue;
  // Once it is set, the getters below that use characterData() no longer read the inherited
  // fields.
  Ref<FightDataVo> fightRoleVo;
  // Made anew for each record, also for a null one.
  Ref<CharacterBattleData> characterBattleData;

  void Initialize(const Ref<Character>& character);
  void InitCharacterData(const Ref<FightDataVo>& record);
  void ResetData();
  void InitializeDialogueDatabase(const std::string& name) { InitializeDialogueDatabase(originalDialogueDatabase, name); }
  void InitializeDialogueDatabase(const Ref<Object>& source, const std::string& name);
  void CollectSkillData(const Ref<MoveInfo>& move);
  // Gives back the dialogue copy and the runtime move sets before the object itself is destroyed.
  void DestroyInfo();
  void Release(const CharacterInfo& source);

  // --- plain values

  ICharacterInfoData& characterData() const;
  int pos() const;  // -1 without a record
  // Does nothing without a record.
  void pos(int value);
  std::string currentCharacterName() const;
  std::string PortraitName() const { return characterData().iPortraitName(); }
  // Goes to the record if there is one, and then leaves the field portraitName alone.
  void PortraitName(std::string value) { characterData().iPortraitName(std::move(value)); }
  int HpNumber() const { return characterData().iHpNumber(); }
  void HpNumber(int value) { characterData().iHpNumber(value); }
  AttackHurtType attackHurtType() const { return characterData().iAttackHurtType(); }
  float attack() const { return characterData().iAttack(); }
  float resistancePhy() const { return characterData().iResistancePhy(); }
  float resistanceMag() const { return characterData().iResistanceMag(); }
  float block() const { return characterData().iBlock(); }
  void block(float value) { m_block = value; }
  float puncture() const { return characterData().iPuncture(); }
  float hitRate() const { return characterData().iHitRate(); }
  float dodgeRate() const { return characterData().iDodgeRate(); }
  float critRate() const { return characterData().iCritRate(); }
  // The same for each fighter: neither the record nor this object's fields are asked.
  float critHurt() const { return 1.5f; }
  float critHurtSkill() const { return 1.5f; }
  float MaxGaugePoints() const { return characterData().iMaxGaugePoints(); }
  void MaxGaugePoints(float value) { characterData().iMaxGaugePoints(value); }
  // Unlike the gauge, the maximum of rage belongs to this object even when there is a record.
  int RagePoint() const { return maxRagePoint; }
  void RagePoint(int value) { maxRagePoint = value; }
  float HitRecoverTime() const { return characterData().iHitRecoverTime(); }
  int hitRecoverMax() const { return characterData().iHitRecoverMax(); }
  void hitRecoverMax(int value) { characterData().iHitRecoverMax(value); }
  float lifeTime() const { return characterData().iLifeTime(); }
  void lifeTime(float value) { characterData().iLifeTime(value); }
  int lv() const { return characterData().iLv(); }
  void lv(int value) { characterData().iLv(value); }
  int Upgrade() const { return characterData().iUpGrade(); }
  void Upgrade(int value) { characterData().iUpGrade(value); }

  // --- values with buffs

  float LifePoints() const;
  void LifePoints(float value) { characterData().iLifePoint(value); }
  float currentLifePoints() const;  // with shields
  void currentLifePoints(float value);
  float currentHitRecover();  // the poise: without any left, the fighter is staggered
  void currentHitRecover(float value);
  // The stored poise as it stands, without going through currentHitRecover().
  float currentHitEffect() const { return characterData().iCurrentHitRecover(); }
  float weakProperty() const;
  float currentAttack() const, currentResistancePhy() const, currentResistanceMag() const, finalResistanceMag() const;
  float currentBlock() const, currentPuncture() const;
  // Buffs don't change the hit rate or the dodge rate here, so these equal the plain values.
  float currentHitRate() const { return hitRate(); }
  float currentDodgeRate() const { return dodgeRate(); }
  float currentCritRate() const, currentCritHurt() const, currentCritHurtMultiply() const;
  float currentBearCritHurt() const, currentBearCritHurtMultiply() const;
  float currentCritRateSkill() const, currentCritHurtSkill() const, currentCritHurtSkillMultiply() const;
  float currentBearCritHurtSkill() const, currentBearCritHurtSkillMultiply() const;
  float currentHurt() const, currentHurtMultiply() const, currentHurtFinal() const, currentHurtFinalMultiply() const;
  float currentBearHurt() const, currentBearHurtMultiply() const, currentBearHurtFinal() const, currentBearHurtFinalMultiply() const;
  float currentHurtSkill() const, currentHurtSkillMultiply() const, currentHurtFinalSkill() const, currentHurtFinalSkillMultiply() const;
  float currentBearHurtSkill() const, currentBearHurtSkillMultiply() const;
  float currentBearHurtFinalSkill() const, currentBearHurtFinalSkillMultiply() const;
  float currentRunForwardSpeed() const, currentLifeTime() const;
  float currentRotateSpeed() const { return 18000; }

  // --- gauge. Some moves can use one that the whole side shares.

  float currentGaugePointsMax() const;
  float currentGaugePoints() const { return characterData().iCurrentGaugePoints(); }
  void currentGaugePoints(float value);
  float GetMoveGaugeUsage(float gauge) const, GetMoveGaugeKill(float gauge) const;
  float GetMoveGaugeHit(float gauge) const, GetMoveGaugeHurt(float gauge) const;

  using Ask = std::function<float()>;
  // Sets where a move reads the maximum of its gauge. The next two set where it reads and writes
  // the current amount. With overrideFun false, a function that is already set stays.
  void SetGaugePointsPublicFun(std::string_view moveName, Ask ask, bool overrideFun);
  void SetGetCurrentGaugePointsPublicFun(std::string_view moveName, Ask ask, bool overrideFun);
  void SetSetCurrentGaugePointsPublicFun(std::string_view moveName, std::function<void(float)> tell, bool overrideFun);
  // These three fall back to the fighter's own gauge if no function is set for the move.
  float GaugePointsPublic(std::string_view moveName) const;
  float GetCurrentGaugePointsPublic(std::string_view moveName) const;
  void SetCurrentGaugePointsPublic(std::string_view moveName, float value);

  // --- cool-downs and charges, separate for each stance. A side can share a cool-down.

  struct MoveKey {  // a move's name, or the hash of it
    // The constructors are implicit, so callers can pass a name or its hash. Both reach the same
    // clock, provided the number was made with nameHash.
    MoveKey(int hash) : hash(hash) {}
    MoveKey(const std::string& name) : hash(nameHash(name)) {}
    MoveKey(const char* name) : hash(nameHash(name)) {}
    int hash;
  };
  // As a time of use it lies so far back that ordinary cool-downs have run out: with 8 seconds at
  // time 2, GetLaveCD() clamps 8 - 2 - 86400 to 0. As a cool-down it is negative, and GetLaveCD()
  // answers -1.
  static constexpr float never = -86400;  // as a time of use: not used yet; as a cool-down: there is no such move
  // Notes the use, takes a charge and returns the time of use. It doesn't check whether the move
  // is ready.
  float UseMove(MoveKey move);
  std::optional<float> lastUse(MoveKey move) const;  // no value until the move's cool-down has been read once
  float GetMoveCD(MoveKey move);
  float GetCD(MoveKey move);  // with buffs
  float GetLaveCD(MoveKey move) { return GetLaveCD(move, GetCD(move)); }
  // The seconds left, from 0 to cd, or -1 for a negative cd.
  float GetLaveCD(MoveKey move, float cd);
  int GetMoveTimes(MoveKey move);  // -1: no limit
  float GetMoveTimesCD(MoveKey move);
  // A move without a limit gives 1, so a test for at least one charge works for it too.
  int GetCurrentMoveTimes(MoveKey move);
  float GetCurrentMoveTimesCD(MoveKey move);  // seconds until the next charge

  void SetMoveCDPublicFun(MoveKey move, Ask ask, bool overrideFun);
  void SetMoveUseTimePublicFun(MoveKey move, Ask ask, bool overrideFun);
  // The function is called in place of noting the time in the fighter's own clock.
  void SetMoveUseTimePublicAct(MoveKey move, std::function<void()> tell, bool overrideFun);
  // No value means that the side doesn't share this cool-down, which differs from a shared one of
  // 0.
  std::optional<float> MoveCDPublic(MoveKey move) const;
  std::optional<float> GetMoveUseTimePublic(MoveKey move) const;
  // False if no function is set; the caller then has to note the time itself.
  bool SetMoveUseTimePublic(MoveKey move);

 private:
  // The defaults stand for a move without a limit or one that wasn't found.
  struct Charges {
    int times = -1;
    float timesCD = never;
  };
  // What is known of one move in one stance. cd and charges are read from the move once and then
  // kept; an empty optional means not read yet.
  struct MoveClock {
    std::optional<float> cd, usedTime;
    std::optional<Charges> charges;
    // Charges aren't stored as a number. They follow from the time since this moment, so the start
    // value means that all are there.
    float chargesSince = never;
  };
  // The functions a side has set for one move. An empty one means that the fighter's own value
  // counts.
  struct Shared {
    Ask gaugeMax, gauge, cd, usedTime;
    std::function<void(float)> setGauge;
    std::function<void()> use;
  };
  const Modifiers& buffs() const;  // neutral values without a BuffController
  // Creates an empty clock if there is none, so methods that use it can't be const; lastUse()
  // searches instead. References to a clock stay valid while others are added, as the map doesn't
  // move its entries.
  MoveClock& clock(MoveKey move) { return clocks[{currentCombatStance, move.hash}]; }
  Charges baseCharges(MoveKey move);
  const Shared& sharedFor(int move) const;
  std::map<std::pair<CombatStances, int>, MoveClock> clocks;
  // By the move's hash alone: what a side shares holds in each stance.
  std::map<int, Shared> shared;
};

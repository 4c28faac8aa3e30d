// The record of a unit: names, stats, skills and buffs. Each unit on the stage has its own clone, with its current values.
#pragma once
#include <map>
#include <optional>

#include "battle/objects/tags.h"
#include "battle/records/ICharacterInfoData.h"
#include "data/heroes/Base_pet.h"
#include "data/heroes/User_skill.h"
#include "data/stats/Base_Property.h"

class SceneObject;
class User_pet;
struct Base_ai;
struct SummonData;

class SkillData : public Object {
 public:
  SkillData() = default;
  explicit SkillData(const Ref<User_skill>& skill);
  Ref<Base_skill> bs() const { return us ? us->BSkill() : nullptr; }

  int id = 0;
  std::string name;
  std::string state;  // name of its move
  int slot = -1;      // number of its button
  bool useless = false;
  std::string tipInfo, tipBtnInfo;  // why it is locked
  Ref<User_skill> us;
};

// Skills by id, in the order in which they were added.
struct SkillMap : std::vector<std::pair<std::string, Ref<SkillData>>> {
  Ref<SkillData> find(std::string_view id) const;
  void set(const std::string& id, const Ref<SkillData>& skill);
};

class FightDataVo : public Object, public ICharacterInfoData {
 public:
  // --- identity
  int eid = 0;  // id of its row
  int pos = 0;  // place in the line-up. Tens: the car's level; ones: the slot
  std::string userName, nameInfo;
  std::string name, spineSkin, assetBundle;  // of its model
  std::string userUrlPic, urlPic, skill_icon, skillBgUrl;
  std::vector<std::string> summonBundleNames, summonNames;
  bool mainRole = false, changeRole = false, isSiege = false;
  int enemyType = -1;  // 3: a boss
  int heroType = -1, nation = 0, career = 1, profession = 0, attack_attribute = 0, defense_attribute = 0, atk_type = 0, part_type = 0;
  int lv = 0, pet_upgrade = 0, exp = 0, expMax = 0, phase = 1, team = 0;
  std::string equipId, equipName;
  Ref<User_pet> userPet;  // null: it was made from a table row alone
  Ref<Base_Property> base_property() const;
  void base_property(const Ref<Base_Property>& row) { m_base_property = row; }

  // --- stats
  float hp = 1, maxHp = 1, energy = 1, maxEnergy = 1;
  int hpNum = 1;  // number of life bars
  float hit = 100, dodge = 30;
  float hitRecover = 0, hitRecoverTime = -1;
  int hitRecoverMax = 0;
  float WalkForwardSpeed = 0, RunForwardSpeed = 0, RunToDashTime = 0, DashForwardSpeed = 0, RotateSpeed = 0;
  float size = 1;
  int SheepSize = 0;  // the size of the animal that a spell turns it into
  int maxHurt = 0;    // damage dealt, in team fights
  bool IgnoreGauge = false;
  Stats property, propertyOrg;
  StatValues guard;                  // a car's defence for its crew: from its own level, and the mean of the crew's
  std::optional<float> carriedLife;  // the share of life that is left from the last fight

  void SetPro(const Ref<User_pet>& pet);
  void SetPro(const Stats& p);
  void Improve(const Stats& p);  // like SetPro(), but life and gauge keep their shares
  // Weakens the weaker side further. The stronger side grows only with outFight.
  void SetSuppress(int myFight, int enemyFight, bool outFight);

  // --- for CharacterInfo, which reads and writes these
  std::string iPortraitName() const override { return urlPic; }
  void iPortraitName(std::string value) override { urlPic = value; }
  float iLifePoint() const override { return maxHp; }
  void iLifePoint(float value) override { maxHp = value; }
  float iCurrentLifePoints() const override { return hp; }
  void iCurrentLifePoints(float value) override { hp = value; }
  float iLifeTime() const override { return lifeTime; }
  void iLifeTime(float value) override { lifeTime = value; }
  int iHpNumber() const override { return hpNum; }
  void iHpNumber(int value) override { hpNum = value; }
  float iMaxGaugePoints() const override { return maxEnergy; }
  void iMaxGaugePoints(float value) override { maxEnergy = value; }
  float iCurrentGaugePoints() const override { return energy; }
  void iCurrentGaugePoints(float value) override { energy = value; }
  int iHitRecoverMax() const override { return hitRecoverMax; }
  void iHitRecoverMax(int value) override { hitRecoverMax = value; }
  float iCurrentHitRecover() const override { return hitRecover; }
  void iCurrentHitRecover(float value) override { hitRecover = value; }
  float iRunForwardSpeed() const override { return RunForwardSpeed; }
  void iRunForwardSpeed(float value) override { RunForwardSpeed = value; }
  float iAttack() const override { return property.pAtk; }
  float iResistancePhy() const override { return property.pResis; }
  float iResistanceMag() const override { return property.mResis; }
  float iBlock() const override { return property.block; }
  float iHitRate() const override { return hit; }
  float iDodgeRate() const override { return dodge; }
  float iCritRate() const override { return property.crit; }
  float iHitRecoverTime() const override { return hitRecoverTime; }
  AttackHurtType iAttackHurtType() const override;
  float iPuncture() const override;
  int iLv() const override;
  void iLv(int level) override;
  int iUpGrade() const override { return pet_upgrade; }
  void iUpGrade(int grade) override;

  // --- which targets it attacks, and what kind of target it is
  const std::vector<int>& atkTargetTypes();
  const StageObjectTags& atkTargetTag();
  const std::vector<int>& roleTypes();
  void roleTypes(std::vector<int> types) { m_roleTypes = std::move(types); }
  void SetAtkTargetTypes(std::string_view types);
  void SetRoleTypes(std::string_view types);

  // --- skills and buffs. Searches return an empty text if they find nothing.
  SkillMap skills;
  List<User_skill_buff> passiveBuffs, skillBuffs;
  std::string GetSkillBySlot(int slot) const;
  std::string GetSkilIdByMoveName(std::string_view moveName) const;
  std::string GetSkilByNameStartsWidthState(std::string_view moveName) const;
  List<User_skill_buff> GetSkillBuffs(std::string_view skillId) const;  // buffs that a hit of this skill gives its target

  // --- changes by its phase of growth
  const Ref<Base_grow_change>& currentGrowChange() const;
  int moveSetData() const { return currentGrowChange() ? currentGrowChange()->MoveSetData : 0; }
  int moveStances() const { return currentGrowChange() ? currentGrowChange()->phase - 1 : 0; }
  Json buffdataUp(std::string_view key, std::string_view key1) const;

  // --- AI
  Ref<Base_ai> aiData;
  std::string aiName() const;
  void aiName(std::string to) { m_aiName = std::move(to); }

  // --- summons
  float survival_time = 0;  // 0 or less: for ever
  float startLifeTime = -1, lifeTime = -1;
  Ref<SummonData> summonData;
  void SetLifeTime(float seconds);  // counts from now on
  void SetSummonerDate(const Ref<SummonData>& summon) { summonData = summon; }
  int summonnum() const;  // how many units one summoning brings

  Ref<FightDataVo> Clone() const;

  // --- not used by the game yet
  void SetProBase(const Stats& keep);
  void SetTowerProperty();
  void SetIgnoreGauge(bool b) { IgnoreGauge = b; }
  float iCritHurt() const override { return property.crithurt; }
  float iAttackMag() const { return property.mAtk; }
  int iMaxRagePoint() const override { return 0; }
  void iMaxRagePoint(int) override {}

 private:
  template <class Match> std::string skillKey(Match match) const;
  Ref<Base_Property> m_base_property;
  std::string m_aiName;
  std::optional<std::vector<int>> m_atkTargetTypes, m_roleTypes;
  std::optional<StageObjectTags> m_atkTargetTag;
  Memo<Ref<Base_grow_change>> baseGrowChange;
};

// What an AI remembers about one opponent: above all, the damage taken from it.
class HateData : public Object {
 public:
  Ref<SceneObject> obj;
  Ref<Character> character;
  int damageTimes = 0;
  float totalDamageValue = 0, lastDamageValue = 0, distance = 0;
  std::map<float, float> damageDic;  // damage by the time of the hit

  void Init(const Ref<SceneObject>& opponent);
  void Init(const Ref<Character>& opponent);
  void Reset();
  void Clean();
};

struct PhalanxMutual {
  Ref<Base_pet_mutual> basePetMutual;
  float power = 0;
};

/*
 * Keeps a unit's fight record: stats, life, energy, skills and what it may target, and also the
 * tally that is kept about an opponent. SetPro fills the record from a set of stats or from a pet,
 * and the methods that improve, suppress or rebase it work on that result, so they must come after
 * it. Target types, role types and the growth row are worked out on first use and then kept. Where
 * a pet is attached, level and grade are written to the pet and not to the record.
 */
#include "battle/objects/FightDataVo.h"

#include "battle/units/Character.h"
#include "data/GameConfig.h"
#include "data/fights/Base_ai.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "engine/core/log.h"
#include "framework/TimeManager.h"

DESCRIBE("M.Battle.FightDataVo", FightDataVo, void, eid, pos, nameInfo, name, spineSkin, assetBundle, lv, hp, maxHp, energy, maxEnergy);

SkillData::SkillData(const Ref<User_skill>& skill) : state(skill->State()), us(skill) {
  if (!bs()) return;
  id = bs()->id;
  name = bs()->name;
}

Ref<SkillData> SkillMap::find(std::string_view id) const {
  for (const auto& [key, skill] : *this)
    if (key == id) return skill;
  return nullptr;
}

// A known id keeps its place and a new one goes to the end. The order matters because the skill
// searches below return the first match.
void SkillMap::set(const std::string& id, const Ref<SkillData>& skill) {
  const auto known = std::ranges::find(*this, id, &value_type::first);
  if (known == end()) emplace_back(id, skill);
  else known->second = skill;
}

// No value means nothing was carried over, which differs from a carried 0. Numbers outside the
// range are clamped, so 150 counts as 100.
static std::optional<float> percentIn(const std::string& written) {
  float percent;
  if (written.empty() || !read(Json(written), percent)) return {};
  return std::clamp(percent, 0.f, 100.f);
}

Ref<Base_Property> FightDataVo::base_property() const { return m_base_property || !userPet ? m_base_property : userPet->base_Property(); }

int FightDataVo::iLv() const { return userPet ? userPet->lv : lv; }
void FightDataVo::iLv(int level) { (userPet ? userPet->lv : lv) = level; }
void FightDataVo::iUpGrade(int grade) { (userPet ? userPet->upgrade : pet_upgrade) = grade; }

void FightDataVo::SetPro(const Ref<User_pet>& pet) {
  if (!pet) return;
  // Must come first, since it fills hp and maxEnergy and clears carriedLife. With 2000 life and 40
  // percent, hp then becomes 800 and carriedLife 0.4, while maxHp stays 2000.
  SetPro(pet->FightProperty());
  if (const auto life = percentIn(pet->hpPercent)) {
    hp = property.hp * *life / 100;
    carriedLife = *life / 100;
  }
  // The carried share goes into maxEnergy while energy keeps the full amount: 30 percent of 1000
  // leaves maxEnergy at 300 and energy at 1000. Improve relies on this.
  if (const auto gauge = percentIn(pet->mpPercent)) maxEnergy = property.energy * *gauge / 100;
}

void FightDataVo::SetPro(const Stats& p) {
  property = p.Copy();
  // A separate copy, so that later changes to property, as in SetSuppress, leave the stats as they
  // were given.
  propertyOrg = property.Copy();
  hp = maxHp = property.hp;
  hit = property.hit;
  dodge = property.evd;
  hpNum = property.hpNum;
  energy = maxEnergy = property.energy;
  carriedLife.reset();
}

void FightDataVo::Improve(const Stats& p) {
  // Both shares are taken before SetPro overwrites them. With energy 1000, maxEnergy 300 and new
  // energy 1200, maxEnergy becomes 360; a carried life of 0.4 with a new maximum of 3000 gives hp
  // 1200.
  const std::optional<float> carried = carriedLife;
  const float gauge = energy > 0 ? maxEnergy / energy : 1;
  SetPro(p);
  maxEnergy = energy * gauge;
  if (!carried) return;
  carriedLife = carried;
  hp = maxHp * *carried;
}

// Raises or lowers the maxima only; hp and energy keep their values.
void FightDataVo::SetProBase(const Stats& keep) {
  property.SetBase(keep);
  maxHp = property.hp;
  maxEnergy = property.energy;
}

void FightDataVo::SetSuppress(int myFight, int enemyFight, bool outFight) {
  const float most = Port_GameConfig::GetFloatValue(GameConfigName::PropertyCoefficient5, 0);
  const float spread = Port_GameConfig::GetFloatValue(GameConfigName::PropertyCoefficient5, 1);
  if (myFight < 1 || enemyFight < 1 || spread <= 0) return;
  // With most 2 and spread 1, equal strength gives 2 / (1 + 1) = 1, and 500 against 1000 gives 2 /
  // (10^0.5 + 1), about 0.48. A factor above 1 is applied only with outFight. Each call multiplies
  // the stats again, so effects add up until the next SetPro.
  const float factor = most / (std::pow(10.f, float(enemyFight - myFight) / float(enemyFight) / spread) + 1);
  if (factor > 1 && !outFight) return;
  Stats& p = property;
  for (float* stat : {&p.pAtk, &p.mAtk, &p.pResis, &p.mResis, &p.block, &p.pDef, &p.mDef, &p.pArP, &p.mArP, &p.crit, &p.tenacity})
    *stat *= factor;
}

void FightDataVo::SetTowerProperty() {
  // blood is a percentage: 25 of 2000 life gives 500. At 0 or above 100, hp is left alone.
  if (userPet && userPet->blood > 0 && userPet->blood <= 100) hp = userPet->blood * property.hp / 100;
}

AttackHurtType FightDataVo::iAttackHurtType() const { return AttackHurtType(base_property()->atkHurtType); }

float FightDataVo::iPuncture() const {
  switch (iAttackHurtType()) {
    case AttackHurtType::Physical: return property.pArP;
    case AttackHurtType::Magic: return property.mArP;
    default: return 0;
  }
}

// Call it before atkTargetTag is first used, because the tag is derived from this list once and
// then kept.
void FightDataVo::SetAtkTargetTypes(std::string_view types) { m_atkTargetTypes = listOf<int>(types); }
void FightDataVo::SetRoleTypes(std::string_view types) { m_roleTypes = listOf<int>(types); }

const std::vector<int>& FightDataVo::atkTargetTypes() {
  if (!m_atkTargetTypes) SetAtkTargetTypes(base_property()->Attack_target);
  return *m_atkTargetTypes;
}

const StageObjectTags& FightDataVo::atkTargetTag() {
  if (!m_atkTargetTag) m_atkTargetTag = BattleUtility::GetStageObjectTagByAttackType(atkTargetTypes());
  return *m_atkTargetTag;
}

const std::vector<int>& FightDataVo::roleTypes() {
  if (!m_roleTypes) SetRoleTypes(base_property()->monster_type);
  return *m_roleTypes;
}

// Returns the key of the first match, or an empty string if there is none.
template <class Match> std::string FightDataVo::skillKey(Match match) const {
  for (const auto& [key, skill] : skills)
    if (match(*skill)) return key;
  return {};
}

std::string FightDataVo::GetSkillBySlot(int slot) const {
  return skillKey([&](const SkillData& skill) { return skill.slot == slot; });
}

std::string FightDataVo::GetSkilIdByMoveName(std::string_view moveName) const {
  return skillKey([&](const SkillData& skill) { return skill.state == moveName; });
}

std::string FightDataVo::GetSkilByNameStartsWidthState(std::string_view moveName) const {
  // An empty state is left out because every name starts with it, so it would match any move.
  return skillKey([&](const SkillData& skill) { return !skill.state.empty() && moveName.starts_with(skill.state); });
}

List<User_skill_buff> FightDataVo::GetSkillBuffs(std::string_view skillId) const {
  List<User_skill_buff> found;
  for (const Ref<User_skill_buff>& buff : skillBuffs)
    if (std::ranges::count(split(buff->BaseSkillBuff()->skill), skillId)) found.add(buff);
  return found;
}

const Ref<Base_grow_change>& FightDataVo::currentGrowChange() const {
  return baseGrowChange([&] { return HeroTables::ListBaseGrowChange.first("pid=? and phase=?", {eid, phase}); });
}

Json FightDataVo::buffdataUp(std::string_view key, std::string_view key1) const {
  return currentGrowChange() ? currentGrowChange()->dataUpDict()[key][key1] : Json();
}

// A name set on the record wins over the one in aiData.
std::string FightDataVo::aiName() const { return m_aiName.empty() && aiData ? aiData->name : m_aiName; }

void FightDataVo::SetLifeTime(float seconds) {
  startLifeTime = TimeManager::fixedTimeUnPause();
  lifeTime = seconds;
}

// "1:2,5:3" means two units from grade 1 and three from grade 5. The list follows a "|" in `summoned`, or is in `summonednumber`.
int FightDataVo::summonnum() const {
  const Ref<Base_Property> row = base_property();
  if (row->summoned.empty() || row->summoned == "0") return 1;
  const std::vector<std::string> halves = splitAll(row->summoned, "|");
  int count = 1;
  for (const std::string& entry : split(halves.size() > 1 ? halves[1] : row->summonednumber)) {
    const std::vector<std::string> pair = split(entry, ':');
    // A malformed entry is logged and skipped. The last entry that the grade reaches wins, so
    // grades must be listed in rising order: for "1:2,5:3", grade 4 gives 2 and grade 5 gives 3.
    if (pair.size() != 2) logError(format("unit {0}: \"{1}\" is no grade:count", eid, entry));
    else if (as<int>(pair[0]) <= pet_upgrade) count = as<int>(pair[1], count);
  }
  return count;
}

Ref<FightDataVo> FightDataVo::Clone() const {
  // The copy starts with every field, and those that must not be shared or kept are then replaced.
  // References such as userPet still point to the same object, so a level set through the clone
  // changes that pet for both.
  const Ref<FightDataVo> clone = make<FightDataVo>(*this);
  clone->property = property.Copy();
  clone->propertyOrg = {};
  clone->baseGrowChange.drop();
  clone->m_atkTargetTag.reset();
  clone->skillBgUrl.clear();
  clone->equipName.clear();
  clone->skillBuffs.clear();
  clone->startLifeTime = -1;
  return clone;
}

void HateData::Init(const Ref<SceneObject>& opponent) {
  // A null opponent leaves the previous one in place; use Clean to drop it.
  if (!opponent) return;
  obj = opponent;
  character = opponent->get<Character>();
}

void HateData::Init(const Ref<Character>& opponent) {
  if (!opponent) return;
  obj = &opponent->object();
  character = opponent;
}

// Clears the tally but keeps the opponent.
void HateData::Reset() {
  damageTimes = 0;
  totalDamageValue = lastDamageValue = distance = 0;
  damageDic.clear();
}

void HateData::Clean() {
  obj = nullptr;
  character = nullptr;
  Reset();
}

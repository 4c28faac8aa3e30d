/*
 * Keeps two separate accounts of a battle: running damage totals for the listed units, and a
 * record of snapshots and extreme hits that becomes JSON. AddGameDataStatistics lists a unit, and
 * CountGameHitData later finds it again by group and hash code. Counting never creates an entry,
 * so a unit must be listed before its first hit or that hit is missing from its totals. The record
 * copies a unit's values through UpdateRoleInfo, replaces a kind's stored hit when a more extreme
 * one comes, and is written out by ToJson.
 */
#include "battle/manager/InGameDataStatsManager.h"

#include <climits>

#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "data/heroes/User_pet.h"

DESCRIBE("M.Battle.InGameDataStatsManager", InGameDataStatsManager, void);
DESCRIBE("RoleInfo", GameBattleInfo::RoleInfo, void, time, petID, name, lv, hp, block, mResis, pResis, atk, energy, jsonData);
DESCRIBE("AttackInfo", GameBattleInfo::AttackInfo, void, attack, hurt, hurtNumber, isImmunity);
// attackInfoMaxs and attackInfoMins aren't listed, because ToJson adds them itself as objects
// keyed by the kind of unit.
DESCRIBE("GameBattleInfo", GameBattleInfo, void, dataName, uid, name, gameTime, rolesBase, rolesStart, rolesEnd);

// --- the damage table

std::vector<Ref<BattleStatsInfo::Data>> BattleStatsInfo::GetGroup(int group) const {
  // A group without units gives an empty list, so its total and its maximum come out as 0.
  return gameData.contains(group) ? gameData.at(group) : std::vector<Ref<Data>>();
}

Ref<BattleStatsInfo::Data> BattleStatsInfo::GetGameData(int group, int hashCode) const {
  if (const auto units = gameData.find(group); units != gameData.end())
    for (const Ref<Data>& unit : units->second)
      if (unit->hashCode == hashCode) return unit;
  return nullptr;
}

void BattleStatsInfo::AddGameBattleInfo(const Ref<Data>& data) {
  // The first entry for a group and hash code stays. Replacing it would throw away the counts it
  // already holds, and a second one would be counted in the totals but never found by GetGameData.
  if (GetGameData(data->group, data->hashCode))
    return logWarning(
        format("战斗数据己存在！重复添加!  {0}  {1}  {2}  {3}  {4}", data->group, data->hashCode, data->name, data->career, data->icon));
  gameData[data->group].push_back(data);
  onAdded(data);
}

float BattleStatsInfo::GetTotalDamage(int group) const {
  float total = 0;
  for (const Ref<Data>& unit : GetGroup(group)) total += unit->totalDamage();
  return total;
}

float BattleStatsInfo::GetMaxtDamage(int group) const {
  float most = 0;
  for (const Ref<Data>& unit : GetGroup(group)) most = std::max(most, unit->totalDamage());
  return most;
}

float BattleStatsInfo::GetHurtPercentage(int group, int hashCode) const {
  const Ref<Data> unit = GetGameData(group, hashCode);
  const float total = GetTotalDamage(group);
  // Gives a fraction, not a percentage: 30 of the group's 120 is 0.25. The test on the total
  // prevents a division by 0 before the first damage, and an unknown unit gets 0.
  return unit && total > 0 ? unit->totalDamage() / total : 0;
}

void InGameDataStatsManager::CountGameData(int attackGroup, int attackHashCode, int hurtGroup, int hurtHashCode, int attackType,
                                           float value) {
  // A Reactive is read when called without an argument and set when called with one, so this adds
  // value to the counter.
  const auto add = [&](Reactive<float>& counter) { counter(counter() + value); };
  if (const auto attacker = battleStatsInfo.GetGameData(attackGroup, attackHashCode)) {
    // The sign is tested before the type: a healing skill with -40 lowers reply by 40 and leaves
    // skill alone. Damage of type Other is credited to no attacker, though the victim's hut_absorb
    // still counts it, so the two sides' sums can differ.
    if (value < 0) add(attacker->reply);
    else if (attackType == Skill) add(attacker->skill);
    else if (attackType == Attack) add(attacker->attack);
  }
  if (const auto victim = battleStatsInfo.GetGameData(hurtGroup, hurtHashCode); victim && value > 0) add(victim->hut_absorb);
}

int BattleUtility::GetGameDataStatsGroup(StageObjectTag tag) {
  if (tag == StageObjectTag::Player || tag == StageObjectTag::Friend || tag == StageObjectTag::FriendlyObstacles) return 0;
  // Group 3 takes the tags of neither side, so that such units stay out of the totals of groups 0
  // and 1.
  return tag == StageObjectTag::Opponent || tag == StageObjectTag::OpponentObstacles ? 1 : 3;
}

int BattleUtility::GetGameDataStatsGroup(const Ref<BattleStageObject>& unit) {
  // A null unit counts as None and so falls into group 3.
  return GetGameDataStatsGroup(unit ? unit->mainObjTag : StageObjectTag::None);
}

void BattleUtility::AddGameDataStatistics(const Ref<Character>& character) {
  if (!character || !InGameDataStatsManager::IsValid()) return;
  const CharacterInfo& info = *character->characterInfo;
  const auto data = make<BattleStatsInfo::Data>();
  // CountGameHitData works out the group again from the tag at the time of the hit. The tag must
  // therefore be set before the unit is listed, or its hits are looked up in another group.
  data->group = GetGameDataStatsGroup(character);
  data->hashCode = character->hashCode();
  data->name = character->currentCharacterName();
  data->isSiege = character->isSiege();
  data->lv = info.lv();
  data->career = int(info.job);
  data->icon = info.PortraitName();
  data->quality = info.quality;
  if (const Ref<FightDataVo> record = character->FightRoleVo()) data->part = record->part_type;
  InGameDataStatsManager::I()->battleStatsInfo.AddGameBattleInfo(data);
}

static InGameDataStatsManager::AttackType countedAs(MoveType move) {
  if (move == MoveType::Attack || move == MoveType::Attack_) return InGameDataStatsManager::Attack;
  // AoYi moves count as skills, and a type with an underscore counts like the one without. A type
  // named in neither list becomes Other.
  const bool isSkill = move == MoveType::Skill || move == MoveType::Skill_ || move == MoveType::AoYi || move == MoveType::AoYi_;
  return isSkill ? InGameDataStatsManager::Skill : InGameDataStatsManager::Other;
}

void BattleUtility::CountGameHitData(const Ref<BattleStageObject>& hit, const Ref<BattleStageObject>& hur, MoveType moveType, float value) {
  if (!InGameDataStatsManager::IsValid()) return;
  // A missing attacker or victim gets key 0, so the other unit's half of the hit is still counted.
  const auto key = [](const Ref<BattleStageObject>& unit) { return unit ? unit->hashCode() : 0; };
  InGameDataStatsManager::I()->CountGameData(GetGameDataStatsGroup(hit), key(hit), GetGameDataStatsGroup(hur), key(hur),
                                             countedAs(moveType), value);
}

// --- the record of the fight

void GameBattleInfo::UpdateRoleInfo(RoleInfo& role, const Ref<Character>& unit, float time) {
  // A null unit leaves role as it is. In a fresh entry that means zeros and an empty name.
  if (!unit) return;
  const Ref<FightDataVo> record = unit->FightRoleVo();
  const Ref<User_pet> hero = record ? record->userPet : nullptr;
  role.time = time;
  // A petID of -1 marks a unit without a User_pet, which then goes by its own character name.
  // Without a FightDataVo the level is 1.
  role.petID = hero ? hero->pid : -1;
  role.name = hero ? hero->base_Property()->name : unit->currentCharacterName();
  role.lv = record ? record->lv : 1;
  role.hp = toInt(unit->currentLifePoints());
  role.atk = toInt(unit->currentAttack());
  role.block = unit->currentBlock();
  role.mResis = unit->currentResistanceMag();
  role.pResis = unit->currentResistancePhy();
  role.energy = toInt(unit->currentGaugePoints());
}

void GameBattleInfo::AddRoleInfo(DataType type, float time, const Units& characters) {
  for (const Ref<Character>& unit : characters)
    if (unit) UpdateRoleInfo((type == DataType::End ? rolesEnd : rolesStart).emplace_back(), unit, time);
}

// Records the units with the stats that they came with, without buffs.
void GameBattleInfo::AddRoleBaseInfo(float time, const Units& characters) {
  for (const Ref<Character>& unit : characters) {
    if (!unit) continue;
    RoleInfo& role = rolesBase.emplace_back();
    // Fills in the name, level and current values first. The stats from the record then replace
    // the current ones, and a unit without a record keeps those.
    UpdateRoleInfo(role, unit, time);
    const Ref<FightDataVo> record = unit->FightRoleVo();
    if (!record) continue;
    const Stats& stats = record->property;
    role.hp = toInt(stats.hp);
    role.atk = toInt(stats.pAtk);
    role.block = stats.block;
    role.mResis = stats.mResis;
    role.pResis = stats.pResis;
    role.energy = toInt(stats.energy);
  }
}

// Finds the entry for the unit's kind, which is its assetBundle, or adds one whose hurtNumber is
// toBeat. Units without a FightDataVo share the kind "?". The reference points into the vector, so
// it must not be kept after another entry is added.
static GameBattleInfo::AttackInfo& hitOfKind(GameBattleInfo::Hits& hits, const Ref<Character>& unit, int toBeat) {
  const std::string kind = unit && unit->FightRoleVo() ? unit->FightRoleVo()->assetBundle : "?";
  for (auto& [known, hit] : hits)
    if (known == kind) return hit;
  return hits.emplace_back(kind, GameBattleInfo::AttackInfo{{}, {}, toBeat}).second;
}

static void noteHit(GameBattleInfo::AttackInfo& record, float time, const Ref<Character>& hit, const Ref<Character>& hurt, bool isImmunity,
                    int hurtNum) {
  record.hurtNumber = hurtNum;
  record.isImmunity = isImmunity;
  GameBattleInfo::UpdateRoleInfo(record.attack, hit, time);
  GameBattleInfo::UpdateRoleInfo(record.hurt, hurt, time);
}

void GameBattleInfo::CheckHurtMaxs(float time, const Ref<Character>& hit, const Ref<Character>& hurt, bool isImmunity, int hurtNum) {
  // The key is the attacker's kind: from hits of 40, 90 and 60 by one kind, the 90 stays. INT_MIN
  // as the start lets a first hit of 0 be stored too. On a tie the earlier hit stays.
  AttackInfo& hardest = hitOfKind(attackInfoMaxs, hit, INT_MIN);
  if (hurtNum > hardest.hurtNumber) noteHit(hardest, time, hit, hurt, isImmunity, hurtNum);
}

void GameBattleInfo::CheckHurtMins(float time, const Ref<Character>& hit, const Ref<Character>& hurt, bool isImmunity, int hurtNum) {
  // The key is the kind of the unit that was hit, not the attacker's. Hits of 40, 90 and 60 on one
  // kind leave the 40, and INT_MAX gives way to the first smaller number.
  AttackInfo& weakest = hitOfKind(attackInfoMins, hurt, INT_MAX);
  if (hurtNum < weakest.hurtNumber) noteHit(weakest, time, hit, hurt, isImmunity, hurtNum);
}

static Json byKind(const GameBattleInfo::Hits& hits) {
  Json all = Json::members({});
  // hitOfKind keeps the kinds unique, so no member overwrites another.
  for (const auto& [kind, hit] : hits) all.set(kind, writeAll(*Described<GameBattleInfo::AttackInfo>::type, &hit));
  return all;
}

std::string GameBattleInfo::ToJson() {
  const float lastKnown = rolesEnd.empty() ? 0 : rolesEnd.back().time;
  // Set before writeAll, which reads it. Without a manager, the time of the last end snapshot
  // stands in, or 0 if there is none.
  gameTime = text(InGameManager_Base::IsValid() ? InGameManager_Base::I()->clock.GameRunTime : lastKnown);
  Json all = writeAll(*Described<GameBattleInfo>::type, this);
  all.set("attackInfoMaxs", byKind(attackInfoMaxs));
  all.set("attackInfoMins", byKind(attackInfoMins));
  return all.dump();
}

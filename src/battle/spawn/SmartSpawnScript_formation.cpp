// Reads and prepares a spawner's formation, and counts what is left of it.
#include "battle/spawn/SmartSpawnScript.h"

#include "assets/LoadManager.h"
#include "battle/ai/AiController.h"
#include "battle/ai/choice.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/session/GameInfo.h"
#include "battle/session/fighters.h"
#include "battle/units/SkillObject.h"
#include "data/fights/Base_ai.h"
#include "data/heroes/User_pet.h"
#include "services/ConstUtility.h"

// Hands out a shared empty list until InitFormation has made the working copy, so the loops and
// counts in the methods below need no null check of their own.
const std::vector<Ref<FormationData>>& SmartSpawnScript::entries() const {
  static const std::vector<Ref<FormationData>> none;
  return runningFormationData ? runningFormationData->DataList : none;
}

void SmartSpawnScript::InitSpawnJson(const Json& settings) {
  using Key = SpawnDataType;
  // An absent key leaves the field as it was, so the settings override only what they name. A key
  // that is present with a value other than 1 switches the flag off.
  if (settings.has(Key::IsAuto)) autoActive = settings[Key::IsAuto] == 1;
  if (settings.has(Key::IsLast)) isTheLastWave = settings[Key::IsLast] == 1;
  if (read(settings[Key::StartWait], waitStartTime)) useConditions = true;
  if (!settings.has(Key::NextList)) return;
  // The list is replaced, not extended, and only when the key is present. Indexes without a
  // spawner and repeated ones are dropped.
  nextSpawnList.clear();
  for (const int index : listOf<int>(settings[Key::NextList])) {
    const Ref<SmartSpawnScript> next = SpawnManager::I()->GetSmartSpawnScript(index);
    if (next && !std::ranges::count(nextSpawnList, next)) nextSpawnList.push_back(next);
  }
}

// Null units change nothing. Otherwise isInitFormation is cleared first, because InitFormation
// returns at once while it is set, and an empty temporary formation stands in when the spawner has
// none to copy.
void SmartSpawnScript::InitFormationJson(const Json& units) {
  if (units.isNull()) return;
  isInitFormationJson = true;
  isInitFormation = false;
  if (!spawnFormation) tempSpawnFormation = make<SmartSpawnScriptableFormation>();
  // False, because the entries are only set below. InitFormationData must still run afterwards to
  // give them their records and models.
  InitFormation(false);
  runningFormationData->isJsonCreate = true;
  runningFormationData->SetData(units);
}

// Adds to requestList instead of clearing it, and keeps each name once, so one list can gather the
// bundles of several formations. An entry whose id has no row adds nothing.
void SmartSpawnScript::GetFormationDataBundle(const Formation& formation, std::vector<std::string>& requestList) {
  if (!formation) return;
  const auto request = [&](const std::string& bundle) {
    if (!std::ranges::count(requestList, bundle)) requestList.push_back(bundle);
  };
  for (const Ref<FormationData>& entry : formation->DataList) {
    std::string roleType;
    const Ref<Base_Property> row = GetFightBaseVo(roleType, entry->mId);
    if (!row) continue;
    request(lower(row->bundleName));
    std::ranges::for_each(row->summonBundleNames(), request);
  }
}

// Does its work once, until isInitFormation is cleared again. The spawner then works on its copy,
// and a temporary formation takes precedence over spawnFormation.
void SmartSpawnScript::InitFormation(bool initData) {
  if (isInitFormation) return;
  const Formation& original = tempSpawnFormation ? tempSpawnFormation : spawnFormation;
  if (!original) {
    if (GlobalData::I()->debugSpawnScriptInfo) logError(object().name + " 数据为空");
    return;
  }
  runningFormationData = original->copy();
  isInitFormation = true;
  if (initData) InitFormationData();
}

// Each call counts as a new wave. Afterwards every entry left in the list has mData, which
// hpToCome and the unit methods read without a check.
void SmartSpawnScript::InitFormationData() {
  if (!runningFormationData) return;
  ++currentWave;
  const std::string roleType(isFriend ? ConstUtility::Role : ConstUtility::Enemy);
  const bool ignoreSuppress = isFriend ? Suppression::IsMySuppress : Suppression::IsOpSuppress;
  for (size_t i = 0; i < entries().size(); ++i) {
    FormationData& entry = *entries()[i];
    // An entry without a model is passed over unless the units came from JSON, since those get
    // their model later, in findTemplates.
    if (entry.mId < 0 || (!isInitFormationJson && !entry.mPrefab)) continue;
    entry.spawnIndex = spawnIndex;
    if (!entry.mData) entry.mData = InGameManager_Base::I()->GetFightData(entry, int(i), roleType, ignoreSuppress, isFriend);
  }
  // Removing entries shifts the indexes. If the second of three entries has id -1 and no record,
  // GetFightData has seen positions 0 and 2, but the third entry is at index 1 from here on, and
  // that is the index that queued units must use.
  std::erase_if(runningFormationData->DataList, [](const Ref<FormationData>& entry) { return !entry->mData; });
  for (const Ref<FormationData>& entry : entries()) findTemplates(*entry);
}

// Fills in what the formation left open: a model or AI prefab set there is kept. A missing model
// is logged, but the entry stays in the list.
void SmartSpawnScript::findTemplates(FormationData& entry) const {
  FightDataVo& record = *entry.mData;
  if (!entry.mPrefab) entry.mPrefab = LoadManager::GetBundleAsset<SceneObject>(record.assetBundle, record.name);
  if (!entry.mPrefab)
    logError(format("{0}: unit {1} has no model \"{2}\" in {3}", object().name, entry.mId, record.name, record.assetBundle));

  // The AI prefab of the whole formation beats the one found by name. The name still decides which
  // row of base_ai the record gets.
  entry.sqlAiPrefab = runningFormationData->FormationAiPrefab;
  const Post post = !isSiege ? Post::Lane : entry.mPrefab && entry.mPrefab->get<SkillObject>() ? Post::Idol : Post::Car;
  const std::string ai = entry.aiName.empty() ? aiFor(post, isFriend, record) : entry.aiName;
  if (!entry.sqlAiPrefab) entry.sqlAiPrefab = LoadManager::GetBundleAsset<SceneObject>("battle/ai", ai);
  // The row is looked up only when the name differs from the one that the record already has.
  if (ai != record.aiName()) record.aiData = Base_ai::table.first([&](const Base_ai& row) { return row.name == ai; });
}

// Adds up amounts for each prefab, so two entries of 3 and 2 units with the same model give 5. The
// AI is counted only for models that have an AiController.
void SmartSpawnScript::GetPreData() {
  PreEnemyDic.clear();
  PreAiDic.clear();
  for (const Ref<FormationData>& entry : entries()) {
    if (!entry->mPrefab) continue;
    PreEnemyDic[entry->mPrefab] += entry->mAmount;
    const Ref<SceneObject> ai = entry->sqlAiPrefab ? entry->sqlAiPrefab : runningFormationData->FormationAiPrefab;
    if (ai && entry->mPrefab->get<AiController>()) PreAiDic[ai] += entry->mAmount;
  }
}

// Counts once and keeps the result, so later changes of mAmount don't show in it. While there are
// no entries it stays empty and is tried again at the next call. Negative types are left out.
const std::optional<std::map<int, int>>& SmartSpawnScript::GetEnemyTypeData() {
  if (EnemyTypeDic || entries().empty()) return EnemyTypeDic;
  EnemyTypeDic.emplace();
  for (const Ref<FormationData>& entry : entries())
    if (entry->mData && entry->mData->enemyType >= 0) (*EnemyTypeDic)[entry->mData->enemyType] += entry->mAmount;
  return EnemyTypeDic;
}

// The flag alone isn't enough: the spawner must also have a formation to spawn from.
bool SmartSpawnScript::isRealLastWave() const { return isTheLastWave && (isInitFormation || isInitFormationJson || spawnFormation); }
// With isEndIfAllItemDisable, the end also waits until tmpSpawnCount is back at 0. HasItem sees
// only amounts in the formation, so the queue in spawnInfoList is checked separately.
bool SmartSpawnScript::isEndSpawn() const { return !(isEndIfAllItemDisable && tmpSpawnCount > 0) && spawnInfoList.empty() && isReadyEnd(); }
bool SmartSpawnScript::HasItem() const { return GetLastKeepAmount() > 0; }
bool SmartSpawnScript::GetSpawnResult() const { return isOpen && isActive && isEndSpawn() && GetLastTotalAmountStrict() == 0; }

bool SmartSpawnScript::isReadyEnd() const {
  return !hasMoreWaves() && (!isEndIfAllPointOpen || IsAllSpawnPointOpen()) && !HasItem() && IsBeforeSpawnEnd();
}

// Empty slots count as open, and so does a spawner without points.
bool SmartSpawnScript::IsAllSpawnPointOpen() const {
  return std::ranges::all_of(spawnChecks, [](const Ref<SmartSpawnPointCheck>& point) { return !point || point->canSpawn; });
}

// Asks the earlier spawners through isEndSpawn, which asks their own predecessors in turn.
// Spawners must therefore not wait for each other in a circle, or the calls could go on without
// end.
bool SmartSpawnScript::IsBeforeSpawnEnd() const {
  return std::ranges::all_of(beforeSpawnEndCanEnd, [](const Ref<SmartSpawnScript>& before) { return !before || before->isEndSpawn(); });
}

int SmartSpawnScript::GetLastKeepAmount() const {
  int toCome = 0;
  for (const Ref<FormationData>& entry : entries())
    if (entry->pending()) toCome += entry->mAmount;
  return toCome;
}

// Goes back one step only: the predecessors of a predecessor are not added.
int SmartSpawnScript::GetLastTotalAmountAndBefore() const {
  int left = GetLastTotalAmountStrict();
  for (const Ref<SmartSpawnScript>& before : beforeSpawnEndCanEnd)
    if (before) left += before->GetLastTotalAmountStrict();
  return left;
}

// Returns a filtered copy, so callers can give orders that change SpawnItemList while they loop.
SmartSpawnScript::Units SmartSpawnScript::living() const {
  Units units = SpawnItemList;
  std::erase_if(units, [](const Ref<Character>& unit) { return !unit || unit->IsDied; });
  return units;
}

// Life of the units that haven't entered. Queued units come on top of the amounts: with maxHp
// 1000, mAmount 3 and one queued unit of that entry, the result is 4000.
float SmartSpawnScript::hpToCome() const {
  float life = 0;
  for (const Ref<FormationData>& entry : entries())
    if (entry->mData) life += entry->mData->maxHp * float(entry->mAmount);
  for (const SpawnInfo& queued : spawnInfoList) life += entries()[size_t(queued.dataIndex)]->mData->maxHp;
  return life;
}

float SmartSpawnScript::GetCurrentTotalHp() const {
  float life = hpToCome();
  for (const Ref<Character>& unit : SpawnItemList)
    if (unit) life += unit->currentLifePoints();
  return life;
}

// The first result above 0 is kept, so the total stays the same while units lose life. A result of
// 0 is worked out again at the next call.
float SmartSpawnScript::GetTotalHp() {
  if (totalMaxHp > 0) return totalMaxHp;
  totalMaxHp = hpToCome();
  for (const Ref<Character>& unit : SpawnItemList)
    if (unit) totalMaxHp += unit->LifePoints();
  return totalMaxHp;
}

// Searches by pointIndex, which need not be the position in spawnChecks that placeOf uses.
Ref<SceneObject> SmartSpawnScript::GetSpawnPoint(int index) const {
  for (const Ref<SmartSpawnPointCheck>& point : spawnChecks)
    if (point && point->pointIndex == index) return &point->object();
  return nullptr;
}

Ref<SceneObject> SmartSpawnScript::GetSimplePoint(bool random) const {
  if (spawnChecks.empty()) return nullptr;
  return &spawnChecks[random ? size_t(Dice::below(int(spawnChecks.size()))) : 0]->object();
}

// Starts with what the formation still holds and adds the living units. With AMOUNT 2 for id 7 in
// the formation, one unhurt and one wounded unit of that id give AMOUNT 3 and a separate HP entry.
// Without woundedApart they give AMOUNT 4.
Json SmartSpawnScript::exportUnits(bool woundedApart) const {
  using Key = SpawnDataType;
  Json units = runningFormationData ? runningFormationData->GetJsonData() : Json::list();
  const auto add = [&](int id, const char* key, int value) {
    const auto entry = std::ranges::find(entries(), id, &FormationData::mId);
    Json unit{{Key::ID, id}, {key, value}};
    if (entry != entries().end() && (*entry)->mLv > 0) unit.set(Key::LV, (*entry)->mLv);
    units.add(unit);
  };
  for (const Ref<Character>& unit : living()) {
    if (!unit->FightRoleVo()) continue;
    const int id = unit->FightRoleVo()->eid;
    // An entry with HP describes a single unit, so it must not be counted up.
    const auto counted = std::ranges::find_if(
        units.items(), [id](const Json& known) { return known[Key::ID] == id && known.has(Key::AMOUNT) && !known.has(Key::HP); });
    if (woundedApart && unit->currentLifePoints() != unit->LifePoints()) add(id, Key::HP, toInt(unit->currentLifePoints()));
    else if (counted == units.items().end()) add(id, Key::AMOUNT, 1);
    else Json(*counted).set(Key::AMOUNT, as<int>((*counted)[Key::AMOUNT]) + 1);
  }
  return units;
}

// Writes the keys that InitSpawnJson reads. Flags that are off, a wait of 0 and an empty list get
// no key.
Json SmartSpawnScript::GetJsonSpawnData() const {
  using Key = SpawnDataType;
  Json settings = Json::members({});
  if (autoActive) settings.set(Key::IsAuto, 1);
  if (isTheLastWave) settings.set(Key::IsLast, 1);
  if (waitStartTime > 0) settings.set(Key::StartWait, write(waitStartTime));
  std::vector<std::string> next;
  for (const Ref<SmartSpawnScript>& spawner : nextSpawnList)
    if (spawner) next.push_back(text(spawner->spawnIndex));
  if (!next.empty()) settings.set(Key::NextList, join(next));
  return settings;
}

// Gives the spawners their waves, and creates the units beforehand.
#include "battle/loading/PreloadPlan.h"
#include "battle/loading/loading.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/spawn/GetPreLoadData.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/Character.h"
#include "engine/scene/pool.h"
#include "services/ConstUtility.h"

namespace BattleUtility {

// --- waves

// In `waves`, "2" holds the units of spawner 2, and "s2" its settings.
void ApplyBattleJson(const Spawners& spawns, const Json& waves, bool checkLastSpawn, SpawnRange range) {
  // Anything but an object leaves the spawners as they are, their last-wave marks included.
  if (!waves.isObject()) return;
  Ref<SmartSpawnScript> lastFilled;
  for (const auto& [key, value] : waves.members()) {
    int index = 0;
    // A key that reads as a number carries units. Otherwise the number is read after the first
    // character, so "s2" gives 2. A key without a number throws, when the keys before it have
    // already been applied.
    const bool units = read(Json(key), index);
    if (!units && (key.empty() || !read(Json(key.substr(1)), index))) throw std::invalid_argument("the waves name no spawner: " + key);
    for (const Ref<SmartSpawnScript>& spawner : spawns) {
      // Spawners that share an index all get the value. An index that no spawner has is passed
      // over silently.
      if (spawner->spawnIndex != index || !range.holds(index)) continue;
      if (units) (lastFilled = spawner)->InitFormationJson(value);
      else spawner->InitSpawnJson(value);
    }
  }
  if (!checkLastSpawn) return;
  // The marks are renewed on all spawners, also on those outside the range.
  for (const Ref<SmartSpawnScript>& spawner : spawns) spawner->isTheLastWave = spawner->isRealLastWave();
  // If no spawner counts as the last wave by itself, the one that was given units last takes the
  // mark.
  if (lastFilled && std::ranges::none_of(spawns, &SmartSpawnScript::isTheLastWave)) lastFilled->isTheLastWave = true;
}

// The spawners and the text are taken by value because the routine can go on after the caller's
// own copies are gone. Bundles are gathered from all spawners given, whatever the range.
Routine LoadBattleJsonDataAndBundle(Spawners spawns, std::string battleJsonData, bool checkLastSpawn, SpawnRange range) {
  ApplyBattleJson(spawns, columnDocument(battleJsonData), checkLastSpawn, range);
  BundleNames request;
  for (const Ref<SmartSpawnScript>& spawner : spawns) SmartSpawnScript::GetFormationDataBundle(spawner->runningFormationData, request);
  co_await LoadBattleAssetBundle(request);
}

// An entry needs both a prefab and a record. Of the fighter's stances, only those that match the
// record's moveStances() add their bundle. Passive buffs are resolved too.
static void addBundlesOfEntry(const FormationData& entry, BundleNames& request) {
  if (!entry.mPrefab || !entry.mData) return;
  const Ref<Character> fighter = entry.mPrefab->get<Character>();
  if (fighter && fighter->originalCharacterInfo)
    for (MoveSetData& stance : fighter->originalCharacterInfo->moves)
      if (int(stance.combatStance) == entry.mData->moveStances() && !stance.AssetBundle().empty()) request.push_back(stance.AssetBundle());
  ResolveBuffData(entry.mData, request, true);
}

// The list behind spawns must outlive the routine, which can pause between spawners and shortens
// the list as it goes. Spawners outside the range are neither filled nor dropped. The bundles are
// loaded together at the end.
Routine PrecessSpawnsData(Spawners* spawns, Callback<SmartSpawnScript&> fill, Slice slice, SpawnRange range) {
  BundleNames request;
  // The loop walks a copy, since erasing from *spawns would invalidate its iterators.
  const Spawners all = *spawns;
  for (const Ref<SmartSpawnScript>& spawner : all) {
    if (!range.holds(spawner->spawnIndex)) continue;
    spawner->InitFormation(false);
    fill(*spawner);
    spawner->InitFormationData();
    // Read only after fill and InitFormationData have run, because an empty formation here costs
    // the spawner its place and its scene object.
    const SmartSpawnScript::Formation formation = spawner->runningFormationData;
    if (!formation || formation->DataList.empty()) {
      std::erase(*spawns, spawner);
      destroy(Ref<SceneObject>(&spawner->object()));
      continue;
    }
    for (const Ref<FormationData>& entry : formation->DataList) addBundlesOfEntry(*entry, request);
    if (slice->waite()) co_await frame();
  }
  co_await LoadBattleAssetBundle(request);
}

// --- units

Ref<GetPreLoadData> GetPreloadData(const Spawners& spawns, SceneObject& battleData) {
  // The enemy types are taken from all spawners, but the plan leaves out the player's. If the
  // battle data already has a plan component, it is reused.
  SpawnManager::I()->GetEnemyTypeData(spawns);
  Spawners others = spawns;
  std::erase_if(others, [](const Ref<SmartSpawnScript>& spawner) { return spawner->isPlayer(); });
  const Ref<GetPreLoadData> plan = battleData.getOrAdd<GetPreLoadData>();
  plan->GetPreData(others);
  return plan;
}

// Goes through the attack moves of all stances, whereas addBundlesOfEntry picks the matching ones.
// A stance without move data adds nothing.
static void addBundlesOfMoves(const Character& unit, BundleNames& request) {
  if (!unit.originalCharacterInfo) return;
  for (MoveSetData& stance : unit.originalCharacterInfo->moves) {
    const Ref<MoveSetDataScriptableObj> moves = stance.originalMoveSetData();
    for (const Ref<MoveInfo>& move : moves ? moves->attackMoves : std::vector<Ref<MoveInfo>>())
      for (const InGameAction& action : move->inGameAction) request.push_back(GetMoveInGameActionAsset(action.data));
  }
}

static Routine makeUnits(Ref<SceneObject> original, int count, Ref<FightDataVo> record, BundleNames* request, Slice slice) {
  request->push_back(BattleUtility::GetAudioPath(original->name));
  const Ref<SpawnPool::Served> pool = SpawnPool::named(ConstUtility::POOLENEMYPOOL)->serve(original, {.preload = 0});
  const Ref<Character> fighter = original->get<Character>();
  if (fighter) addBundlesOfMoves(*fighter, *request);
  // Units already in the pool count towards the goal: with 2 there and a count of 5, the loop
  // calls fill(3), fill(4) and fill(5). Growing by one at a time lets the routine pause between
  // units when the time slice is used up.
  while (pool->count() < count) {
    pool->fill(pool->count() + 1);
    if (fighter) preloadPlan.addFighter(*fighter, 1, record);
    if (slice->waite()) co_await frame();
  }
}

Routine PreloadBattleEenemy(Ref<GetPreLoadData> plan, BundleNames* request, Slice slice, int maxCount) {
  // At least one unit is made for each entry: with a maxCount of 5, an amount of 0 becomes 1 and
  // 12 becomes 5. std::clamp requires maxCount to be 1 or more.
  for (const GetPreLoadData::PrefabItem& enemy : plan->EnemyList)
    co_await makeUnits(enemy.m_Prefab, std::clamp(enemy.m_Amount, 1, maxCount), nullptr, request, slice);
}

Routine PreloadSpawnsInfos(Ref<SmartSpawnScript> spawner, BundleNames* request, Slice slice) {
  if (!spawner || !spawner->runningFormationData) co_return;
  // Unlike in PreloadBattleEenemy, there is no lower limit: an amount of 0 still lists the bundles
  // but makes no unit.
  for (const Ref<FormationData>& entry : spawner->runningFormationData->DataList)
    if (entry->mPrefab)
      co_await makeUnits(entry->mPrefab, std::min(entry->mAmount, GlobalData::I()->BattlePreLoadCount()), entry->mData, request, slice);
}

Routine OpenFirstSpawnAndSpawn() {
  const Ref<SpawnManager> spawns = SpawnManager::I();
  spawns->OpenFirstSpawn();
  const auto busy = [](const Ref<SmartSpawnScript>& spawner) { return spawner->isTheFirstSpawn && spawner->HasItem(); };
  // Waits until no first spawner has items left, or until the patience runs out, so that a stuck
  // spawner can't hold up the loading for good.
  const Patience patience(20, "the first units");
  while (std::ranges::any_of(spawns->spawners(), busy) && patience.lasts()) co_await frame();
  co_await frame();
}

}  // namespace BattleUtility

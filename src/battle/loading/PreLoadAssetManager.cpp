/*
 * Loads what battles share once per login, and keeps the assets of recent battles in memory
 * between fights. PreloadAssets moves the state from idle to running, and Prepare ends it as
 * ready, or as idle after an error so that a later call can try again. Recently used keys decide
 * which effects, roles and bundles survive the cleaning methods. OnApplicationReset undoes the
 * shared part and returns to idle.
 */
#include "battle/loading/PreLoadAssetManager.h"

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadManager.h"
#include "battle/loading/PreloadPlan.h"
#include "battle/loading/loading.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/messages.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "data/fights/Base_ai.h"
#include "data/fights/Base_enemy.h"
#include "data/heroes/HeroTables.h"
#include "engine/core/answer.h"
#include "engine/scene/pool.h"
#include "services/ConstUtility.h"
#include "stage/effects/EffectManager.h"
#include "ui/views/UISceneLoader.h"

DESCRIBE("M.Battle.PreLoadAssetManager", PreLoadAssetManager, void);

namespace {
// Further effects to keep in memory.
struct PreLoadAsset : Object {
  // The copies to make in advance and the most to allow; a maxCount of 0 sets no limit.
  struct AssetInfo {
    Ref<SceneObject> prefab;
    int count = 0, maxCount = 0;
  };
  std::vector<AssetInfo> effectAssets;
};
DESCRIBE("PreLoadAsset.AssetInfo", PreLoadAsset::AssetInfo, void, prefab, count, maxCount);
DESCRIBE("PreLoadAsset", PreLoadAsset, void, effectAssets);
}  // namespace

static const std::string forGood(ConstUtility::BUNDLEKEYUNUNLOAD);
constexpr std::string_view sharedPools[] = {ConstUtility::AI_POOL, ConstUtility::UI_POOL, ConstUtility::POOLINGAMEPOOL,
                                            ConstUtility::POOLENEMYPOOL};

// Answers yes when there is no manager and also after a failure, because only a running preload is
// worth waiting for.
static const Answer answersPreloaded{battlePreloaded,
                                     [] { return !PreLoadAssetManager::IsValid() || !PreLoadAssetManager::I()->isPreloading(); }};

// Moves the key to the newest end and drops the oldest ones beyond the limit. With a limit of 2
// and the keys a, b, touching a gives b, a, and touching c then gives a, c.
void RecentKeys::touch(const std::string& key) {
  std::erase(*this, key);
  push_back(key);
  while (int(size()) > GlobalData::I()->BattleCacheCount() && !empty()) pop_front();
}

void PreLoadAssetManager::onCreate() {
  // A surplus instance stops here, so it doesn't answer the messages a second time.
  if (!CheckInstance()) return;
  messages.add(ConstUtility::MESSAGEPRELOADAI, this, &PreLoadAssetManager::PreloadAssets);
  messages.add(ConstUtility::MESSAGEPRELOADBATTLEASSET, this, [this] { PreLoadBattleAsset({}); });
  messages.add(ConstUtility::MESSAGEAPPLICATIONRESET, this, &PreLoadAssetManager::OnApplicationReset);
}

// --- once after each login

void PreLoadAssetManager::PreloadAssets() {
  // A call while loading or after success does nothing, so any number of callers may ask.
  if (state != Preload::idle || !LoadManager::IsLoadLoadManagerAsset()) return;
  state = Preload::running;
  BundleNames shared = AssetBundleUpdate::GetBundleList("battleasset");
  for (const char* const name : {"battle/fighthubconfig", "battle/ai", "battle/dialoguemanager", "preload/assets"})
    if (AssetBundleManager::HashAssetBundle(name, true)) shared.push_back(name);
  LoadManager::LoadAssetBundle(shared, {.group = forGood,
                                        .onCompleted = {this, [this] { run(Prepare()); }},
                                        .onFailed = {this, [this] { state = Preload::idle; }},
                                        .runInBackground = true});
}

// The results are dropped; the calls are made for the reading itself.
static void readBattleTables() {
  HeroTables::ListBaseAll.all();
  HeroTables::ListBaseSkill.all();
  HeroTables::ListBaseSkillBuffs.all();
  Base_ai::table.all();
  Base_enemy::table.all();
}

static void createHub() {
  const Ref<SceneObject> hub = BattleUtility::GetTemplate("battle/fighthubconfig", "FightHubConfig");
  if (!hub) throw std::runtime_error("there is no FightHubConfig");
  // A hub left by an earlier attempt is used again, so a retry after an error doesn't make a
  // second one.
  if (!FightHub::IsValid()) keep(instantiate(hub));
}

// Prepares what all battles share. The town waits for the end of this routine, so it also ends after an error.
Routine PreLoadAssetManager::Prepare() {
  try {
    readBattleTables();
    // The hub comes before the effects, because KeepSharedEffects reads FightHub::config.
    createHub();
    for (const std::string_view name : sharedPools) SpawnPool::named(name);
    co_await KeepSharedEffects();
    state = Preload::ready;
  } catch (...) {
    report("making ready for battles");
    state = Preload::idle;
  }
}

Routine PreLoadAssetManager::KeepSharedEffects() {
  // The limit leaves room for ten more than are made in advance: a count of 5 gives a limit of 15.
  const int count = GlobalData::I()->BattlePreLoadHitCount(), limit = count + 10;
  const GlobalInfo& options = *FightHub::config;
  const std::vector<Ref<HitTypeOptions>> hits = sharedHitEffects(options.hitOptions);
  for (const Ref<HitTypeOptions>& hit : hits) co_await KeepEffect(hit->hitParticle, count, limit);
  co_await KeepEffect(options.wallBounceOptions.bouncePrefab, count, limit);
  co_await KeepEffect(options.groundBounceOptions.bouncePrefab, count, limit);
  if (!AssetBundleManager::HashAssetBundle("preload/assets", true)) co_return;
  const Ref<PreLoadAsset> more = LoadManager::GetBundleAsset<PreLoadAsset>("preload/assets", "PreLoadAsset");
  if (!more) co_return;
  for (const PreLoadAsset::AssetInfo& each : more->effectAssets) co_await KeepEffect(each.prefab, each.count, each.maxCount);
}

Routine PreLoadAssetManager::KeepEffect(Ref<SceneObject> effect, int count, int limit) {
  if (!effect) co_return;
  // PreLoad gets a pointer to this slice, so it has to live in this routine until the wait is
  // over.
  AsyncUploadTimeSlice slice(0.05);
  const Ref<EffectManager> effects = EffectManager::CreateInstance(true);
  const int id = effect->id();
  effects->RegisterAssetPool(effect, forGood);
  co_await effects->PreLoad(id, count, &slice);
  // Checked again, because the manager may have been destroyed during the wait.
  if (effects && limit > 0) effects->SetLimit(id, limit);
}

Routine PreLoadAssetManager::WhenReady() {
  PreloadAssets();
  while (isPreloading()) co_await frame();
  // Reached without success if Prepare or the loading failed, or if PreloadAssets couldn't start
  // because the load manager's asset wasn't there.
  if (!isPreladReady()) throw std::runtime_error("what battles share can't be had");
}

Ref<SpawnPool> PreLoadAssetManager::GetPoolUI() { return SpawnPool::named(ConstUtility::UI_POOL); }

void PreLoadAssetManager::OnApplicationReset() {
  // Comes first, so that a Prepare still under way can't go on with destroyed pools or set the
  // state to ready afterwards.
  stopRoutines();
  state = Preload::idle;
  for (const std::string_view name : sharedPools)
    if (const Ref<SpawnPool> pool = SpawnPool::named(name, false)) destroyNow(&pool->object());
  if (FightHub::IsValid()) destroyNow(&FightHub::I()->object());
  if (EffectManager::IsValid()) EffectManager::I()->Reset();
}

// --- assets that stay loaded between battles

void PreLoadAssetManager::AddEffect(const std::string& key, const Ref<SceneObject>& effect) {
  if (!effect) return;
  // The list and the effect's owner use the same prefixed key, so the cleaning can compare them:
  // the key knight becomes preLoad_knight in both.
  preloadEffectKey.touch("preLoad_" + key);
  EffectManager::CreateInstance(true)->AddEffectOwner(effect, "preLoad_" + key);
}

// Removes the effects whose keys have dropped out of the recent list; the prefix limits this to
// effects added by AddEffect.
void PreLoadAssetManager::CleanInvalidPreloadEffect() {
  if (EffectManager::IsValid()) EffectManager::I()->DestroyAllAssetEffect("preLoad_", {preloadEffectKey.begin(), preloadEffectKey.end()});
}

void PreLoadAssetManager::AddPreloadBundle(const std::string& name, const std::vector<std::string>& assetBundles) {
  preloadBundleKey.touch(name);
  // Bundles are added to those already noted under the name. Sets whose names are no longer recent
  // are forgotten, but their bundles stay loaded until the next PreLoadBattleAsset.
  preloadBundles[name].insert(assetBundles.begin(), assetBundles.end());
  std::erase_if(preloadBundles, [this](const auto& set) { return !preloadBundleKey.has(set.first); });
}

// Loads the new set before it unloads the old one, so that bundles in both stay loaded.
void PreLoadAssetManager::PreLoadBattleAsset(Callback<> onCompleted) {
  BundleNames wanted;
  for (const auto& [name, bundles] : preloadBundles) wanted.insert(wanted.end(), bundles.begin(), bundles.end());
  // Each load gets a group id of its own, so the old group can be unloaded without touching the
  // new one. The lambda keeps a copy of the old id, as currentBundleKey has changed by then.
  const std::string old = std::exchange(currentBundleKey, wanted.empty() ? "" : AssetBundleUpdate::GetNewRequestGuid());
  const auto releaseOld = [old] {
    if (!old.empty()) LoadManager::UnloadAssetBundleGroup(old);
  };
  if (wanted.empty()) return releaseOld();
  const auto loaded = [releaseOld, onCompleted] {
    releaseOld();
    onCompleted();
  };
  LoadManager::LoadAssetBundle(wanted, {.group = currentBundleKey, .onCompleted = {this, loaded}, .runInBackground = true});
}

static void emptyPool(std::string_view name, const RecentKeys& kept) {
  const Ref<SpawnPool> all = SpawnPool::named(name, false);
  if (!all) return;
  // A pool stays only if its template still exists and its name is among the kept keys. Others are
  // cleared before they leave the list.
  std::erase_if(all->pools, [&](const Ref<SpawnPool::Served>& pool) {
    const bool stays = pool->original && kept.has(pool->original->name);
    if (!stays) pool->clear();
    return !stays;
  });
}

void PreLoadAssetManager::ClearPreloadRoleAndEffect() {
  EffectManager::Keys kept(preloadEffectKey.begin(), preloadEffectKey.end());
  // Without this key, the shared effects that KeepEffect registered would go too, while the state
  // would still say ready.
  kept.push_back(forGood);
  if (EffectManager::IsValid()) {
    EffectManager::I()->DestroyAllActiveEffects();
    EffectManager::I()->DestroyAllAssetEffect(kept);
  }

  // Enemies of recent battles stay for the next fight; the two pools below are emptied completely.
  emptyPool(ConstUtility::POOLENEMYPOOL, preloadRoleKey);
  emptyPool(ConstUtility::POOLINGAMEPOOL, {});  // its templates are unloaded with the battle's bundles
  emptyPool(ConstUtility::AI_POOL, {});         // an AI would remember times of the last battle's clock
}

/*
 * Keeps a table of requested bundles and the groups that hold them, so that a bundle closes when
 * its last group lets go. LoadAssetBundle runs a request through an updater, whose events feed
 * ready bundles into LoadAssetBundleAsync, where records enter the table. WhenOpen and the asset
 * getters look records up there, and reading an asset also joins its bundle to the caller's group.
 * The release methods take groups away again and pass the closing on to AssetBundleManager. The
 * tables are static, so they outlive an instance of the manager and have to be cleared through
 * forgetBundles.
 */
#include "assets/LoadManager.h"

#include <algorithm>

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadProgressUI.h"
#include "assets/package.h"
#include "engine/core/log.h"
#include "engine/scene/messages.h"
#include "services/ConstUtility.h"

DESCRIBE("LoadManager", LoadManager, void, Init);

static Names<Ref<BundleRecord>> AssetOperationLoad;                                   // bundles requested through LoadManager
// The keys are plain pointers that own nothing, so an entry has to go before its record is
// released. Otherwise a new record at the same address could inherit the old groups.
static std::map<const BundleRecord*, std::set<std::string>> groupAssetOperationLoad;  // the groups that hold each of them
static std::set<std::string> unLoadDependenciesGroup;                                 // groups whose last request was without dependencies

// --- start and end

bool LoadManager::IsLoadLoadManagerAsset() { return AssetBundleUpdate::IsInitialize && m_isLoadLoadManagerAsset; }

void LoadManager::IsLoadLoadManagerAsset(bool on) {
  // The flag below is set even if the texts aren't loaded here, so it doesn't tell that they have
  // been read.
  if (on && AssetBundleUpdate::IsInitialize && AssetBundleManager::HashAssetBundle("texts", true)) {
    const BundlesLoaded read{forever(), [] {
                               // Completion of the request doesn't mean that the record is
                               // finished, so WhenOpen waits for it if necessary. A record that
                               // failed has no m_AssetBundle and is skipped.
                               WhenOpen("texts", {forever(), [](const Ref<BundleRecord>& record) {
                                                    if (record->m_AssetBundle) readTexts(*record->m_AssetBundle);
                                                  }});
                             }};
    LoadAssetBundle("texts", {.onCompleted = read, .runInBackground = true});
  }
  m_isLoadLoadManagerAsset = on;
}

void LoadManager::onCreate() {
  if (!CheckInstance()) return;
  if (IsLoadLoadManagerAsset()) {
    LoadSceneUI = LoadProgressUI::Create("LoadScene");
    LoadResourcesUI = LoadProgressUI::Create("LoadResources");
  } else logError("LoadManager.IsLoadLoadManager Must Load First");
  // Sent even if the loading screens couldn't be created.
  messages.send(ConstUtility::MESSAGELOADERSTARTED);
}

void LoadManager::onDestroy() {
  // Reset closes bundles in tables that are shared by the whole program, so a duplicate that isn't
  // the instance must not run it.
  if (isInstance()) Reset();
  BaseISingleton::onDestroy();
}

void LoadManager::Reset() {
  IsLoadLoadManagerAsset(false);
  for (Ref<LoadProgressUI>* screen : {&LoadSceneUI, &LoadResourcesUI}) {
    if (*screen) destroy(Ref<SceneObject>(&(*screen)->object()));
    *screen = nullptr;
  }
  forgetBundles();
}

// UnloadAllAssetBundle skips bundles that are still loading. Clearing the tables afterwards drops
// those records too, the pointer keys before the records they point to.
void LoadManager::forgetBundles() {
  UnloadAllAssetBundle({.resourcesUnload = true});
  groupAssetOperationLoad.clear();
  AssetOperationLoad.clear();
}

void LoadManager::Destroy() {
  if (!IsValid()) return forgetBundles();
  // This reference keeps the manager alive until destroyNow has returned, even if instance is
  // cleared on the way.
  const Ref<LoadManager> self = instance;
  self->Reset();
  destroyNow(Ref<SceneObject>(&self->object()));
}

void LoadManager::onUpdate() {
  watchResources();
  watchLevels();
}

// --- loading bundles

Ref<AssetBundleUpdate> LoadManager::LoadAssetBundle(BundleNames names, BundleLoad how) {
  // The last request of a group decides. A request for group "a" without dependencies marks it,
  // and a later one with dependencies removes the mark. The release methods read the mark to leave
  // dependencies alone.
  if (!how.group.empty())
    how.loadDependencies ? void(unLoadDependenciesGroup.erase(how.group)) : void(unLoadDependenciesGroup.insert(how.group));
  if (!how.loadDependencies) names = AssetBundleUpdate::RemoveSameRequest(names);
  // request is what gets loaded, while the callbacks receive names, without the dependencies added
  // here.
  const BundleNames request =
      how.loadDependencies ? AssetBundleUpdate::CheckAssetDependencies(names) : AssetBundleUpdate::CheckAssetBestVariant(names);
  // Being in the table means requested, not open, so onCompleted can run here while a record is
  // still loading. An empty request also counts as complete. No updater exists on this path, hence
  // the null arguments.
  if (std::ranges::all_of(request, [](const std::string& name) { return AssetOperationLoad.contains(name); })) {
    how.onUpdate(nullptr, names);
    for (const std::string& name : request) TryAddBundleGroup(AssetOperationLoad[name], how.group);
    how.onCompleted(nullptr, names);
    return nullptr;
  }
  const Ref<AssetBundleUpdate> update = AssetBundleUpdate::CreateUpdate(true);
  update->autoDestroy = how.autoDestroy;
  update->runInBackground = how.runInBackground;
  const std::string key = AssetBundleUpdate::GetNewRequestGuid();
  // Wraps a caller's callback for an event of the updater. The key lets it ignore events of other
  // requests. The inner function copies what it needs, because it runs after this method has
  // returned.
  const auto told = [&](AssetBundleUpdate::Told& event, const BundlesLoaded& then) {
    if (!then) return;
    event.add(then.owner.get(), [key, names, then](AssetBundleUpdate& update, const BundleNames&, const std::string& of) {
      if (of == key) then(&update, names);
    });
  };
  if (!how.runInBackground) {
    update->useTestingStreamingAssetUI = how.useStreamingUI;
    if (how.createStreamingAssetUI) update->CreateStreamingAssetUI = how.createStreamingAssetUI;
    if (how.onNetRequestDownload) update->OnNetRequestDownloadwork[key] = how.onNetRequestDownload;
    told(update->OnNetDownloadCancel, how.onDownloadCancle);
  }
  told(update->OnDownloadUpdate, how.onUpdate);
  const AssetLoad each{how.group, how.loadDependencies, how.async};
  // Enters bundles in the table and in the group as they become ready, so the caller doesn't have
  // to do it in onCompleted.
  update->OnAutoLoad.add(forever(), [key, each](AssetBundleUpdate&, const BundleNames& ready, const std::string& of) {
    if (of != key) return;
    for (const std::string& name : ready) LoadAssetBundleAsync(name, each);
  });
  told(update->OnDownloadCompleted, how.onCompleted);
  told(update->OnLoadError, how.onFailed);
  AssetBundleUpdate::How load;
  load.loadDependencies = load.isCheckAsset = how.loadDependencies;
  load.async = how.async;
  // Has to come after the handlers are attached, or an event raised during this call would be
  // missed.
  update->LoadAssets(request, key, load);
  return update;
}

Ref<BundleRecord> LoadManager::LoadAssetBundleAsync(const std::string& name, bool loadDependencies, bool async) {
  // A known record is returned as it is: loadDependencies and async have no effect on a second
  // request.
  if (const auto known = AssetOperationLoad.find(name); known != AssetOperationLoad.end()) return known->second;
  // This can throw for an unknown bundle. It comes before the record is made, so that a failure
  // leaves no entry behind that would never finish.
  AssetBundleManager::LoadAssetBundle(name, {.loadDependencies = loadDependencies, .async = async});
  const auto record = make<BundleRecord>();
  record->assetBundleName = name;
  record->loadDependencies = loadDependencies;
  AssetBundleManager::InProgressOperations.push_back(record);
  return AssetOperationLoad[name] = record;
}

Ref<BundleRecord> LoadManager::LoadAssetBundleAsync(const std::string& name, const AssetLoad& how) {
  const Ref<BundleRecord> record = LoadAssetBundleAsync(name, how.loadDependencies, how.async);
  AssetBundleManager::I()->ImmediatelyUpdate(record);
  TryAddBundleGroup(record, how.group);
  return record;
}

// --- groups

bool LoadManager::TryAddBundleGroup(const Ref<BundleRecord>& record, const std::string& group) {
  // True only if the group is new for this record. The checks come first so that a null record or
  // an empty group creates no entry.
  return record && !group.empty() && groupAssetOperationLoad[record.get()].insert(group).second;
}

void LoadManager::addGroup(const Ref<BundleRecord>& record, const std::string& group, bool always) {
  // Repeated asset reads stop here, since the dependencies joined the group the first time. With
  // always they are walked again, for instance because some were requested only later.
  if (!TryAddBundleGroup(record, group) && !always) return;
  for (const std::string& need : AssetBundleManager::GetAssetDependencies(record->assetBundleName))
    if (const auto known = AssetOperationLoad.find(need); known != AssetOperationLoad.end()) TryAddBundleGroup(known->second, group);
}

bool LoadManager::IsInGroup(std::string_view name, const std::string& group) {
  // Uses the name as given, unlike record, which maps variants first.
  const auto record = AssetOperationLoad.find(name);
  const auto groups =
      record == AssetOperationLoad.end() ? groupAssetOperationLoad.end() : groupAssetOperationLoad.find(record->second.get());
  return groups != groupAssetOperationLoad.end() && groups->second.contains(group);
}

// --- assets

Ref<BundleRecord> LoadManager::record(std::string_view bundle) {
  const auto found = AssetOperationLoad.find(AssetBundleManager::RemapVariantName(std::string(bundle)));
  return found == AssetOperationLoad.end() ? nullptr : found->second;
}

Ref<Object> LoadManager::assetIn(const std::string& bundle, const std::string& asset, const Type* type, const std::string& group) {
  if (asset.empty()) return nullptr;
  const std::string name = AssetBundleManager::RemapVariantName(bundle);
  const Ref<BundleRecord> from = record(name);
  Ref<Object> found;
  if (from && !from->IsDone()) return nullptr;
  // A cached null counts as a miss, so the bundle is asked again. The cache can also answer for a
  // bundle that has no record, in which case no group is joined.
  const bool cached = AssetBundleManager::TryGetCacheAsset(name, asset, type, found) && found;
  if (!from) return found;
  if (!cached) found = from->GetAsset(asset, type);
  addGroup(from, group, false);
  AssetBundleManager::AddCacheAsset(name, asset, found);
  return found;
}

std::vector<Ref<Object>> LoadManager::all(const std::string& bundle, const Type* type, const std::string& group) {
  const Ref<BundleRecord> from = record(bundle);
  if (!from || !from->IsDone()) return {};
  addGroup(from, group, false);
  return from->GetAllAssets(type);
}

Ref<AssetBundleRequest> LoadManager::request(const std::string& bundle, const std::string& asset, const Type* type,
                                             const std::string& group) {
  const Ref<BundleRecord> from = record(bundle);
  if (!from || !from->IsDone()) return nullptr;
  // The request is already filled when it is returned. An empty asset name asks for everything in
  // the bundle.
  const auto request = make<AssetBundleRequest>();
  request->assetBundle = from->assetBundleName;
  request->assetName = asset;
  if (asset.empty()) request->allAssets = all(bundle, type, group);
  else request->asset = assetIn(bundle, asset, type, group);
  return request;
}

Ref<BundleRecord> LoadManager::WhenOpen(const std::string& bundle, Callback<const Ref<BundleRecord>&> then, const AssetLoad& how) {
  const std::string name = AssetBundleManager::RemapVariantName(bundle);
  Ref<BundleRecord> known = record(name);
  const bool fresh = !known;
  if (fresh) {
    try {
      known = LoadAssetBundleAsync(name, how.loadDependencies, how.async);
    } catch (const std::exception& problem) {  // there is no such bundle
      logError(problem.what());
      // This record carries only the error and isn't put in the table, so a later call tries
      // again. The callback still runs, which lets the asset getters report null or an empty list.
      known = make<BundleRecord>();
      known->assetBundleName = name;
      known->DownloadingError = problem.what();
      then(known);
      return known;
    }
  }
  how.loadDependencies ? addGroup(known, how.group, true) : void(TryAddBundleGroup(known, how.group));
  // A new record has its callback queued even if it could finish at once, because the update below
  // may complete it. Queuing after that update could miss the completion.
  if (!fresh && known->IsDone()) then(known);
  else known->onCompleted.push_back(std::move(then));
  if (fresh) AssetBundleManager::I()->ImmediatelyUpdate(known);
  return known;
}

// --- cache of recently used assets

void LoadManager::AddLoadRef(const BundleNames& bundles, const std::string& key) {
  for (const std::string& name : bundles) AssetBundleManager::cacheLoadRef.AddRefCount(name, key);
}
void LoadManager::UnloadLoadRef(const std::string& bundle, const std::string& key) {
  AssetBundleManager::cacheLoadRef.RemoveRefCount(bundle, key);
}
void LoadManager::UnloadLoadRef(const std::string& key) { AssetBundleManager::cacheLoadRef.RemoveRefCount(key); }
void LoadManager::UnloadCacheAsset() { AssetBundleManager::UnloadCacheAsset(); }

// --- releasing bundles

void LoadManager::UnloadAssetBundle(const std::string& name, const std::string& group, Release how) {
  if (const Ref<BundleRecord> held = record(name)) {
    const auto groups = groupAssetOperationLoad.find(held.get());
    if (groups != groupAssetOperationLoad.end()) {
      groups->second.erase(group);
      // With groups "a" and "b", releasing "a" leaves "b" and returns here, also skipping the
      // unused assets below. Releasing "b" then closes the bundle. A bundle without groups closes
      // at once, whatever group is passed.
      if (!groups->second.empty()) return;
      groupAssetOperationLoad.erase(groups);
    }
    AssetOperationLoad.erase(held->assetBundleName);
    AssetBundleManager::UnloadAssetBundle(held->assetBundleName, how.loadDependencies, how.unloadAllLoadedObjects);
  }
  if (how.resourcesUnload) AssetBundleManager::UnloadUnusedAssets();
}

// Bundles that are still loading stay in their group.
void LoadManager::UnloadAssetBundleGroup(const BundleNames& groups, Release how) {
  // Collected first, because UnloadAssetBundle erases from the table and would break a loop over
  // it.
  std::vector<Ref<BundleRecord>> held;
  for (const auto& [name, record] : AssetOperationLoad) {
    const auto holds = [&, name = name](const std::string& group) { return IsInGroup(name, group); };
    if (std::ranges::any_of(groups, holds) && record->IsDone()) held.push_back(record);
  }
  // The marks are removed only after the loop, so that the bundles of a group are treated alike.
  // If no finished bundle was found, the marks stay for a later release.
  std::set<std::string> noted;
  for (const auto& record : held)
    for (const std::string& group : groups) {
      const bool without = unLoadDependenciesGroup.contains(group);
      if (without) noted.insert(group);
      // Checked again, because the record may be in only some of the groups or already closed by
      // an earlier one.
      if (IsInGroup(record->assetBundleName, group))
        UnloadAssetBundle(record->assetBundleName, group, {how.unloadAllLoadedObjects, false, how.loadDependencies && !without});
    }
  for (const std::string& group : noted) unLoadDependenciesGroup.erase(group);
  if (how.resourcesUnload) AssetBundleManager::UnloadUnusedAssets();
}

void LoadManager::UnloadAllAssetBundle(Release how) {
  // The copy allows erasing from the table during the loop and keeps the records alive.
  const Names<Ref<BundleRecord>> all = AssetOperationLoad;
  for (const auto& [name, record] : all) {
    if (!record->IsDone()) continue;
    const auto found = groupAssetOperationLoad.find(record.get());
    // Also a copy, since releasing shrinks the stored set. A bundle without groups gets one empty
    // name, so that the loop below runs once for it. With "a" and "b", only the release of "b"
    // closes the bundle, so the mark of "b" decides about the dependencies. how.loadDependencies
    // isn't used.
    const std::set<std::string> groups =
        found == groupAssetOperationLoad.end() || found->second.empty() ? std::set<std::string>{""} : found->second;
    for (const std::string& group : groups)
      UnloadAssetBundle(name, group, {how.unloadAllLoadedObjects, false, !unLoadDependenciesGroup.contains(group)});
  }
  unLoadDependenciesGroup.clear();
  if (how.resourcesUnload) AssetBundleManager::UnloadUnusedAssets();
}

void LoadManager::UnloadAllEmptyGroupAssetBundle(Release how) {
  const Names<Ref<BundleRecord>> all = AssetOperationLoad;
  for (const auto& [name, record] : all)
    if (record->IsDone()) UnloadAssetBundle(name, "", {how.unloadAllLoadedObjects, false});
  if (how.resourcesUnload) AssetBundleManager::UnloadUnusedAssets();
}

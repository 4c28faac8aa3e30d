/*
 * Opens bundles, counts their references and runs their loading as a list of operations that are
 * stepped each frame. LoadAssetBundle either adds a reference to a known bundle or queues an
 * operation made by open(); when that has finished, take() files the bundle under
 * LoadedAssetBundles or the reason under DownloadingErrors. Nearly all state is static and shared,
 * and the instance drives the list from the frame loop. The manifest must be loaded through
 * Initialize before other bundles are requested.
 */
#include "assets/AssetBundleManager.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/scene/scenes.h"

DESCRIBE("AssetBundleManager", AssetBundleManager, void, Init);

void AssetBundleManager::Log(LogType type, const std::string& text) {
  // Warnings are treated like plain information: JustErrors silences both.
  if (type == LogType::Error) logError("[AssetBundleManager] " + text);
  else if (logMode == LogMode::All) logInfo("[AssetBundleManager] " + text);
}

// --- opening

Ref<AssetBundleLoadManifestOperation> AssetBundleManager::Initialize(const std::string& manifest) {
  CreateInstance(true);
  // The manifest must already be listed in assetInfos, or open() throws. It is exempt from the
  // check for a loaded manifest, and loadFromeFile is off so that the package isn't used.
  LoadAssetBundle(manifest, {.loadFromeFile = false, .isLoadingAssetBundleManifest = true});
  const auto operation = make<AssetBundleLoadManifestOperation>();
  operation->m_AssetBundleName = manifest;
  operation->m_AssetName = "AssetBundleManifest";
  operation->m_Type = Described<DataAsset>::type;
  InProgressOperations.push_back(operation);
  return operation;
}

void AssetBundleManager::LoadAssetBundle(const std::string& name, How how) {
  if (!how.isLoadingAssetBundleManifest && !AssetBundleManifestObject[0])
    return logError("Please initialize AssetBundleManifest by calling AssetBundleManager.Initialize()");
  const bool wasThere = LoadAssetBundleInternal(name, how);
  // Dependencies are referenced once, however often the bundle itself is requested: two loads of a
  // bundle give it two references and its dependencies one. A bundle first loaded without them
  // still gets them when a later call asks.
  if (!how.isLoadingAssetBundleManifest && how.loadDependencies && !(wasThere && Dependencies.contains(name))) LoadDependencies(name, how);
}

// Returns true if the bundle was already open or on its way, in which case only a reference is
// added.
bool AssetBundleManager::LoadAssetBundleInternal(const std::string& name, const How& how) {
  if (const auto loaded = LoadedAssetBundles.find(name); loaded != LoadedAssetBundles.end()) {
    ++loaded->second->m_ReferencedCount();
    return true;
  }
  if (DownloadingBundles.contains(name)) {
    // There is no LoadedAssetBundle to count on yet, so the reference is parked in ReferencedDict.
    LoadedAssetBundle::AddAssetBundleReferenced(name);
    return true;
  }
  // An old error would make GetLoadedAssetBundle return null even after this attempt succeeds.
  DownloadingErrors.erase(name);
  // open() throws for an unlisted bundle. As the name is inserted afterwards, such a bundle isn't
  // left marked as downloading.
  InProgressOperations.push_back(open(name, how));
  DownloadingBundles.insert(name);
  return false;
}

// Opens a bundle from its plain copy, the package or the download cache. Otherwise downloads it from the bundle store.
Ref<AssetBundleDownloadOperation> AssetBundleManager::open(const std::string& name, const How& how) {
  const auto known = assetInfos.find(name);
  if (known == assetInfos.end()) throw std::out_of_range("the bundle " + name + " isn't listed");
  AssetInfo& info = known->second;
  if (const auto copied = localAssetMd5Dict.find(name); copied != localAssetMd5Dict.end()) {
    const std::string& path = localAssetMd5Path[name];
    // The plain copy counts only while its checksum is the current one. Otherwise it is replaced
    // at the same path, from the app store's pack, the package or the bundle store.
    if (copied->second == info.md5) return make<AssetBundleDownloadFromFileOperation>(name, AssetPackInfo{path}, info.md5, how.async);
    const AssetPackInfo shipped = packageAssetHash.contains(name) ? GetPackAssetDownloadFilePath(name) : AssetPackInfo();
    if (!shipped.path.empty() && useGoogleAssetPackage.value_or(false))
      return make<AssetBundleGoogleAssetPackageDownloadOperation>(name, shipped, info.md5, path);
    return make<AssetBundleDownloadFromWebOperation>(
        name, Download::toFile(shipped.path.empty() ? GetAssetDownloadURL(name) : shipped.path, path, info.md5));
  }
  if (how.loadFromeFile) return make<AssetBundleDownloadFromFileOperation>(name, GetPackAssetDownloadFilePath(name), info.md5, how.async);
  // The file is looked up by version hash, so a bundle with a new version isn't served from its
  // old copy.
  const std::string copy = DownloadCache::file(name, info.NewHash128());
  if (isFile(copy)) return make<AssetBundleDownloadFromFileOperation>(name, AssetPackInfo{copy}, info.md5, how.async);
  const std::string url = how.isLoadingAssetBundleManifest ? GetAssetBundleBaseDownloadingURL(name) + name : GetAssetDownloadURL(name);
  return make<AssetBundleDownloadFromWebOperation>(name, Download::toCache(url, name, info.NewHash128(), info.md5));
}

void AssetBundleManager::LoadDependencies(const std::string& name, const How& how) {
  const std::vector<std::string> all = GetAssetDependencies(name);
  if (all.empty()) return;
  // This doesn't go on to the dependencies of each dependency; just the bundles in this list are
  // requested.
  for (const std::string& one : all) LoadAssetBundleInternal(one, how);
  Dependencies[name] = all;
}

// Null without an error means that the bundle, or one of its recorded dependencies, isn't open. A
// failed bundle gives null and fills in the error, if the caller passed a place for it.
Ref<LoadedAssetBundle> AssetBundleManager::GetLoadedAssetBundle(std::string_view name, bool loadDependencies, std::string* error) {
  if (const auto failed = DownloadingErrors.find(name); failed != DownloadingErrors.end()) {
    if (error) *error = failed->second;
    return nullptr;
  }
  const auto loaded = LoadedAssetBundles.find(name);
  if (loaded == LoadedAssetBundles.end()) return nullptr;
  const auto needs = Dependencies.find(name);
  if (loadDependencies && needs != Dependencies.end() && !std::ranges::all_of(needs->second, IsAssetBundleDownloaded)) return nullptr;
  return loaded->second;
}

Ref<AssetBundleLoadAssetOperationFull> AssetBundleManager::LoadAssetAsync(const std::string& bundle, const std::string& asset,
                                                                          const Type* type, How how) {
  const auto operation = make<AssetBundleLoadAssetOperationFull>();
  // The reference is counted under the remapped name, so a release has to use that name as well.
  operation->m_AssetBundleName = RemapVariantName(bundle);
  operation->m_AssetName = asset;
  operation->m_Type = type;
  operation->loadDependencies = how.loadDependencies;
  LoadAssetBundle(operation->m_AssetBundleName, how);
  InProgressOperations.push_back(operation);
  return operation;
}

// --- releasing

// The first release with loadDependencies releases the dependencies, too, even if the bundle itself is still held.
bool AssetBundleManager::UnloadAssetBundle(const std::string& name, bool loadDependencies, bool unloadAllLoadedObjects) {
  const bool gone = UnloadAssetBundleInternal(name, loadDependencies, unloadAllLoadedObjects);
  if (const auto needs = Dependencies.find(name); loadDependencies && needs != Dependencies.end()) {
    // Taken out of the table before the entry is erased, as the loop below still needs the names.
    const std::vector<std::string> all = std::move(needs->second);
    Dependencies.erase(needs);
    for (const std::string& one : all) UnloadAssetBundleInternal(one, true, unloadAllLoadedObjects);
  }
  return gone;
}

// Returns true when the last reference is gone.
bool AssetBundleManager::UnloadAssetBundleInternal(const std::string& name, bool loadDependencies, bool unloadAllLoadedObjects) {
  if (const Ref<LoadedAssetBundle> loaded = GetLoadedAssetBundle(name, loadDependencies)) {
    if (--loaded->m_ReferencedCount() != 0) return false;
    // Removed from the table before OnUnload, so that listeners no longer find it there. The local
    // Ref keeps the object alive until the end.
    LoadedAssetBundles.erase(name);
    loaded->OnUnload(unloadAllLoadedObjects);
    return true;
  }
  // The bundle can't be had yet, so a parked reference is given back. With 2 parked, the first
  // release leaves 1 and returns false, the second erases the entry and returns true. A download
  // under way isn't stopped.
  const auto pending = LoadedAssetBundle::ReferencedDict.find(name);
  if (pending == LoadedAssetBundle::ReferencedDict.end() || --pending->second >= 1) return false;
  LoadedAssetBundle::ReferencedDict.erase(pending);
  return true;
}

void AssetBundleManager::ResetAssetBundleManagerInfo() {
  // The table is emptied before the first bundle closes, so whatever OnUnload sets off can't
  // disturb this loop.
  for (const auto& [name, bundle] : std::exchange(LoadedAssetBundles, {})) {
    LoadedAssetBundle::ReferencedDict.erase(name);
    bundle->OnUnload(true);
  }
  // Without a manifest, LoadAssetBundle refuses ordinary bundles until Initialize has run again.
  // The list in assetInfos and the download address are kept.
  for (auto& manifest : AssetBundleManifestObject) manifest = nullptr;
  ActiveVariants.clear();
  assetPackURL = streamingAssetBundlePath = "";
  useGoogleAssetPackage.reset();
  DownloadingErrors.clear();
  DownloadingBundles.clear();
  InProgressOperations.clear();
  Dependencies.clear();
  assetVariantsDict.clear();
  remapVariantNameDict.clear();
  cacheLoadRef.holders.clear();
  assetDependenciesDict.clear();
  localAssetMd5Dict.clear();
  localAssetMd5Path.clear();
  packageAssetHash.clear();
  assetPackDownloadDict.clear();
  assetHash128Dict.clear();
  assetCachingDict.clear();
}

// --- each frame

void AssetBundleManager::onEnable() {
  loop.onBegin.addOnce(this, &AssetBundleManager::AsyncLastPreUpdate);
  scenes.onUnloaded.addOnce(this, &AssetBundleManager::ForgetCachedAssets);
}
void AssetBundleManager::onDisable() {
  loop.onBegin.remove(this, &AssetBundleManager::AsyncLastPreUpdate);
  scenes.onUnloaded.remove(this, &AssetBundleManager::ForgetCachedAssets);
}
void AssetBundleManager::onDestroy() {
  // The state is static, so destroying a second copy of this component must not wipe what the real
  // instance uses.
  if (isInstance()) ResetAssetBundleManagerInfo();
  BaseISingleton::onDestroy();
}

// Runs at most fifty steps a frame, so that thousands of bundles don't make the game stutter.
void AssetBundleManager::AsyncLastPreUpdate() {
  while (next < InProgressOperations.size()) {
    // Since steps starts at 1, the first frame runs 49 operations and later ones 50. With 120
    // unfinished operations a pass takes three frames: 49, 50 and 21. The waited flag lets the
    // next frame get past the same multiple of 50, and next keeps the place in the list.
    if (steps % 50 == 0 && !waited) {
      waited = true;
      return;
    }
    waited = false;
    ++steps;
    const Ref<AssetBundleLoadOperation> operation = InProgressOperations[next];
    const bool more = step(operation);
    const size_t at =
        size_t(std::ranges::find(InProgressOperations, operation) - InProgressOperations.begin());  // the step may have changed the list
    // An unfinished operation is passed by. If the step has removed the operation from the list,
    // next stays, but within the list's new size. A finished one is erased by take(), which brings
    // its follower to this index.
    if (more || at == InProgressOperations.size()) next = std::min(more ? at + 1 : next, InProgressOperations.size());
    else take(operation);
  }
  next = 0;
  steps = 1;
  waited = false;
  // Reached only at the end of a full pass, not in frames that stop halfway.
  expire();
}

// Returns true if the operation needs more steps. An error in one bundle doesn't stop the others.
bool AssetBundleManager::step(const Ref<AssetBundleLoadOperation>& operation) {
  try {
    return operation->Update();
  } catch (const std::exception& problem) {
    const auto download = cast<AssetBundleDownloadOperation>(operation);
    // A failed download is marked as done with its error, so that take() can record it. Other
    // operations are only logged. Both leave the list.
    if (download) {
      download->error = problem.what();
      download->done = true;
    } else logError(problem.what());
    return false;
  }
}

void AssetBundleManager::take(const Ref<AssetBundleLoadOperation>& operation) {
  const auto place = std::ranges::find(InProgressOperations, operation);
  // Erasing an earlier entry shifts the rest down by one. With next at 1 and entry 0 erased, the
  // current operation is now at 0.
  if (size_t(place - InProgressOperations.begin()) < next) --next;
  // The caller must pass a Ref of its own and not the list's element, which this line destroys or
  // overwrites.
  InProgressOperations.erase(place);
  const auto download = cast<AssetBundleDownloadOperation>(operation);
  if (!download) return;
  const std::string& name = download->assetBundleName;
  // The name stays in DownloadingBundles, so requests made meanwhile are still parked as
  // references.
  if (download->thrownAway) return InProgressOperations.push_back(open(name, {.loadFromeFile = false}));  // damaged: download it again
  if (download->error.empty()) {
    LoadedAssetBundles[name] = download->assetBundle;
    SetAssetCaching(name);
  } else {
    DownloadingErrors[name] = format("Failed downloading bundle {0} from {1}: {2}", name, download->GetSourceURL(), download->error);
  }
  DownloadingBundles.erase(name);
}

void AssetBundleManager::ImmediatelyUpdate(const Ref<AssetBundleLoadOperation>& operation) {
  // Gives the operation a single step out of turn, and doesn't wait for it to finish. The step may
  // have emptied the list, and take() needs the operation to be in it.
  if (!step(operation) && std::ranges::find(InProgressOperations, operation) != InProgressOperations.end()) take(operation);
}

// --- variants: of "icon.en" and "icon.ja", the first one in ActiveVariants is opened

void AssetBundleManager::SetAssetVariants(const std::string& fullName) {
  const std::vector<std::string> parts = splitAll(fullName, ".");
  if (parts.size() < 2) return;
  assetVariantsDict[parts[0]][parts[1]] = fullName;
  // The order of first registration sets the preference, unless ActiveVariants was filled before.
  // After "icon.en" and "icon.ja", both "icon" and "icon.ja" are remapped to "icon.en".
  if (std::ranges::find(ActiveVariants, parts[1]) == ActiveVariants.end()) ActiveVariants.push_back(parts[1]);
}

std::string AssetBundleManager::RemapVariantName(const std::string& name) {
  // Answers are remembered, even when the name stays as it is. Later changes to the variants don't
  // affect a name already looked up until ResetAssetBundleManagerInfo clears the table.
  if (const auto known = remapVariantNameDict.find(name); known != remapVariantNameDict.end()) return known->second;
  const size_t dot = name.find('.');
  // A name that begins with a dot has no base part and is looked up whole.
  const auto variants = assetVariantsDict.find(dot == 0 ? name : name.substr(0, dot));
  std::string result = name;
  if (variants != assetVariantsDict.end())
    for (const std::string& active : ActiveVariants)
      if (const auto found = variants->second.find(active); found != variants->second.end()) {
        result = found->second;
        break;
      }
  return remapVariantNameDict[name] = result;
}

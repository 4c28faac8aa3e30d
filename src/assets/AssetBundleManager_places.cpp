// Where each bundle is loaded from, and the cache of recently used assets.
#include <algorithm>

#include "assets/AssetBundleManager.h"
#include "engine/core/log.h"
#include "engine/io/files.h"

// Works out where a bundle is read from: a download address, the store's asset pack, the package
// folder or a downloaded file. Hashes, caching flags, dependencies and pack places are looked up
// by bundle name and kept in tables, so later calls repeat the first answer. The second half keeps
// recently used objects in two structures that must change together: cacheAsset finds them by
// bundle, asset and type, and cacheAssetMapDict finds an object's entry and its last use.
// AddCacheAsset fills both, a hit in TryGetCacheAsset renews the time, and expire and the unload
// methods remove from both.
Question<AssetPackInfo(const std::string&)> storePack;

std::string AssetBundleManager::GetAssetBundleBaseDownloadingURL(const std::string& name) {
  // The first answer that isn't empty wins, so the order of the overrides matters. An override
  // returns "" to leave the name to the next one.
  for (const auto& answer : overrideBaseDownloadingURL)
    if (const std::string url = answer(name); !url.empty()) return url;
  return BaseDownloadingURL;
}

std::string AssetBundleManager::GetStreamingAssetsPath() {
  const char* set = getenv("WALLMARCH_PACKAGE");
  return set ? set : "build/content/package";
}
std::string AssetBundleManager::GetPersistentDataPath() { return dataFile(); }

// Returns "" until the manifests are loaded. Later results are remembered.
std::string AssetBundleManager::GetAssetHash128(const std::string& name) {
  if (const auto known = assetHash128Dict.find(name); known != assetHash128Dict.end()) return known->second;
  // Returns without storing, or a call made too early would fix "" as the hash for good.
  if (!AssetBundleManifestObject[0]) return "";
  const auto info = assetInfos.find(name);
  // An unknown name is stored as "" too, so adding it to assetInfos later doesn't change the
  // answer while this entry exists.
  return assetHash128Dict[name] = info == assetInfos.end() ? "" : info->second.NewHash128();
}

bool AssetBundleManager::GetAssetCaching(const std::string& name) {
  // emplace looks up and inserts in one step: `fresh` is true only for a name not asked about
  // before, and only then is the download cache searched.
  const auto [known, fresh] = assetCachingDict.emplace(name, false);
  if (fresh) known->second = DownloadCache::has(name, GetAssetHash128(name));
  return known->second;
}

const std::vector<std::string>& AssetBundleManager::GetAssetDependencies(const std::string& name) {
  // The method returns a reference, so the empty result must outlive the call.
  static const std::vector<std::string> none;
  if (const auto known = assetDependenciesDict.find(name); known != assetDependenciesDict.end()) return known->second;
  for (const auto& manifest : AssetBundleManifestObject) {
    if (!manifest) continue;
    const auto entry = manifest->bundles.find(name);
    // The first manifest that lists the bundle decides; lists from several manifests aren't
    // merged.
    if (entry == manifest->bundles.end()) continue;
    std::vector<std::string> all = entry->second.dependencies;
    for (std::string& one : all) one = RemapVariantName(one);
    return assetDependenciesDict[name] = std::move(all);
  }
  // Not remembered, so a manifest loaded later can still supply the dependencies.
  return none;
}

// Fills `place` in both cases. The result only tells whether the place is new: true means that it
// isn't in assetPackDownloadDict yet and the caller may record it. It doesn't say that the file
// exists.
bool AssetBundleManager::GetAssetPackLoacation(const std::string& name, AssetPackInfo& place) {
  if (const auto known = assetPackDownloadDict.find(name); known != assetPackDownloadDict.end()) {
    place = known->second;
    return false;
  }
  // While useGoogleAssetPackage is unset it counts as true, so the store is asked first. An empty
  // path from it leads to the package folder below.
  place = useGoogleAssetPackage.value_or(true) ? storePack("assetpack/AssetBundles/" + name) : AssetPackInfo();
  if (!place.path.empty()) return true;
  if (streamingAssetBundlePath.empty()) streamingAssetBundlePath = GetStreamingAssetsPath() + "/AssetBundles";
  place = {streamingAssetBundlePath + "/" + name};
  return true;
}

AssetPackInfo AssetBundleManager::GetPackAssetDownloadFilePath(const std::string& name) {
  if (const auto known = assetPackDownloadDict.find(name); known != assetPackDownloadDict.end()) return known->second;
  AssetPackInfo place;
  // The lookup above found nothing, so GetAssetPackLoacation returns true here. What decides is
  // whether packageAssetHash lists the bundle.
  if (packageAssetHash.contains(name) && GetAssetPackLoacation(name, place)) {
    SetAssetPackDownloadURL(name, place);
    return place;
  }
  return {GetAssetDownloadFilePath(name)};
}

// --- cache of recently used assets, so that a list of cells with the same icon reads it once

namespace {
struct CacheAssetType {
  const Type* type;
  std::vector<Ref<Object>> objects;
  // The test isn't symmetric: the type asked for is checked against the group's type. A null type
  // matches only a group whose own type is null.
  bool IsType(const Type* other) const { return other ? other->is(type) : !type; }
};
struct CacheMap {
  Ref<Object> object;
  const Type* type;
  std::string assetBundle, name;
  double time;
};
Names<Names<std::vector<CacheAssetType>>> cacheAsset;  // bundle -> asset -> its objects by type
// Keyed by the object's address, so an object can be listed under one bundle and asset only.
std::map<const Object*, CacheMap> cacheAssetMapDict;

// Drops the groups that the predicate accepts, then the asset and the bundle if that leaves them
// empty. The caller passes a copy of the entry, because the original is erased first.
template <class Forget> void forget(const CacheMap& entry, Forget forget) {
  const auto bundle = cacheAsset.find(entry.assetBundle);
  if (bundle == cacheAsset.end()) return;
  const auto asset = bundle->second.find(entry.name);
  if (asset != bundle->second.end()) std::erase_if(asset->second, forget);
  if (asset != bundle->second.end() && asset->second.empty()) bundle->second.erase(asset);
  if (bundle->second.empty()) cacheAsset.erase(bundle);
}
}  // namespace

void AssetBundleManager::AddCacheAsset(const std::string& bundle, const std::string& asset, const Ref<Object>& object) {
  // An object that is already listed keeps its first bundle, name and time.
  if (!object || cacheAssetMapDict.contains(object.get())) return;
  const Type* type = Type::of(*object);
  std::vector<CacheAssetType>& groups = cacheAsset[bundle][asset];
  auto group = std::ranges::find_if(groups, [&](const CacheAssetType& group) { return group.IsType(type); });
  // The insertion may move the vector's contents, so `group` takes the iterator that insert
  // returns.
  if (group == groups.end()) group = groups.insert(group, CacheAssetType{type, {}});
  group->objects.push_back(object);
  cacheAssetMapDict[object.get()] = {object, type, bundle, asset, loop.realTime};
}

bool AssetBundleManager::TryGetCacheAsset(std::string_view bundle, std::string_view asset, const Type* type, Ref<Object>& value) {
  const auto assets = cacheAsset.find(bundle);
  if (assets == cacheAsset.end()) return false;
  const auto groups = assets->second.find(asset);
  if (groups == assets->second.end()) return false;
  for (const CacheAssetType& group : groups->second) {
    if (!group.IsType(type) || group.objects.empty()) continue;
    const Ref<Object>& first = group.objects[0];
    if (const auto entry = cacheAssetMapDict.find(first.get()); entry != cacheAssetMapDict.end()) entry->second.time = loop.realTime;
    // The result is true even if the object fails this type check and `value` becomes null. True
    // means that a group matched, not that there is an object.
    value = first && (!type || type->from(first.get())) ? first : nullptr;
    return true;
  }
  return false;
}

void AssetBundleManager::expire() {
  for (auto entry = cacheAssetMapDict.begin(); entry != cacheAssetMapDict.end();) {
    // An asset last used at 10.0 stays at 10.3, as 0.3 is below the limit, and goes at 10.4.
    if (loop.realTime - entry->second.time < 0.33333 && entry->second.object) {
      ++entry;
      continue;
    }
    const CacheMap old = entry->second;
    entry = cacheAssetMapDict.erase(entry);
    forget(old, [&](const CacheAssetType& group) { return group.IsType(old.type); });
  }
}

void AssetBundleManager::UnloadCacheAsset(const std::string& bundle, bool bundleUnloadAll) {
  // Without bundleUnloadAll, a bundle that cacheLoadRef still counts keeps its cached assets.
  if (!bundleUnloadAll && cacheLoadRef.IsRefCount(bundle)) return;
  std::erase_if(cacheAssetMapDict, [&](const auto& entry) { return entry.second.assetBundle == bundle; });
  cacheAsset.erase(bundle);
}

// Removes this one object; its group, asset and bundle entries go only when nothing else is left
// in them.
void AssetBundleManager::UnloadCacheAsset(const Ref<Object>& asset) {
  const auto entry = cacheAssetMapDict.find(asset.get());
  if (entry == cacheAssetMapDict.end()) return;
  const CacheMap old = entry->second;
  cacheAssetMapDict.erase(entry);
  forget(old, [&](CacheAssetType& group) {
    std::erase(group.objects, asset);
    return group.objects.empty();
  });
}

void AssetBundleManager::UnloadCacheAsset() {
  // The names are copied first, because UnloadCacheAsset erases from cacheAsset, which would break
  // a loop over it and the name passed by reference.
  std::vector<std::string> names;
  for (const auto& [bundle, assets] : cacheAsset) names.push_back(bundle);
  for (const std::string& name : names) UnloadCacheAsset(name, false);
}

// Unlike the unload methods, this doesn't look at cacheLoadRef.
void AssetBundleManager::ForgetCachedAssets() {
  cacheAsset.clear();
  cacheAssetMapDict.clear();
}

// Returns true when nothing holds the value any more, which includes a value that was never held.
bool AssetBundleManager::RefCountController::RemoveRefCount(const std::string& value, const std::string& key) {
  const auto found = holders.find(value);
  if (found == holders.end()) return true;
  found->second.erase(key);
  if (!found->second.empty()) return false;
  holders.erase(found);
  return true;
}

void AssetBundleManager::RefCountController::RemoveRefCount(const std::string& key) {
  for (auto holder = holders.begin(); holder != holders.end();) {
    // erase returns 1 only if this key was a holder, so a value is dropped just when its last key
    // goes.
    const bool wasLast = holder->second.erase(key) && holder->second.empty();
    holder = wasLast ? holders.erase(holder) : std::next(holder);
  }
}

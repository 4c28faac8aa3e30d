// Checks which bundles are current, finds their dependencies, and deletes old versions from the cache.
#include <algorithm>
#include <filesystem>

#include "assets/AssetBundleUpdate.h"
#include "engine/core/log.h"
#include "engine/io/files.h"

namespace fs = std::filesystem;
using Cancelled = std::shared_ptr<std::atomic<bool>>;
// Runs the housekeeping check of the bundle cache and answers which bundles a request needs,
// misses and has to download. StartCheck hands the current cancel flag to AsyncInitCheckAsset,
// which visits the names over several frames and then lets a worker thread clear old cache folders
// through tidy. The worker gets snapshots of the bundle tables, because the game thread may go on
// changing them. The name functions below build on one another: variants are remapped, duplicates
// dropped, dependencies added and cached bundles left out.
static Cancelled asyncInitCheckAssetCTS = std::make_shared<std::atomic<bool>>(false);

// Whoever holds the old flag sees it turn true, including the hashing in HandleLocalAssetMd5.
void AssetBundleUpdate::CancelAsyncInitCheckAsset() {
  *asyncInitCheckAssetCTS = true;
  // Later work needs a fresh flag; with the old one it would be cancelled from the start.
  asyncInitCheckAssetCTS = std::make_shared<std::atomic<bool>>(false);
}

// --- bundles kept as plain files, such as films for video players that can't read bundles

Routine AssetBundleUpdate::HandleLocalAssetMd5(int run, BundleNames names) {
  using Sums = std::vector<std::pair<std::string, std::string>>;
  // Pairs of name and path here; the worker returns pairs of name and checksum in the same type.
  Sums files;
  for (const std::string& name : names)
    if (name.starts_with("videoclips/") || name.starts_with("uc_assets/"))
      files.emplace_back(name, AssetBundleManager::GetPersistentDataPath() + "/un_compresse_assets/" + name);
  if (files.empty()) co_return;
  // The flag is captured by value, so the worker keeps watching its own flag after the static one
  // is replaced. After a cancel, the remaining files are simply absent from the result.
  Beside<Sums> sums = beside([files, cancelled = asyncInitCheckAssetCTS] {
    Sums all;
    for (const auto& [name, path] : files)
      if (!*cancelled) all.emplace_back(name, Utility::GetMD5(path));
    return all;
  });
  while (!isReady(sums) && !over(run)) co_await frame();
  if (over(run)) co_return;
  for (const auto& [name, path] : files) AssetBundleManager::localAssetMd5Path[name] = path;
  for (const auto& [name, sum] : sums.get()) {
    AssetBundleManager::localAssetMd5Dict[name] = sum;
    const auto info = AssetBundleManager::assetInfos.find(name);
    // The test for an empty sum keeps an unreadable file from matching a bundle whose listed md5
    // is empty as well.
    if (info != AssetBundleManager::assetInfos.end() && !sum.empty() && info->second.md5 == sum) AssetBundleManager::SetAssetCaching(name);
  }
}

// --- the cache

// Deletes outdated versions, and folders that are empty afterwards. Returns true if this folder is gone. It runs in another thread, so it
// uses copies only.
static bool tidy(const fs::path& folder, const std::string& key, const Names<std::string>& current, const Cancelled& cancelled) {
  // `empty` stays true only if every entry was a folder that is now gone; `files` tells that
  // something other than a folder lies directly in here.
  bool empty = true, files = false;
  std::error_code error;
  for (const fs::directory_entry& entry : fs::directory_iterator(folder, error)) {
    if (*cancelled) return false;
    const std::string name = entry.path().filename();
    // A symbolic link counts as a file and is not entered, so the deletion doesn't wander out of
    // the cache.
    if (entry.is_symlink() || !entry.is_directory()) files = true;
    else if (tidy(entry.path(), key.empty() ? name : key + "/" + name, current, cancelled)) continue;
    empty = false;
  }
  // The root has an empty key and is kept. After a cancel or a listing error nothing more is
  // deleted on the way up.
  if (error || key.empty() || *cancelled) return false;
  // The last part of the key is the version, the rest the bundle name: "ui/shop/ab12" is version
  // "ab12" of "ui/shop", and it stays only if `current` maps "ui/shop" to "ab12".
  const size_t slash = key.rfind('/');
  const auto version = slash == std::string::npos ? current.end() : current.find(key.substr(0, slash));
  if (files && (version == current.end() || version->second != key.substr(slash + 1))) {
    logInfo("Delete Directory:::" + folder.string());
    fs::remove_all(folder, error);
    if (error) logError(error.message());
    return !error;
  }
  // The slash on both sides makes whole path parts match, so "ui/shop" is not taken for a parent
  // of "ui/shopping/x".
  const auto liesHere = [&](const auto& bundle) { return (bundle.first + "/").starts_with(key + "/"); };
  return empty && std::ranges::none_of(current, liesHere) && fs::remove(folder, error);  // current bundles keep their folder
}

// Both parameters are copies, since the routine outlives the call that started it.
static Routine AsyncInitCheckAsset(BundleNames names, Cancelled cancelled) {
  while (!AssetBundleUpdate::doCachingMakeUsed) {
    co_await frame();
    if (*cancelled) co_return;
  }
  int count = 0;
  for (const std::string& name : names) {
    // Names in checkAssetDict are skipped, so a check that follows a cancelled one goes on with
    // those not reached yet.
    if (!AssetBundleUpdate::checkAssetDict.insert(name).second) continue;
    AssetBundleManager::GetAssetDependencies(name);
    AssetBundleManager::GetAssetCaching(name);
    // Spreads a long list over frames, with a pause after every hundredth new name.
    if (++count % 100 == 0) co_await frame();
    if (*cancelled) co_return;
  }
  Names<std::string> current, begun;
  for (auto& [name, info] : AssetBundleManager::assetInfos) {
    current[name] = info.NewHash128();
    // The partial downloads that may still be resumed, which the worker must leave alone.
    begun[DownloadCache::part(name, info.NewHash128())];
  }
  // Plain files are downloaded under their path and md5 rather than name and hash, so their
  // partial download is looked up the same way.
  for (const auto& [name, path] : AssetBundleManager::localAssetMd5Path)
    begun[DownloadCache::part(path, AssetBundleManager::assetInfos[name].md5)];
  const std::string root = DownloadCache::root();
  Beside<int64_t> tidying = beside([=]() -> int64_t {
    if (root.empty() || !fs::is_directory(root)) return 0;
    tidy(root, "", current, cancelled);
    std::error_code error;
    for (const fs::directory_entry& entry : fs::directory_iterator(root + ".part", error))  // abandoned downloads
      if (!*cancelled && !begun.contains(entry.path().string())) fs::remove_all(entry.path(), error);
    return DownloadCache::used();
  });
  while (!isReady(tidying)) co_await frame();
  // Checked only after the worker has ended, which a cancel brings about early because tidy looks
  // at the flag for each entry.
  if (*cancelled) co_return;
  const int64_t mega = 1 << 20, used = tidying.get(), left = freeSpace(dataFile());
  logInfo(format("缓存空间:::{0}M  剩余:::{1}M  使用:::{2}M", (used + left) / mega, left / mega, used / mega));
  // Reached only while this check's flag is still the current one, because a newer check would
  // have set it.
  AssetBundleUpdate::CancelAsyncInitCheckAsset();
}

void AssetBundleUpdate::StartCheck(const BundleNames& names) {
  // Must come before the flag is read in the next line, or the new check would get the flag that
  // is about to be set.
  CancelAsyncInitCheckAsset();
  AssetBundleManager::I()->run(AsyncInitCheckAsset(names, asyncInitCheckAssetCTS));
}

// --- names

BundleNames AssetBundleUpdate::CheckAssetBundleVersion(const BundleNames& names) {
  BundleNames missing;
  for (const std::string& name : RemoveSameRequest(names)) {
    if (AssetBundleManager::GetAssetCaching(name)) continue;
    // Only names in the bundle list can be downloaded; others are logged and left out.
    if (AssetBundleManager::HashAssetBundle(name, false)) missing.push_back(name);
    else logError("加载未知资源:::" + name);
  }
  return missing;
}

// Puts dependencies ahead of the bundle that needs them, each name once. If A needs C, and B needs
// C and A, then a request for A and B gives C, A, B.
BundleNames AssetBundleUpdate::CheckAssetDependencies(const BundleNames& names) {
  BundleNames all;
  std::set<std::string> taken;
  for (const std::string& name : CheckAssetBestVariant(names)) {
    if (name.empty() || taken.contains(name) || !AssetBundleManager::HashAssetBundle(name, false)) continue;
    for (const std::string& need : AssetBundleManager::GetAssetDependencies(name))
      if (taken.insert(need).second) all.push_back(need);
    if (taken.insert(name).second) all.push_back(name);
  }
  return all;
}

BundleNames AssetBundleUpdate::CheckAssetBestVariant(BundleNames names) {
  for (std::string& name : names) name = AssetBundleManager::RemapVariantName(name);
  return names;
}

BundleNames AssetBundleUpdate::RemoveSameRequest(const BundleNames& names) {
  BundleNames once;
  // The views point into `names`, which outlives the set. The first occurrence decides the order.
  std::set<std::string_view> taken;
  for (const std::string& name : names)
    if (taken.insert(name).second) once.push_back(name);
  return once;
}

void AssetBundleUpdate::GetSizeForDown(const BundleNames& names, bool checkCaching, bool loadDependencies, int& netSize,
                                       int& streamingSize) {
  netSize = streamingSize = 0;
  // Duplicates are dropped after the remapping, since two names may lead to the same variant.
  BundleNames all = loadDependencies ? CheckAssetDependencies(names) : RemoveSameRequest(CheckAssetBestVariant(names));
  if (checkCaching) all = CheckAssetBundleVersion(all);
  for (const std::string& name : all) {
    const auto info = AssetBundleManager::assetInfos.find(name);
    if (info == AssetBundleManager::assetInfos.end()) continue;
    const auto shipped = streamingAssets.find(name);
    // A shipped copy counts only if it has the current hash. Without checkCaching, a bundle that
    // is already cached goes to netSize.
    const bool here = useStreamingAssets && shipped != streamingAssets.end() && shipped->second.NewHash128() == info->second.NewHash128() &&
                      (checkCaching || !AssetBundleManager::GetAssetCaching(name));
    (here ? streamingSize : netSize) += info->second.size;
  }
}

// The first list with this key wins; an unknown key gives an empty result.
BundleNames AssetBundleUpdate::GetBundleList(std::string_view key) {
  for (const auto& list : BundleRequestList)
    if (list->BundleListInfos.key == key) return CheckAssetBestVariant(list->BundleListInfos.bundles);
  return {};
}

/*
 * Opens bundles and serves the requests that wait for them, all by polling: Update returns true as
 * long as it has to be called again. A download operation waits for downloadIsDone, then
 * FinishDownload calls take, which sets either the bundle or the error. Requests ask
 * AssetBundleManager for their bundle at each Update until it is there or DownloadingError is
 * filled. Failures end up in these error texts instead of leaving as exceptions.
 */
#include <fstream>

#include "assets/AssetBundleManager.h"
#include "engine/core/log.h"
#include "engine/io/files.h"

// --- loading a bundle

bool AssetBundleDownloadOperation::Update() {
  if (done || !downloadIsDone()) return !done;
  FinishDownload();
  // Set last, so that IsDone doesn't report the end before the bundle or error is there.
  done = true;
  return false;
}

void AssetBundleDownloadOperation::take(const std::string& path, const std::string& md5, uint64_t offset, uint64_t size) {
  try {
    assetBundle = make<LoadedAssetBundle>(assetBundleName, make<Bundle>(path, md5, offset, size));
  } catch (const std::exception& problem) {
    logError(problem.what());
    spoiled(path);
  }
}

// Deletes a damaged copy from the cache, as it would fail every time.
void AssetBundleDownloadOperation::spoiled(const std::string& path) {
  error = assetBundleName + " is not a valid asset bundle.";
  // Files outside the cache stay. The slash keeps a neighbouring folder whose name merely begins
  // like the root from matching.
  if (!path.starts_with(DownloadCache::root() + "/")) return;
  // Has to be found out before the removal, as isFile would be false afterwards. Web downloads and
  // copies from a pack leave it false.
  thrownAway = dynamic_cast<AssetBundleDownloadFromFileOperation*>(this) && isFile(path);
  // Removes the folder around the file: for root/a/b/data that is root/a/b.
  removeFile(path.substr(0, path.rfind('/')));
  AssetBundleManager::SetAssetCaching(assetBundleName, false);
}

AssetBundleDownloadFromWebOperation::AssetBundleDownloadFromWebOperation(const std::string& name, Ref<Download> request)
    : www(std::move(request)) {
  assetBundleName = name;
}

void AssetBundleDownloadFromWebOperation::FinishDownload() {
  if (www->error.empty()) take(www->path);  // it was checked when it arrived
  else error = www->error;
}

AssetBundleDownloadFromFileOperation::AssetBundleDownloadFromFileOperation(const std::string& name, const AssetPackInfo& place,
                                                                           const std::string& md5, bool async)
    : path(place.path), md5(md5), offset(place.offset), size(place.size) {
  assetBundleName = name;
  constexpr int64_t large = 1 << 16;
  // Hashes in the background from 65537 bytes on. The size compared is that of the whole file, so
  // a small bundle inside a large pack counts as well. In other cases checking stays invalid and
  // downloadIsDone is true at once. The place is captured by value because the work may outlast
  // the constructor's arguments.
  if (async && !md5.empty() && fileSize(path) > large) checking = beside([place] { md5OfFile(place.path, place.offset, place.size); });
}

void AssetBundleDownloadFromFileOperation::FinishDownload() { take(path, md5, offset, size); }  // a large file's checksum is known by now

AssetBundleGoogleAssetPackageDownloadOperation::AssetBundleGoogleAssetPackageDownloadOperation(const std::string& name,
                                                                                               const AssetPackInfo& from,
                                                                                               const std::string& md5,
                                                                                               const std::string& fileName)
    : url(from.path), fileName(fileName), md5(md5) {
  assetBundleName = name;
  copying = beside([from, fileName] {  // only this bundle, as the pack may be far larger
    std::ifstream pack(from.path, std::ios::binary);
    std::string bytes(from.size, '\0');
    // A pack that ends early fails here too, so no shortened copy is written.
    if (!pack.seekg(std::streamoff(from.offset)).read(bytes.data(), std::streamsize(from.size)))
      throw std::runtime_error(from.path + " can't be read");
    writeFile(fileName, bytes);
    md5OfFile(fileName);  // so that the checksum is known when the file is opened
  });
}

void AssetBundleGoogleAssetPackageDownloadOperation::FinishDownload() {
  // An exception from the copying thread comes out of get(). take still runs after it and sets the
  // error if the copy can't be opened.
  guarded("bundle", [&] { copying.get(); });
  take(fileName, md5);
}

// --- assets from a bundle that is still loading

bool AssetBundleLoadAssetOperationFull::Update() {
  if (asked) return false;
  const Ref<LoadedAssetBundle> bundle = AssetBundleManager::GetLoadedAssetBundle(m_AssetBundleName, loadDependencies, &DownloadingError);
  if (!bundle) return DownloadingError.empty();
  // Separate from asset, which may be null if the bundle lacks the name; the request has ended all
  // the same.
  asked = true;
  asset = bundle->GetAsset(m_AssetName, m_Type);
  return false;
}

bool AssetBundleLoadAssetOperationFull::IsDone() {
  if (!asked && !DownloadingError.empty()) logError(DownloadingError);
  return asked || !DownloadingError.empty();
}

bool AssetBundleLoadManifestOperation::Update() {
  const bool more = AssetBundleLoadAssetOperationFull::Update();
  if (const auto document = cast<DataAsset>(asset)) {
    const auto manifest = make<AssetBundleManifest>();
    for (const auto& [name, about] : document->json["bundles"].members()) {
      if (!isPlainName(name)) continue;
      manifest->bundles[name].hash = about["hash"].text();
      for (const Json& need : about["dependencies"].items()) manifest->bundles[name].dependencies.push_back(need.text());
    }
    // The comparison serves as the index: 1 for names ending with _uc, otherwise 0. The manifest
    // is put there only when it is filled.
    AssetBundleManager::AssetBundleManifestObject[m_AssetBundleName.ends_with("_uc")] = manifest;
  } else if (asked) {
    DownloadingError = m_AssetBundleName + " has no manifest";
  }
  return more;
}

// --- for LoadManager

bool AssetBundleLoadAssetOperationLoadManager::Update() {
  if (m_AssetBundle) return false;
  m_AssetBundle = AssetBundleManager::GetLoadedAssetBundle(assetBundleName, loadDependencies, &DownloadingError);
  if (!m_AssetBundle && DownloadingError.empty()) {
    progress = GetProgress(assetBundleName);
    return true;
  }
  if (m_AssetBundle) progress = 1;
  else logError("Error:::" + DownloadingError);
  // Keeps this operation alive if a callback drops the last other reference to it.
  const Ref<AssetBundleLoadAssetOperationLoadManager> self = this;
  while (!onCompleted.empty()) {  // a callback may add another
    // Copied and erased before the call, since a callback that adds another may move the list's
    // storage. Callbacks also run after a failure, when GetAsset returns null.
    const auto call = onCompleted.front();
    onCompleted.erase(onCompleted.begin());
    guarded("loaded bundle", [&] { call(self); });
  }
  return false;
}

bool AssetBundleLoadAssetOperationLoadManager::IsDone() {
  if (!m_AssetBundle && !DownloadingError.empty()) logError(DownloadingError);
  return m_AssetBundle || !DownloadingError.empty();
}

Ref<Object> AssetBundleLoadAssetOperationLoadManager::GetAsset(std::string_view name, const Type* type) const {
  return m_AssetBundle ? m_AssetBundle->GetAsset(name, type) : nullptr;
}
std::vector<Ref<Object>> AssetBundleLoadAssetOperationLoadManager::GetAllAssets(const Type* type) const {
  return m_AssetBundle ? m_AssetBundle->GetAllAssets(type) : std::vector<Ref<Object>>();
}

float AssetBundleLoadAssetOperationLoadManager::GetProgress(const std::string& name) const {
  if (AssetBundleManager::IsAssetBundleDownloaded(name)) return 1;
  for (const auto& operation : AssetBundleManager::InProgressOperations)
    if (const auto web = cast<AssetBundleDownloadFromWebOperation>(operation);
        web && web->assetBundleName == name && web->www->error.empty())
      return web->www->progress();
  // No web download of this bundle is running, for example because it is being opened from a file.
  return -1;
}

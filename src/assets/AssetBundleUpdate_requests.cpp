// A load request: resolve the names, fetch what is missing, open every bundle, and say so.
#include <algorithm>

#include "assets/AssetBundleUpdate.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "services/Language.h"

std::string AssetBundleUpdate::GetNewRequestGuid() { return guid(); }

std::string AssetBundleUpdate::LoadAssets(const BundleNames& names, std::string key, How how) {
  if (key.empty()) key = GetNewRequestGuid();
  run(IELoadAssets(key, names, how));
  return key;
}

BundleNames AssetBundleUpdate::GetRequest(const std::string& key) const {
  const auto found = requestDict.find(key);
  return found == requestDict.end() ? BundleNames() : found->second;
}

// While a request runs it holds its bundles, also those that are still on their way.
void AssetBundleUpdate::hold(const std::string& key, bool on) {
  for (const std::string& name : GetRequest(key))
    on ? LoadedAssetBundle::AddAssetBundleReferenced(name) : LoadedAssetBundle::RemoveAssetBundleReferenced(name);
}

void AssetBundleUpdate::RemoveRequestDict(const std::string& key) {
  hold(key, false);
  for (const std::string& name : GetRequest(key)) AssetBundleManager::UnloadAssetBundle(name, true, true);
  requestDict.erase(key);
  if (requestDict.empty()) State = AssetBundleUpdateState::Finsh;
}

void AssetBundleUpdate::FinshLoad() {
  for (Told* event : {&OnDownloadStart, &OnAutoLoad, &OnDownloadCompleted, &OnDownloadUpdate, &OnNetDownloadCancel, &OnLoadError})
    event->clear();
  OnDownloadNetWWWsError.clear();
  OnNetRequestDownloadwork.clear();
  OnNetCompletedNewRequest.clear();
  watched = false;
  State = AssetBundleUpdateState::Finsh;
}

void AssetBundleUpdate::GiveUp() {
  for (const auto& [key, names] : requestDict) hold(key, false);
  for (const auto& [key, names] : std::exchange(requestDict, {})) OnLoadError(*this, names, key);
  destroy(Ref<SceneObject>(&object()));
}

void AssetBundleUpdate::onUpdate() {
  if (!watched || !requestDict.empty()) return;
  FinshLoad();
  if (autoDestroy) DestroyAssetBundleUpdate(this);
}

void AssetBundleUpdate::onEnable() {
  if (!std::exchange(isInDownloadUpdate, false)) return;
  const Names<BundleNames> again = requestDict;
  for (const auto& [key, names] : again) LoadAssets(names, key);
}

void AssetBundleUpdate::onDisable() {
  CancelAsyncInit();
  for (Told* event : {&OnAutoLoad, &OnDownloadCompleted, &OnDownloadUpdate, &OnNetDownloadCancel, &OnLoadError}) event->clear();
  OnDownloadNetWWWsError.clear();
  OnNetRequestDownloadwork.clear();
  OnNetCompletedNewRequest.clear();
  for (Ref<ITestingUI>* screen : {&testingNetAssetUI, &testingStreamingAssetUI}) {
    if (*screen) destroy(Ref<SceneObject>(&(*screen)->object()));
    *screen = nullptr;
  }
  reset(net);
  reset(streaming);
  newNetDownloadRequest.clear();
  isInNetDoloading = isInStreamingDoloading = false;
}

Routine AssetBundleUpdate::WaitInitialize() {
  while (!IsInitialize && !ignoreInitialize) co_await frame();
}

Routine AssetBundleUpdate::IELoadAssets(std::string key, BundleNames names, How how) {
  if (IsServerMode || runInBackground) {
    useTestingStreamingAssetUI = false;
    downloadNetworkYes = true;
  }
  if (State == AssetBundleUpdateState::Finsh || State == AssetBundleUpdateState::None) State = AssetBundleUpdateState::StartLoad;
  requestDict[key];
  co_await WaitInitialize();
  if (names.empty())
    if (const auto hook = OnNetCompletedNewRequest.find(key); hook != OnNetCompletedNewRequest.end()) {
      const auto ask = hook->second;
      OnNetCompletedNewRequest.erase(hook);
      names = ask(*this, names, names);
    }
  requestDict[key] = how.isCheckAsset       ? names
                     : how.loadDependencies ? CheckAssetDependencies(names)
                                            : CheckAssetBestVariant(RemoveSameRequest(names));
  watched = true;
  hold(key, true);

  const BundleNames missing = how.checkCaching ? CheckAssetBundleVersion(requestDict[key]) : requestDict[key];
  if (!missing.empty()) {
    while (isInStreamingDoloading) co_await frame();
    newNetDownloadRequest.push_back(key);
    sort(missing, how.checkCaching);
    if (!streaming.waiting.empty()) co_await IEDownloadStreamingAssetBundle(key);
    if (net.waiting.empty() && !isInNetDoloading) std::erase(newNetDownloadRequest, key);
    else {
      co_await IEDownloadNetworkAssetBundle(key, !how.checkCaching);
      if (!downloadNetworkYes || !Error.empty()) {
        hold(key, false);
        requestDict.erase(key);
        if (!downloadNetworkYes) OnNetDownloadCancel(*this, names, key);
        else OnLoadError(*this, names, key);
        co_return;
      }
    }
  }
  co_await Load(key, how, missing);
  if (!requestDict.contains(key)) {
    OnLoadError(*this, names, key);
    co_return;
  }

  const BundleNames resolved = requestDict[key];
  OnAutoLoad(*this, resolved, key);
  OnDownloadCompleted(*this, names, key);
  RequestDownloadAssetSizeDict.clear();
  RemoveRequestDict(key);
  OnCompleted(*this, names, key);
  if (!requestDict.empty() || !autoDestroy) co_return;
  FinshLoad();
  DestroyAssetBundleUpdate(this);
}

// Shipped copies first, the rest from the store.
void AssetBundleUpdate::sort(const BundleNames& names, bool checkCaching) {
  newDownloadFromNetworkSize = 0;
  for (const std::string& name : names) {
    const auto info = AssetBundleManager::assetInfos.find(name);
    if (info == AssetBundleManager::assetInfos.end()) continue;
    const auto shipped = streamingAssets.find(name);
    const bool here = useStreamingAssets && shipped != streamingAssets.end() && shipped->second.crc == info->second.crc &&
                      (checkCaching || !AssetBundleManager::GetAssetCaching(name));
    Transfers& to = here ? streaming : net;
    if (!to.sizes.emplace(name, 0).second) continue;
    if (!here) newDownloadFromNetworkSize += info->second.size;
    to.waiting.push_back(name);
  }
}

// Opens the request's bundles. When one can't be opened, the request is gone afterwards and Error says why.
Routine AssetBundleUpdate::Load(std::string key, How how, BundleNames fetched) {
  if (const auto hook = OnNetCompletedNewRequest.find(key); hook != OnNetCompletedNewRequest.end()) {
    hold(key, false);
    requestDict[key] = CheckAssetDependencies(hook->second(*this, GetRequest(key), fetched));
    hold(key, true);
  }
  State = AssetBundleUpdateState::DownloadCaching;
  if (!requestDict[key].empty()) OnDownloadStart(*this, GetRequest(key), key);
  slice.UpdateTimeSlice();
  AssetBundleManager::How open;
  open.loadDependencies = how.loadDependencies;
  open.async = how.async;
  for (const std::string& name : GetRequest(key)) {
    if (AssetBundleManager::HashAssetBundle(name, false)) {
      guarded("bundle", [&] { AssetBundleManager::LoadAssetBundle(name, open); });  // it may need one that nobody knows
      RequestDownloadAssetSizeDict.emplace(name, 0);
    } else {
      logError("Error On Load UnKnown Version Asset Bundle:::::::::::" + name);
      LoadedAssetBundle::RemoveAssetBundleReferenced(name);
      std::erase(requestDict[key], name);
    }
    if (slice.waite()) co_await frame();
  }

  const BundleNames names = GetRequest(key);
  if (isInDownloadUpdate) {  // another request of this updater watches them all
    hasInDownloadUpdateBreake = true;
    while (isInDownloadUpdate) {
      OnDownloadUpdate(*this, names, key);
      co_await frame();
    }
    if (!Error.empty()) RemoveRequestDict(key);
    co_return;
  }
  isInDownloadUpdate = !RequestDownloadAssetSizeDict.empty();
  fromBytes = 0;
  fromProgress = 0;
  tracked = RequestDownloadAssetSizeDict.size();
  while (isInDownloadUpdate) {
    if (newNetDownloadRequest.empty()) {
      hasInDownloadUpdateBreake = false;
      const bool failed = measureLoad();
      OnDownloadUpdate(*this, names, key);
      if (failed) {
        const std::string state[] = {text(int(State))};
        Error = Language::GetCover(112, state);
        if (Error.empty()) Error = "?112";
        RequestDownloadAssetSizeDict.clear();
        isInDownloadUpdate = false;
        RemoveRequestDict(key);
        co_return;
      }
      if (!stillLoading && !hasInDownloadUpdateBreake && newNetDownloadRequest.empty()) isInDownloadUpdate = false;
    }
    if (isInDownloadUpdate) co_await frame();
  }
}

// How far all bundles are that this updater opens. True: one of them can't be opened.
bool AssetBundleUpdate::measureLoad() {
  if (tracked != RequestDownloadAssetSizeDict.size()) {
    tracked = RequestDownloadAssetSizeDict.size();
    fromBytes = cacheCurrentDownloadSize;
    fromProgress = cacheProgress();
  }
  cacheCurrentDownloadSize = cacheTotalDownloadSize = 0;
  stillLoading = false;
  bool failed = false;
  for (auto& [name, bytes] : RequestDownloadAssetSizeDict) {
    const int size = AssetBundleManager::assetInfos[name].size;
    cacheTotalDownloadSize += size;
    if (AssetBundleManager::IsAssetBundleDownloaded(name)) {
      cacheCurrentDownloadSize += size;
      continue;
    }
    stillLoading = true;
    for (const auto& operation : AssetBundleManager::InProgressOperations)
      if (const auto web = cast<AssetBundleDownloadFromWebOperation>(operation);
          web && web->assetBundleName == name && web->www->error.empty())
        bytes = int(web->www->progress() * float(size) * 0.999f);
    cacheCurrentDownloadSize += bytes;
    const auto error = AssetBundleManager::DownloadingErrors.find(name);
    if (error == AssetBundleManager::DownloadingErrors.end()) continue;
    logError("Cache Download Error::" + error->second);
    failed = true;
  }
  const int left = cacheTotalDownloadSize - fromBytes;
  m_cacheProgress = left > 0 ? std::clamp(fromProgress + float(cacheCurrentDownloadSize - fromBytes) / float(left), 0.f, 1.f) : 1;
  return failed;
}

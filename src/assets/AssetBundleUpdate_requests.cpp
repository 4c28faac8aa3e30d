// Load requests: each resolves its names, downloads what is missing, opens all bundles, and reports the result.
#include <algorithm>

#include "assets/refusals.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"
#include "services/Language.h"

// A running load request. Each step leaves its outcome here for the next one.
struct AssetBundleUpdate::LoadRequest : Object {
  LoadRequest(std::string key, How how) : key(std::move(key)), how(how) {}
  const std::string key;
  const How how;
  BundleNames missing;  // not on this device yet
  // underWay means that no step has objected, so it also stands for success at the end. Fetch sets
  // declined or failed, Load and Watch set failed, and explain turns a failure into again if
  // another try is wanted.
  enum { underWay, declined, failed, again } outcome = underWay;
  void begin(AssetBundleUpdate& update, const BundleNames& wanted);
  Routine explain(Ref<AssetBundleUpdate> update, BundleNames wanted);
};

void AssetBundleUpdate::LoadRequest::begin(AssetBundleUpdate& update, const BundleNames& wanted) {
  outcome = underWay;
  // Must be set before hold, which looks the names up in requestDict.
  update.requestDict[key] = wanted;
  update.hold(key, true);
}

// Handles bundles that were downloaded but can't be opened, such as after an update of the store. As after a failed download,
// refusedByStore decides whether to try again.
Routine AssetBundleUpdate::LoadRequest::explain(Ref<AssetBundleUpdate> update, BundleNames wanted) {
  begin(*update, wanted);  // so that GiveUp can still end it
  // Cleared before the call, so that an answer given during it is not lost.
  update->downloadNetErrorWWWs = false;
  const bool asked = refusedByStore(*update);
  while (asked && !update->downloadNetErrorWWWs) co_await frame();
  // Fetch or Load had already dropped the references, and begin took them again for the wait. They
  // go back before the entry is erased, because hold needs its names.
  update->hold(key, false);
  update->requestDict.erase(key);
  outcome = asked ? again : failed;
  // Fetch takes any remaining text in Error for a failure, so the new try has to start without it.
  if (asked) update->Error = "";
}

std::string AssetBundleUpdate::GetNewRequestGuid() { return guid(); }

// Returns the key at once while the loading goes on. The caller can pass its own key, for instance
// to register hooks under it beforehand; an empty one is replaced by a new guid.
std::string AssetBundleUpdate::LoadAssets(const BundleNames& names, std::string key, How how) {
  if (key.empty()) key = GetNewRequestGuid();
  run(IELoadAssets(key, names, how));
  return key;
}

// Returns a copy, so callers may change requestDict while they go through the names. An unknown
// key gives an empty list and adds no entry.
BundleNames AssetBundleUpdate::GetRequest(const std::string& key) const {
  const auto found = requestDict.find(key);
  return found == requestDict.end() ? BundleNames() : found->second;
}

// Takes or releases a reference to each of the request's bundles, even if they are still loading.
void AssetBundleUpdate::hold(const std::string& key, bool on) {
  for (const std::string& name : GetRequest(key))
    on ? LoadedAssetBundle::AddAssetBundleReferenced(name) : LoadedAssetBundle::RemoveAssetBundleReferenced(name);
}

// The references go first, then the bundles are unloaded, and the entry is erased last because
// both steps read their names from it.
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
  // Stops onUpdate from finishing again until the next request sets it.
  watched = false;
  State = AssetBundleUpdateState::Finsh;
}

void AssetBundleUpdate::GiveUp() {
  for (const auto& [key, names] : requestDict) hold(key, false);
  // The dictionary is emptied before the handlers run, so one that starts a new request doesn't
  // change the map being walked. IELoadAssets later sees that its key is gone and doesn't report a
  // second time.
  for (const auto& [key, names] : std::exchange(requestDict, {})) OnLoadError(*this, names, key);
  destroy(Ref<SceneObject>(&object()));
}

// Finishes the updater after requests that were declined or failed, since IELoadAssets returns
// early for them. `watched` keeps it from doing so before any request has begun.
void AssetBundleUpdate::onUpdate() {
  if (!watched || !requestDict.empty()) return;
  FinshLoad();
  if (autoDestroy) DestroyAssetBundleUpdate(this);
}

void AssetBundleUpdate::onEnable() {
  // Still set if the updater was disabled while bundles were being opened, as onDisable leaves
  // this flag and requestDict alone. The interrupted requests are then started again under their
  // old keys.
  if (!std::exchange(isInDownloadUpdate, false)) return;
  // A copy, because the restarted requests write to requestDict.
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
  // Otherwise the next request would wait for a pass whose lists have just been emptied.
  isInNetDoloading = isInStreamingDoloading = false;
}

Routine AssetBundleUpdate::WaitInitialize() {
  while (!IsInitialize && !ignoreInitialize) co_await frame();
}

// Takes one request from names to report: Fetch, then Load, then explain after a failure, repeated
// as long as explain asks for it. Each step starts only if the outcome allows it.
Routine AssetBundleUpdate::IELoadAssets(std::string key, BundleNames names, How how) {
  if (IsServerMode || runInBackground) {
    useTestingStreamingAssetUI = false;
    downloadNetworkYes = true;
  }
  if (State == AssetBundleUpdateState::Finsh || State == AssetBundleUpdateState::None) State = AssetBundleUpdateState::StartLoad;
  // Adds an empty entry before the first wait, so that another request ending meanwhile doesn't
  // find the dictionary empty and destroy the updater.
  requestDict[key];
  co_await WaitInitialize();
  if (names.empty())
    if (const auto hook = OnNetCompletedNewRequest.find(key); hook != OnNetCompletedNewRequest.end()) {
      // Copied before the erase, which destroys the stored function.
      const auto ask = hook->second;
      OnNetCompletedNewRequest.erase(hook);
      names = ask(*this, names, names);
    }
  // Names of a check are taken as they are; otherwise the list is remapped to variants, with
  // dependencies added if wanted.
  const BundleNames wanted = how.isCheckAsset       ? names
                             : how.loadDependencies ? CheckAssetDependencies(names)
                                                    : CheckAssetBestVariant(RemoveSameRequest(names));
  watched = true;
  const Ref<LoadRequest> request = make<LoadRequest>(key, how);
  do {
    request->begin(*this, wanted);
    co_await Fetch(request);
    if (request->outcome == LoadRequest::underWay) co_await Load(request);
    if (request->outcome == LoadRequest::failed) co_await request->explain(this, wanted);
  } while (request->outcome == LoadRequest::again);
  // Handlers of a failed or cancelled request get the names as requested, not the resolved list.
  if (request->outcome != LoadRequest::underWay) {
    (request->outcome == LoadRequest::declined ? OnNetDownloadCancel : OnLoadError)(*this, names, key);
    co_return;
  }
  if (!requestDict.contains(key)) co_return;  // GiveUp has already reported it

  // Read again because Load may have replaced the list through a hook or removed unknown bundles.
  const BundleNames resolved = requestDict[key];
  OnAutoLoad(*this, resolved, key);
  OnDownloadCompleted(*this, names, key);
  RequestDownloadAssetSizeDict.clear();
  // Comes before OnCompleted, so its handlers no longer find this request open and may start
  // another.
  RemoveRequestDict(key);
  OnCompleted(*this, names, key);
  if (!requestDict.empty() || !autoDestroy) co_return;
  FinshLoad();
  DestroyAssetBundleUpdate(this);
}

// Downloads the bundles that aren't on this device.
Routine AssetBundleUpdate::Fetch(Ref<LoadRequest> request) {
  const std::string& key = request->key;
  const bool checkCaching = request->how.checkCaching;
  request->missing = checkCaching ? CheckAssetBundleVersion(requestDict[key]) : requestDict[key];
  // The outcome stays underWay, and the bundles are opened right away.
  if (request->missing.empty()) co_return;
  while (isInStreamingDoloading) co_await frame();
  // While a key is listed here, Watch doesn't finish, since this request will still add bundles to
  // open.
  newNetDownloadRequest.push_back(key);
  sort(request->missing, checkCaching);
  if (!streaming.waiting.empty()) co_await IEDownloadStreamingAssetBundle(key);
  // Package copies that failed may have filled net.waiting just now, so this is tested only after
  // that pass.
  if (net.waiting.empty() && !isInNetDoloading) {
    std::erase(newNetDownloadRequest, key);
    co_return;
  }
  // With checkCaching, the cached bundles were left out above; otherwise the pass has to take them
  // out itself.
  co_await IEDownloadNetworkAssetBundle(key, !checkCaching);
  if (downloadNetworkYes && Error.empty()) co_return;
  request->outcome = downloadNetworkYes ? LoadRequest::failed : LoadRequest::declined;
  // The names are released first, as hold finds nothing once the entry is gone.
  hold(key, false);
  requestDict.erase(key);
}

// Divides the bundles into those that ship in the package and those to download from the store.
void AssetBundleUpdate::sort(const BundleNames& names, bool checkCaching) {
  // Counts only the bytes this request adds, which the question to the player is about.
  newDownloadFromNetworkSize = 0;
  for (const std::string& name : names) {
    const auto info = AssetBundleManager::assetInfos.find(name);
    if (info == AssetBundleManager::assetInfos.end()) continue;
    const auto shipped = streamingAssets.find(name);
    // Without checkCaching, cached bundles are put in `net` on purpose: takeCached completes them
    // there without a download.
    const bool here = useStreamingAssets && shipped != streamingAssets.end() && shipped->second.crc == info->second.crc &&
                      (checkCaching || !AssetBundleManager::GetAssetCaching(name));
    Transfers& to = here ? streaming : net;
    // Already part of the current transfers through another request; the new entry otherwise
    // starts at zero bytes received.
    if (!to.sizes.emplace(name, 0).second) continue;
    if (!here) newDownloadFromNetworkSize += info->second.size;
    to.waiting.push_back(name);
  }
}

// Opens the request's bundles.
Routine AssetBundleUpdate::Load(Ref<LoadRequest> request) {
  const std::string& key = request->key;
  if (const auto hook = OnNetCompletedNewRequest.find(key); hook != OnNetCompletedNewRequest.end()) {
    // The old names are released before the hook replaces them, and the new ones are held after,
    // so the counts fit both lists.
    hold(key, false);
    requestDict[key] = CheckAssetDependencies(hook->second(*this, GetRequest(key), request->missing));
    hold(key, true);
  }
  State = AssetBundleUpdateState::DownloadCaching;
  if (!requestDict[key].empty()) OnDownloadStart(*this, GetRequest(key), key);
  slice.UpdateTimeSlice();
  AssetBundleManager::How open;
  open.loadDependencies = request->how.loadDependencies;
  open.async = request->how.async;
  // Loops over a copy, since unknown names are erased from the entry below.
  for (const std::string& name : GetRequest(key)) {
    if (AssetBundleManager::HashAssetBundle(name, false)) {
      guarded("bundle", [&] { AssetBundleManager::LoadAssetBundle(name, open); });  // throws if a dependency is unknown
    } else {
      logError("Error On Load UnKnown Version Asset Bundle:::::::::::" + name);
      // Gives back the reference that begin took; once the name is erased, nothing else would
      // release it.
      LoadedAssetBundle::RemoveAssetBundleReferenced(name);
      std::erase(requestDict[key], name);
    }
    if (slice.waite()) co_await frame();
  }

  const BundleNames names = GetRequest(key);
  // emplace leaves the bytes of a bundle that another request already tracks as they are.
  for (const std::string& name : names) RequestDownloadAssetSizeDict.emplace(name, 0);
  if (isInDownloadUpdate) {  // another request of this updater tracks all of them
    while (isInDownloadUpdate) {
      OnDownloadUpdate(*this, names, key);
      co_await frame();
    }
    // The watching request puts its failure into Error, which is how the others learn of it.
    if (!Error.empty()) request->outcome = LoadRequest::failed;
  } else {
    co_await Watch(request);
  }
  // Drops the references and the entry; explain registers the request anew before it asks.
  if (request->outcome == LoadRequest::failed) RemoveRequestDict(key);
}

// Waits until all bundles of this updater are open, including those that other requests add meanwhile.
Routine AssetBundleUpdate::Watch(Ref<LoadRequest> request) {
  const BundleNames names = GetRequest(request->key);
  // With nothing to open, the loop is skipped and the request counts as loaded.
  isInDownloadUpdate = !RequestDownloadAssetSizeDict.empty();
  fromBytes = 0;
  fromProgress = 0;
  tracked = RequestDownloadAssetSizeDict.size();
  while (isInDownloadUpdate) {
    // Measuring pauses while some request is still downloading, so the watch can't end before its
    // bundles are added.
    if (newNetDownloadRequest.empty()) {
      const Opening opening = measureLoad();
      OnDownloadUpdate(*this, names, request->key);
      if (opening == Opening::failed) {
        const std::string state[] = {text(int(State))};
        Error = Language::GetCover(112, state);
        // Error must not stay empty, because the requests waiting in Load judge the failure by it
        // alone.
        if (Error.empty()) Error = "?112";
        request->outcome = LoadRequest::failed;
        RequestDownloadAssetSizeDict.clear();
      }
      // The update handlers may have added bundles since the measurement, and those have to be
      // watched too.
      const bool hasMore = tracked < RequestDownloadAssetSizeDict.size() || !newNetDownloadRequest.empty();
      isInDownloadUpdate = opening == Opening::underWay || (opening == Opening::done && hasMore);
    }
    if (isInDownloadUpdate) co_await frame();
  }
}

// Measures the progress of all bundles that this updater opens.
AssetBundleUpdate::Opening AssetBundleUpdate::measureLoad() {
  if (tracked != RequestDownloadAssetSizeDict.size()) {
    tracked = RequestDownloadAssetSizeDict.size();
    fromBytes = cacheCurrentDownloadSize;
    fromProgress = cacheProgress();
  }
  cacheCurrentDownloadSize = cacheTotalDownloadSize = 0;
  Opening opening = Opening::done;
  // `bytes` refers to the stored value, so a bundle without a running operation keeps its last
  // count.
  for (auto& [name, bytes] : RequestDownloadAssetSizeDict) {
    const int size = AssetBundleManager::assetInfos[name].size;
    cacheTotalDownloadSize += size;
    if (AssetBundleManager::IsAssetBundleDownloaded(name)) {
      cacheCurrentDownloadSize += size;
      continue;
    }
    // Doesn't overwrite a failure found earlier in the loop. The loop goes on after a failure so
    // that the totals cover all bundles.
    if (opening == Opening::done) opening = Opening::underWay;
    for (const auto& operation : AssetBundleManager::InProgressOperations)
      if (const auto web = cast<AssetBundleDownloadFromWebOperation>(operation);
          web && web->assetBundleName == name && web->www->error.empty())
        bytes = int(web->www->progress() * float(size) * 0.999f);
    cacheCurrentDownloadSize += bytes;
    const auto error = AssetBundleManager::DownloadingErrors.find(name);
    if (error == AssetBundleManager::DownloadingErrors.end()) continue;
    logError("Cache Download Error::" + error->second);
    opening = Opening::failed;
  }
  const int left = cacheTotalDownloadSize - fromBytes;
  // Without additions both starting values are zero, so 30 of 120 bytes give 0.25. Nothing left
  // counts as finished.
  m_cacheProgress = left > 0 ? std::clamp(fromProgress + float(cacheCurrentDownloadSize - fromBytes) / float(left), 0.f, 1.f) : 1;
  return opening;
}

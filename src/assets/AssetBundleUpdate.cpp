// The launch update: finds the bundle store, and loads its version file, catalogue, manifests and lists.
#include "assets/AssetBundleUpdate.h"

#include <algorithm>
#include <ctime>
#include <filesystem>

#include "assets/LoadManager.h"
#include "assets/UpdateTestingUI.h"
#include "assets/makers.h"
#include "assets/package.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"
#include "engine/io/localisation.h"
#include "engine/scene/messages.h"
#include "framework/GlobalData.h"
#include "services/ConstUtility.h"
#include "services/Language.h"

// Runs the launch update as a chain of coroutines, and hands out pooled updaters for later
// requests. ResetInit clears the old state and Init starts AsyncInit, which takes Update through
// its steps: store address, version file, catalogue, manifests, bundle lists, version list and
// package contents. Each step needs what the earlier ones left in `version`, `small` or the static
// tables of AssetBundleManager. A step stops the chain by setting `ended`, and a restart stops it
// by raising initRun; over(run) tests both, so it is checked after waiting and before shared state
// is touched.
DESCRIBE("AssetBundleUpdate", AssetBundleUpdate, void, useServerMode, State, Error, autoDestroy);

// The built-in answer is a blank account on channel "main", so the address request can be sent
// without an SDK.
Question<SdkAccount()> sdkAccount{[] { return SdkAccount(); }};

// The first attempt counts, so a failed file is requested once more.
constexpr int tries = 2;  // for each file

// --- start and failure

void AssetBundleUpdate::onCreate() {
  // Both flags are shared by all updaters, so one created during or after an update doesn't start
  // another.
  if (!IsInitialize && !IsInInitialize) ResetInit(AssetBundleManager::ActiveVariants, "");
}

void AssetBundleUpdate::ResetInit(BundleNames activeVariants, const std::string& url) {
  packaged();  // loads the texts of error messages
  UpdateTestingUI::hideLoad = false;
  DownLoadURL = url;
  downloadURLURLResponse = nullptr;
  IsInitialize = IsInInitialize = false;
  Error = assetBundleManifestMD5 = otherMakers = "";
  const std::string channel = device().meta("QRTZ_CHANNELID");
  // A package without this entry returns the key in brackets. The channel then stays as it is.
  if (channel != "[QRTZ_CHANNELID]") GlobalData::I()->channelID(as<int>(Json(channel)));
  messages.send(ConstUtility::MESSAGEAPPLICATIONRESET);
  // A copy, because GiveUp destroys its updater, which could change the list of roots during the
  // loop.
  const std::vector<SceneObject*> roots(loop.roots().begin(), loop.roots().end());
  for (SceneObject* root : roots) {  // what the last scene was still loading belongs to the old catalogue: cancel it
    const Ref<AssetBundleUpdate> other = root->get<AssetBundleUpdate>();
    // Only other updaters with a request that still names bundles are stopped. Those in the pool
    // aren't roots, so they aren't touched.
    if (other && other != this && std::ranges::any_of(other->requestDict, [](const auto& request) { return !request.second.empty(); }))
      other->GiveUp();
  }
  retryMedia();
  LoadManager::Destroy();
  if (AssetBundleManager::IsValid()) AssetBundleManager::ResetAssetBundleManagerInfo();
  else AssetBundleManager::CreateInstance(true);
  // The list was passed by value, so it survives the reset above even when the caller hands in
  // ActiveVariants itself, as onCreate does.
  AssetBundleManager::ActiveVariants = std::move(activeVariants);
  Init();
}

void AssetBundleUpdate::Init() {
  currentPlatformName = Utility::GetPlatformName();
  // Raises initRun before the new run reads it. If run 3 is still waiting, the new one gets 4, and
  // run 3 leaves at its next over(3).
  CancelAsyncInit();
  run(AsyncInit(initRun));
}

void AssetBundleUpdate::CancelAsyncInit() { ++initRun; }

void AssetBundleUpdate::fail(int cover, const std::string& first, const std::string& second, const std::string& more) {
  const std::string values[] = {first, second};
  bool hasRoom = true;
  // If the free space can't be read, hasRoom stays true and the actual failure is shown. With
  // 1048576 bytes or less free, the message about room replaces it, whatever the step reported.
  guarded("update", [&] { hasRoom = freeSpace(dataFile()) > 1 << 20; });
  Error = hasRoom ? Language::GetCover(cover, values) + more : term("Cover/room");
  if (Error.empty()) Error = "?" + text(cover);  // without texts, the player should still see that something failed
  // From here over() is true for the current run, so the steps that are still waiting return.
  ended = true;
}

Routine AssetBundleUpdate::AsyncInit(int run) {
  try {
    co_await Update(run);
  } catch (const std::exception& problem) {
    logError(std::string("update: ") + problem.what());
    // A run that was replaced or has already failed keeps quiet here, so it can't overwrite the
    // message of the newer run or the first failure.
    if (!over(run)) fail(104, text(int(State)), "0");
  }
}

// --- steps of the update

static void addOwnVariants(bool serverMode) {
  // The index is the language plus one: -1 gives "none", 0 gives "zh_cn" and 2 gives "en". A
  // language added to the enum needs an entry at the matching place.
  constexpr const char* languages[] = {"none", "zh_cn", "zh_tw", "en", "ko", "ja", "th"};
  BundleNames& active = AssetBundleManager::ActiveVariants;
  // Variants already in the list are skipped, so repeated updates don't make it grow, and the
  // caller's own variants stay in front.
  for (const std::string variant : {languages[int(GlobalData::I()->currentLanguage()) + 1], "normal", serverMode ? "server" : "client"})
    if (std::ranges::find(active, variant) == active.end()) active.push_back(variant);
}

// Replaces all that is known of the bundles. The catalogue's own record comes from the version file, so it is kept.
static void takeCatalogue(const Json& catalogue) {
  Names<AssetInfo>& infos = AssetBundleManager::assetInfos;
  // Must be copied before clear(). If there is no record yet, operator[] supplies an empty one.
  const AssetInfo own = infos["assetbundleinfo"];
  infos.clear();
  for (const auto& [name, info] : catalogue.members())
    if (isPlainName(name)) infos[name] = assetInfoOf(info);
    else logError("the catalogue names a bundle " + name);
  // Written last, so that an entry of the same name in the catalogue can't replace it.
  infos["assetbundleinfo"] = own;
}

// A bundle listed in two manifests appears twice. Update passes the names through
// RemoveSameRequest before checking them.
static BundleNames namesInManifests() {
  BundleNames names;
  for (const auto& manifest : AssetBundleManager::AssetBundleManifestObject)
    if (manifest)
      for (const auto& [name, entry] : manifest->bundles) names.push_back(name);
  return names;
}

Routine AssetBundleUpdate::Update(int run) {
  // A failed run leaves this set, and over() would then end the new run at its first check.
  ended = false;
  AssetBundleManager::CreateInstance(true);
  CancelAsyncInitCheckAsset();
  checkAssetDict.clear();
  addOwnVariants(useServerMode);
  IsServerMode = useServerMode;
  IsInitialize = false;
  IsInInitialize = true;

  // Replaces any address given to ResetInit. A dataFile() of "/home/p/data" gives
  // "/home/p/AssetBundles/". As the address is no longer empty, the server isn't asked for one.
  if (IsServerMode) DownLoadURL = std::filesystem::path(dataFile()).parent_path().string() + "/AssetBundles/";
  if (DownLoadURL.empty()) co_await RequestURL(run);
  if (over(run)) co_return;
  if (toApiPointLog) toApiPointLog(1030);
  logInfo("AAA   downloadUrl:" + DownLoadURL);
  AssetBundleManager::SetSourceAssetBundleURL(DownLoadURL);

  co_await RequestVersion(run);
  if (over(run)) co_return;
  State = AssetBundleUpdateState::LoadAssetBundleInfo;
  co_await FetchSmall(run, "assetbundleinfo", 1, 107);
  if (over(run)) co_return;
  // The first entry holds one or two sums. "ab|cd" gives a manifest for the platform and one for
  // its "_uc" name; "ab" alone, or "ab|", gives only the first.
  const BundleNames manifests = splitAll(version[0], "|");
  const bool plainToo = manifests.size() == 2 && !manifests[1].empty();
  // FetchSmall fails unless the bundle has an item of this name, so the result of find can be used
  // unchecked. The manifests' own records must be added after this call, which empties assetInfos.
  takeCatalogue(small->document(*small->find("assetbundleinfo")));
  const auto isIn = [](const std::string& sum) { return AssetInfo{0, sum, Utility::GetMd5Hash(sum), 0, ""}; };
  AssetBundleManager::assetInfos[currentPlatformName] = isIn(manifests[0]);
  if (plainToo) AssetBundleManager::assetInfos[currentPlatformName + "_uc"] = isIn(manifests[1]);

  State = AssetBundleUpdateState::RequestAssetBundleManagerInitialize;
  co_await LoadManifest(run, currentPlatformName);
  if (plainToo && !over(run)) co_await LoadManifest(run, currentPlatformName + "_uc");
  if (over(run)) co_return;
  BundleNames names = namesInManifests();
  for (const std::string& name : names) AssetBundleManager::SetAssetVariants(name);

  State = AssetBundleUpdateState::LoadBundleList;
  co_await LoadBundleLists(run);
  if (over(run)) co_return;
  State = AssetBundleUpdateState::LoadVersionInfoList;
  co_await FetchSmall(run, "newversionlist", 2, 108);
  if (over(run)) co_return;
  versionInfoList = makeFrom<NewVersionInofList>(small->document(*small->find("newversionlist")));
  // Releases the last small list; nothing after this reads it.
  small = nullptr;

  // In server mode nothing is downloaded or shipped, so the local files and the package aren't
  // compared with the catalogue.
  if (!IsServerMode) {
    names = RemoveSameRequest(CheckAssetBestVariant(names));
    co_await HandleLocalAssetMd5(run, names);
    if (over(run)) co_return;
    StartCheck(names);
    State = AssetBundleUpdateState::LoadStreamingAssetInfo;
    co_await LoadPackageInfo(run);
    if (over(run)) co_return;
  }
  // Reached only if no step failed. After a failure IsInInitialize stays true until ResetInit, so
  // a new updater doesn't start an update by itself.
  IsInitialize = true;
  IsInInitialize = false;
}

Routine AssetBundleUpdate::RequestURL(int run) {
  State = AssetBundleUpdateState::RequestDownloadURL;
  const SdkAccount account = sdkAccount();
  const auto idOf = [](const char* key) {
    return as<int>(Json(device().meta(key)));
  };  // a package without this entry returns "[key]", which counts as 0
  constexpr std::pair<const char*, const char*> platforms[] = {{"Android", "1"}, {"iOS", "2"}, {"Windows", "3"}};
  // A platform that isn't in the table is sent under its own name instead of a number.
  std::string platform = currentPlatformName;
  for (const auto& [name, number] : platforms)
    if (currentPlatformName == name) platform = number;
  const Json query{{"channelid", GlobalData::I()->channelID()},
                   {"version", device().version()},
                   {"deviceid", device().id()},
                   {"SystemHardward", device().hardware()},
                   {"openid", account.openid},
                   {"type", 1},
                   {"lang", std::max(0, int(GlobalData::I()->currentLanguage()))},
                   {"platform", platform},
                   {"proxyid", idOf("proxyid")},
                   {"sdkid", idOf("sdkid")},
                   {"scid", account.subChannel},
                   {"sdkChannel", account.channel},
                   {"subSdkChannel", account.subChannel},
                   {"RSize", int64_t(std::time(nullptr))}};
  const std::string url = withQuery(GlobalData::I()->requestDownloadURL, query);
  Ref<HttpRequest> request;
  for (int attempt = 1; attempt <= tries; ++attempt) {
    logInfo("requestDownloadURL: " + GlobalData::I()->requestDownloadURL);
    HttpOptions options;
    options.connect = 2;
    options.whole = 3;
    request = http(url, options);
    while (request->state == HttpRequest::running && !over(run)) co_await frame();
    if (over(run)) co_return;
    if (request->ok()) break;
  }
  // `tries` is at least 1, so there is a request here: the one that succeeded, or the last that
  // failed.
  if (!request->ok()) {
    fail(102, text(int(State)), text(int(request->state)), request->status ? "code:" + text(request->status) : "REQ NULL");
    co_return;
  }
  downloadURLURLResponse = nullptr;
  try {
    const Json reply = Json::parse(request->body);
    if (reply.isObject()) downloadURLURLResponse = makeFrom<DownloadURLResponse>(reply);
  } catch (const std::exception&) {}
  const Ref<DownloadURLResponse>& told = downloadURLURLResponse;
  // Three cases end the update: no usable reply, a code other than 0, or a tipUp other than 0.
  // With code 0 and tipUp 1 the update ends but Error isn't touched, as that is an offer and not a
  // failure.
  ended = !told || told->code || told->tipUp;
  if (ended && told && told->tipUp != 1 && told->content.empty()) {  // refused without a reason
    fail(102, text(int(State)), text(told->code));
    // The text made by fail is stored as the reply's content, because the branch for a code below
    // sets Error from there and would otherwise blank it.
    told->content = Error;
  }
  if (!told) Error = "?->-_-<-?";
  else if (told->code) {
    Error = told->content;
    logError("Error:" + Error);
  } else if (!ended) DownLoadURL = told->url;  // otherwise the launch scene offers the new package
}

Routine AssetBundleUpdate::RequestVersion(int run) {
  State = AssetBundleUpdateState::RequestBundleVersion;
  const std::string url = AssetBundleManager::BaseDownloadingURL + "version.txt";
  std::string body;
  int status = 200;
  // An address that doesn't start with "http" is a path, as in server mode. If the file has
  // content, the loop below is skipped and status stays 200.
  if (!url.starts_with("http")) body = readFile(url);
  for (int attempt = 1; body.empty() && attempt <= tries; ++attempt) {
    const Ref<HttpRequest> request = http(url);
    while (request->state == HttpRequest::running && !over(run)) co_await frame();
    if (over(run)) co_return;
    status = request->status;
    if (request->ok()) {
      body = request->body;
      break;
    }
    if (attempt == tries) {
      logError("GG_version:Error " + request->error);
      fail(103, text(int(State)), text(status));
      co_return;
    }
    logWarning("GG_version重连" + text(attempt) + ": " + request->error);
  }
  version = versionIn(body);
  if (version.empty()) co_return fail(104, text(int(State)), text(status));
  // Sets Error and `ended` directly, because fail picks its text by number. otherMakers decides
  // between the two texts.
  if (!isTrusted(version)) {
    Error = otherMakers.empty() ? term("Cover/strangers") : format(term("Cover/otherMakers"), namedAddress());
    ended = true;
    co_return;
  }
  // Set only once the version file is accepted, so a refused one leaves the former key and sum in
  // place.
  trustedKey = makerOf(version);
  assetBundleManifestMD5 = version[0];
}

// Loads a list whose version and checksum are in the version file, at number `item`.
Routine AssetBundleUpdate::FetchSmall(int run, std::string name, int item, int failure) {
  // Needs an entry at `item` with two parts, "hash|checksum". The checksum is read as 64 bits
  // before it is narrowed: 3000000000 fits uint32_t but not a signed 32-bit int.
  const BundleNames parts = splitAll(version[size_t(item)], "|");
  AssetInfo& info = AssetBundleManager::assetInfos[name] = AssetInfo{0, parts[0], parts[0], uint32_t(as<int64_t>(Json(parts[1]))), ""};
  const std::string hash = info.NewHash128();
  // Must be cleared first: the loop runs only while `small` is null, and would otherwise take the
  // previous list for this one.
  small = nullptr;
  for (int attempt = 1; attempt <= tries && !small; ++attempt) {
    const Ref<Download> request =
        Download::toCache(AssetBundleManager::GetAssetBundleBaseDownloadingURL(name) + name, name, hash, parts[0]);
    while (!request->isDone() && !over(run)) co_await frame();
    if (over(run)) co_return;
    guarded("update", [&] {
      // Sends a failed download the same way as a bundle that can't be opened: `small` stays null
      // and the loop goes on.
      if (!request->error.empty()) throw std::runtime_error(request->error);
      small = make<Bundle>(request->path, parts[0]);
    });
    // The file arrived but didn't open. Its folder is removed, or the next attempt could find the
    // same bad copy in the cache.
    if (!small && request->error.empty()) removeFile(std::filesystem::path(request->path).parent_path());
    if (!small && attempt < tries) logInfo("gotoWWW 重连: " + text(attempt));
  }
  // Other cached versions go only after the new one has opened and contains its item, so a failure
  // doesn't cost the old copy.
  if (small && small->find(name)) DownloadCache::clearOthers(name, hash);
  else fail(failure, text(int(State)), "");
}

Routine AssetBundleUpdate::LoadManifest(int run, std::string name) {
  const Ref<AssetBundleLoadManifestOperation> operation = AssetBundleManager::Initialize(name);
  while (!operation->IsDone() && !over(run)) co_await frame();
  if (over(run)) co_return;
  if (operation->DownloadingError.empty()) AssetBundleManager::UnloadAssetBundle(name, false, false);
  else fail(105, text(int(State)), "0");
}

Routine AssetBundleUpdate::LoadBundleLists(int run) {
  const std::string name = "bundlerequestlist";
  for (int attempt = 1; attempt <= tries; ++attempt) {
    AssetBundleManager::How how;
    how.loadFromeFile = false;
    const Ref<AssetBundleLoadAssetOperationFull> operation =
        AssetBundleManager::LoadAssetAsync(name, "0", Described<BundleRequestListAsset>::type, how);
    while (!operation->IsDone() && !over(run)) co_await frame();
    if (over(run)) co_return;
    const Ref<LoadedAssetBundle> loaded = AssetBundleManager::GetLoadedAssetBundle(name, false);
    if (loaded) {
      // Emptied only once the new bundle is loaded, so a repeated update doesn't list its assets
      // twice.
      BundleRequestList.clear();
      for (const auto& asset : loaded->GetAllAssets(Described<BundleRequestListAsset>::type))
        BundleRequestList.push_back(cast<BundleRequestListAsset>(asset));
    }
    // The error and the bundle are dropped after success and failure alike, so that a second
    // attempt starts afresh. `loaded` keeps its own reference, so it can still be tested below.
    AssetBundleManager::DownloadingErrors.erase(name);
    AssetBundleManager::UnloadAssetBundle(name, true, false);
    if (!loaded) continue;
    DownloadCache::clearOthers(name, AssetBundleManager::GetAssetHash128(name));
    co_return;
  }
  fail(106, text(int(State)), "1");
}

// Notes which bundles ship inside the package and are still current: they needn't be downloaded.
Routine AssetBundleUpdate::LoadPackageInfo(int run) {
  useStreamingAssets = true;
  // Returns null for a place without a file and for a bundle that can't be read, so a package
  // without bundles doesn't fail the update. Offset and size allow a bundle to lie inside a larger
  // file.
  const auto open = [](const char* name) -> Ref<Bundle> {
    AssetPackInfo place;
    AssetBundleManager::GetAssetPackLoacation(name, place);
    try {
      return isFile(place.path) ? make<Bundle>(place.path, "", place.offset, place.size) : nullptr;
    } catch (const std::exception& problem) {
      logError(problem.what());
      return nullptr;
    }
  };
  AssetPackInfo place;
  AssetBundleManager::GetAssetPackLoacation("manifest", place);
  // An offset other than 0 means that the manifest lies inside a pack file. That file's path then
  // becomes the streaming path, and GetAssetPackLoacation goes on asking the store; otherwise it
  // uses the package folder from here on.
  const bool packed = place.offset != 0;
  AssetBundleManager::useGoogleAssetPackage = packed;
  if (packed) AssetBundleManager::streamingAssetBundlePath = place.path;
  AssetBundleManager::assetPackURL = AssetBundleManager::streamingAssetBundlePath;
  const Ref<Bundle> manifest = open("manifest"), list = manifest ? open("bundleinfo") : nullptr;
  if (!manifest) AssetBundleManager::assetPackURL = "";
  logInfo("streamingAssetPath:::" + AssetBundleManager::streamingAssetBundlePath);
  if (manifest && manifest->find("AssetBundleManifest")) {
    AssetInfo& info = AssetBundleManager::assetInfos["bundleinfo"];
    info.hash128 = manifest->document(*manifest->find("AssetBundleManifest"))["bundles"]["bundleinfo"]["hash"].text();
    // The app's version is part of the hash, so the same "bundleinfo" counts as different after an
    // app update.
    info.m_newHash128 = Utility::GetMd5Hash(info.hash128 + device().version());
  }
  if (list && list->find("StreamingAssetsBundleInfo")) {
    const Json all = list->document(*list->find("StreamingAssetsBundleInfo"))["bundles"];
    slice.UpdateTimeSlice();
    for (const Json& entry : all.items()) {
      const std::string name = entry["name"].text();
      const auto known = AssetBundleManager::assetInfos.find(name);
      // A shipped bundle counts only if its checksum equals the catalogue's. One that has changed
      // since the package was built is left to be downloaded.
      if (known == AssetBundleManager::assetInfos.end() || known->second.crc != assetInfoOf(entry).crc) continue;
      AssetBundleManager::packageAssetHash.insert(name);
      AssetBundleManager::SetAssetCaching(name);
      // True only for a place that isn't recorded yet, so a known one isn't set again.
      if (AssetBundleManager::GetAssetPackLoacation(name, place)) AssetBundleManager::SetAssetPackDownloadURL(name, place);
      // A long list is spread over several frames. A restart may happen during the wait, so
      // over(run) is checked before the next entry changes the shared tables.
      if (slice.waite()) co_await frame();
      if (over(run)) co_return;
    }
  }
  if (streamingAssets.empty()) useStreamingAssets = false;
}

// --- the pool of updaters

Ref<SceneObject> AssetBundleUpdate::assetBundleUpdatePoolParent() {
  static Ref<SceneObject> pool;
  if (pool) return pool;
  keep(pool = create("AssetBundleUpdatePool"));
  // Ten to start with, not a limit: CreateUpdate makes more when the pool is empty, and those join
  // it when they are returned.
  for (int i = 0; i < 10; ++i) CreateNewUpdate()->object().setParent(pool);
  return pool;
}

Ref<AssetBundleUpdate> AssetBundleUpdate::CreateNewUpdate() {
  return create("AssetBundleUpdate", nullptr, false)->add<AssetBundleUpdate>();
}

Ref<AssetBundleUpdate> AssetBundleUpdate::CreateUpdate(bool lasting) {
  const Ref<SceneObject> pool = assetBundleUpdatePoolParent();
  Ref<AssetBundleUpdate> update;
  if (!pool->children().empty()) {
    const Ref<SceneObject> first = pool->children()[0];
    update = first->get<AssetBundleUpdate>();
    // Taking it out of the pool marks it as in use; left there, the next call would hand out the
    // same updater.
    if (update) first->setParent(nullptr);
    else destroy(first);
  }
  if (!update) update = CreateNewUpdate();
  update->Error = "";
  update->downloadNetworkYes = update->alreadyDownloadNetworkYesOrNo = update->runInBackground =
      false;  // forget the settings of the last request
  if (lasting) keep(Ref<SceneObject>(&update->object()));
  // Activated last, so that onEnable sees the cleared settings.
  update->object().setActive(true);
  return update;
}

// Doesn't destroy the updater: it is switched off and put back into the pool for CreateUpdate.
// Null is ignored.
void AssetBundleUpdate::DestroyAssetBundleUpdate(const Ref<AssetBundleUpdate>& update) {
  if (!update) return;
  update->object().setActive(false);
  update->object().setParent(assetBundleUpdatePoolParent());
}

// Nothing to warm up here: one shader draws everything.
void AssetBundleUpdate::PreloadedShaders() {}

// Downloads missing bundles: a few at a time, with retries. Before a large download over mobile data, the player is asked.
#include <algorithm>

#include "assets/LoadProgressUI.h"
#include "assets/UpdateTestingUI.h"
#include "assets/refusals.h"
#include "engine/core/log.h"
#include "engine/io/device.h"
#include "framework/GlobalData.h"

// Moves bundle names through a Transfers from waiting to running and on to completed or errors,
// with one pass for copies in the package and one for the store. In each frame of a pass, fill
// starts downloads and check deals with those that have ended. Copies that fail in the package
// pass are queued for the store pass. Downloads are shared by name through wwwRefInfoDict and
// counted by refCount, so starting and releasing must stay paired. The lists belong to the updater
// and not to a request, so a second request waits for the pass under way instead of starting its
// own.
static int sizeOf(const std::string& name) {
  const auto info = AssetBundleManager::assetInfos.find(name);
  return info == AssetBundleManager::assetInfos.end() ? 0 : info->second.size;
}
// Adds the bytes received so far, while wholeSize adds the sizes the bundle list gives for the
// same names.
static int sum(const Names<int>& sizes) {
  int all = 0;
  for (const auto& [name, size] : sizes) all += size;
  return all;
}
static int wholeSize(const Names<int>& sizes) {  // total bytes once all have arrived
  int all = 0;
  for (const auto& [name, size] : sizes) all += sizeOf(name);
  return all;
}
// Sets the full size, so that the progress can reach its end even for bundles that came from the
// cache or were given up.
static void complete(Transfers& all, const std::string& name) {
  all.sizes[name] = sizeOf(name);
  all.completed.push_back(name);
}

// --- one pass of downloads

// Starts a download, or returns the one that another request has already started.
static Ref<WWWRefInfo> fetch(const std::string& name, bool shipped) {
  // The reference points into the dictionary, so filling `record` below also registers it. The
  // caller counts its own use in refCount.
  Ref<WWWRefInfo>& record = AssetBundleUpdate::wwwRefInfoDict[name];
  if (record) return record;
  record = make<WWWRefInfo>();
  record->bundleName = name;
  record->isStreamingWWW = shipped;
  const std::string url =
      shipped ? AssetBundleManager::streamingAssetBundlePath + "/" + name : AssetBundleManager::GetAssetDownloadURL(name);
  // Names registered by HandleLocalAssetMd5 go to their plain file, all others into the cache
  // under their hash.
  const auto copy = AssetBundleManager::localAssetMd5Path.find(name);
  const AssetInfo& info = AssetBundleManager::assetInfos[name];
  record->www = copy == AssetBundleManager::localAssetMd5Path.end()
                    ? Download::toCache(url, name, AssetBundleManager::GetAssetHash128(name), info.md5)
                    : Download::toFile(url, copy->second, info.md5);
  return record;
}

// Starts as many waiting downloads as the limits allow. One always runs, however large it is.
void AssetBundleUpdate::fill(Transfers& all, bool shipped) {
  constexpr size_t most = 15;
  // Limits in bytes for all that runs at once: 50 MiB from the package, 25 MiB from the network.
  const int64_t room = shipped ? 50 << 20 : 25 << 20;
  int64_t bytes = 0;
  for (const auto& [name, record] : all.running) bytes += sizeOf(name);
  slice.UpdateTimeSlice();
  // `i` only moves past names that are still to wait. Any other name is erased at `i`, which
  // brings the next one to the same place.
  for (size_t i = 0; i < all.waiting.size() && all.running.size() < most && !slice.waite();) {
    // A copy, because the element is erased below while the name is still needed.
    const std::string name = all.waiting[i];
    if (const auto wait = all.notBefore.find(name); wait != all.notBefore.end() && wait->second > loop.realTime) {
      ++i;
      continue;
    }
    bytes += sizeOf(name);
    // With 20 MiB running, a 6 MiB bundle has to wait for the network, as 26 is over 25; with
    // nothing running, even 40 MiB may start. Leaving the loop before the erase keeps the bundle
    // first in line.
    if (!all.running.empty() && bytes >= room) break;
    all.waiting.erase(all.waiting.begin() + std::ptrdiff_t(i));
    all.errors.erase(name);
    // Another request may have brought the bundle into the cache since it was queued.
    if (AssetBundleManager::GetAssetCaching(name)) {
      complete(all, name);
      continue;
    }
    const Ref<WWWRefInfo> record = fetch(name, shipped);
    ++record->refCount;
    all.running[name] = record;
  }
}

void AssetBundleUpdate::release(Transfers& all, const std::string& name) {
  const auto record = all.running.find(name);
  if (record == all.running.end()) return;
  // The shared record goes with its last user, and the next fetch of this name then starts a new
  // download.
  if (--record->second->refCount <= 0) wwwRefInfoDict.erase(name);
  all.running.erase(record);
}

enum class Fetched {
  arrived,
  again,   // retried automatically
  failed,  // listed in `errors`, which may lead to a question to the player
  useless  // damaged on every try: given up
};
// `failures` includes the present one, so a damaged bundle is tried again after failures 1, 2 and
// 3 and given up at the 4th. Package copies have the same number of tries but end as failed, which
// sends them to the store. Other network errors fail at once, because DownloadErrorNetWWWs has its
// own way of repeating them.
static Fetched outcomeOf(const Download& www, bool done, bool shipped, int failures) {
  const bool mayTry = failures <= 3;
  if (done && www.error.empty()) return Fetched::arrived;
  if (www.damaged) return mayTry ? Fetched::again : Fetched::useless;
  return shipped && mayTry ? Fetched::again : Fetched::failed;
}

void AssetBundleUpdate::check(Transfers& all, bool shipped) {
  // Works on a copy because release erases from all.running. The copied references also keep each
  // record, and so `www`, alive after its release.
  const Names<Ref<WWWRefInfo>> running = all.running;
  for (const auto& [name, record] : running) {
    const Download& www = *record->www;
    // Only the network pass can stall; measure sets this flag for all its running downloads
    // together.
    const bool done = record->www->isDone(), stalled = !shipped && netDownloadSpeedError;
    // Capped at the listed size, so a longer answer can't push the progress past its total.
    const int received = int(std::min<int64_t>(www.received(), sizeOf(name)));
    if (!done && !stalled) {
      if (received) all.sizes[name] = received;  // 0: keeps what an interrupted try has received
      continue;
    }
    // An ended download is handled when the record has been seen done for the third time; until
    // then it stays in running and the pass goes on.
    if (done && ++record->seenDone < 3) continue;
    // Released before the outcome is handled, since a retry that still found the old record in the
    // dictionary would get the ended download back.
    release(all, name);
    int& tries = all.tries[name];
    const Fetched outcome = outcomeOf(www, done, shipped, tries + 1);
    if (outcome == Fetched::again) ++tries;
    if (outcome == Fetched::arrived) {
      AssetBundleManager::SetAssetCaching(name);
      if (const auto copy = AssetBundleManager::localAssetMd5Path.find(name); copy != AssetBundleManager::localAssetMd5Path.end())
        AssetBundleManager::localAssetMd5Dict[name] = AssetBundleManager::assetInfos[name].md5;
      else DownloadCache::clearOthers(name, AssetBundleManager::GetAssetHash128(name));
    } else if (outcome == Fetched::useless) {
      logError(name + " LoadFromNet Asset Bundle is Null");
    } else {
      const char* const words = shipped ? "StreamingAsset Failed downloading bundle {0} from {1}  Error: {2}"
                                        : "NetworkAsset Failed downloading bundle {0} from {1}: {2}";
      const std::string error = format(words, name, www.url, done ? www.error : "nothing came for ten seconds");
      logError(error);
      // A damaged file starts again from nothing. Otherwise the count stays at least one byte
      // under the full size, so that a failed bundle doesn't look complete.
      all.sizes[name] = www.damaged ? 0 : std::min(received, sizeOf(name) - 1);
      if (outcome == Fetched::again) {
        all.waiting.push_back(name);
        // The pause grows with the tries: one, two, then three seconds.
        all.notBefore[name] = loop.realTime + tries;
      } else all.errors[name] = error;
      continue;
    }
    // Reached by bundles that arrived and by those given up. The latter are not marked as cached,
    // but the pass can end.
    complete(all, name);
  }
}

// Releases the references one by one, since merely replacing the Transfers would leave the shared
// counts too high. The name is copied because release erases the entry that holds it.
void AssetBundleUpdate::reset(Transfers& all) {
  while (!all.running.empty()) release(all, std::string(all.running.begin()->first));
  all = Transfers();
}

// --- copies that ship inside the package

Routine AssetBundleUpdate::IEDownloadStreamingAssetBundle(std::string key) {
  co_await WaitInitialize();
  streamingTotalDownloadSize = wholeSize(streaming.sizes);
  // The waiting names are shared, so the pass under way takes this request's bundles along.
  if (isInStreamingDoloading) {
    while (isInStreamingDoloading) co_await frame();
    co_return;
  }
  isInStreamingDoloading = true;
  State = AssetBundleUpdateState::StreamingDownload;
  if (!IsServerMode && useTestingStreamingAssetUI && !streaming.waiting.empty()) {
    if (useSameUI) {
      showNetScreen();
      // With one screen for both passes, the question about the network comes before the package
      // copies. The next pass sees from alreadyDownloadNetworkYesOrNo that it was asked, and the
      // screen has to stay for it.
      if (newDownloadFromNetworkSize > 0) {
        co_await AskPlayer(key);
        alreadyDownloadNetworkYesOrNo = true;
        autoDestroyStreamingAssetUI = false;
        if (!downloadNetworkYes) {
          // Without this, requests waiting for the end of the pass would wait forever.
          isInStreamingDoloading = false;
          co_return;
        }
      }
      testingStreamingAssetUI = testingNetAssetUI;
    } else {
      testingStreamingAssetUI = CreateStreamingAssetUI ? CreateStreamingAssetUI() : UpdateTestingUI::CreateTestingStreamingAssetUI();
    }
  }
  // Runs beside the pass and is not awaited, so the screen only follows the progress.
  if (testingStreamingAssetUI) testingStreamingAssetUI->run(testingStreamingAssetUI->DownloadStreamingAsset(this));

  while (!streaming.waiting.empty() || !streaming.running.empty()) {
    fill(streaming, true);
    check(streaming, true);
    streamingCurrentDownloadSize = sum(streaming.sizes);
    // A total of zero counts as finished and avoids a division by zero.
    streamingProgress = streamingTotalDownloadSize ? float(streamingCurrentDownloadSize) / float(streamingTotalDownloadSize) : 1;
    co_await frame();
  }
  for (const auto& [name, error] : streaming.errors) {  // download them from the bundle store instead
    // Without its entry here, sort sends the bundle to the store from now on.
    streamingAssets.erase(name);
    http(GlobalData::I()->requestErrorURL + "?d=" + percentEncoded(device().id()) + "&c=" + percentEncoded(name));
    // Already queued for the store by another request, so it must not be counted twice.
    if (!net.sizes.emplace(name, 0).second) continue;
    newDownloadFromNetworkSize += sizeOf(name);
    net.waiting.push_back(name);
  }
  const auto told = std::move(OnStremaingCompletedDownload);
  told(*this);
  // These no longer need their package copy; one that was given up is taken from the store at the
  // next request.
  for (const std::string& name : streaming.completed) streamingAssets.erase(name);
  if (streamingAssets.empty()) useStreamingAssets = false;
  reset(streaming);
  isInStreamingDoloading = false;
  // A screen shared with the network pass is left for that pass to destroy.
  if (testingStreamingAssetUI && autoDestroyStreamingAssetUI && !(testingStreamingAssetUI == testingNetAssetUI))
    destroy(Ref<SceneObject>(&testingStreamingAssetUI->object()));
}

// --- downloads from the bundle store

void AssetBundleUpdate::showNetScreen() {
  if (!testingNetAssetUI) testingNetAssetUI = UpdateTestingUI::CreateTestingNetAssetUI();
  if (testingNetAssetUI) keep(Ref<SceneObject>(&testingNetAssetUI->object()));
}

Routine AssetBundleUpdate::AskPlayer(std::string key) {
  // Keeps the updater alive while the question is open. The answer is left in downloadNetworkYes.
  const Ref<AssetBundleUpdate> self = this;
  if (!testingNetAssetUI && LoadProgressUI::isShown() && !UpdateTestingUI::IsToBeAsked(*this)) {  // the loading screen shows it already
    downloadNetworkYes = true;
    co_return;
  }
  // A question registered for this request's key takes the place of the standard screen.
  if (const auto own = OnNetRequestDownloadwork.find(key); own != OnNetRequestDownloadwork.end()) {
    Routine question = own->second(self);
    co_await std::move(question);
    if (testingNetAssetUI) showNetScreen();  // the question may have created this screen
    co_return;
  }
  showNetScreen();
  if (testingNetAssetUI) {
    Routine question = testingNetAssetUI->WaitClick(self);
    co_await std::move(question);
  } else downloadNetworkYes = true;  // there is no screen to ask with
}

// Measures the speed. Ten seconds without a byte are an error only while a download is running.
void AssetBundleUpdate::measure() {
  const double now = loop.realTime;
  // Restarting the clock while nothing runs gives each new download its full ten seconds.
  if (net.running.empty()) {
    lastNetDownloadSpeedTime = now;
    netDownloadSpeedError = false;
  }
  if (now - lastNetDownloadSizeTime <= .5) return;
  // Samples are about half a second apart, so doubling gives bytes per second: 300,000 more bytes
  // mean 600,000. The sum can shrink when a damaged file starts again, hence the lower bound of
  // zero.
  netDownloadSpeed = std::max(0, 2 * (currentNetDownloadSize - lastNetDownloadSize));
  lastNetDownloadSize = currentNetDownloadSize;
  lastNetDownloadSizeTime = now;
  if (netDownloadSpeed) lastNetDownloadSpeedTime = now;
  netDownloadSpeedError = now - lastNetDownloadSpeedTime > 10;
}

void AssetBundleUpdate::count() {
  if (net.sizes.size() != netTracked) {  // downloads were added: the bar goes on from where it is
    netTracked = net.sizes.size();
    netFromBytes = currentNetDownloadSize;
    netFromProgress = netProgress;
  }
  totalNetDownloadSize = wholeSize(net.sizes);
  currentNetDownloadSize = sum(net.sizes);
  const int left = totalNetDownloadSize - netFromBytes;
  // Nothing left to receive counts as finished and avoids a division by zero.
  netProgress = left > 0 ? std::clamp(netFromProgress + float(currentNetDownloadSize - netFromBytes) / float(left), 0.f, 1.f) : 1;
}

std::string AssetBundleUpdate::netAmounts() const {
  const auto megabytes = [](int bytes) { return decimals(float(bytes) / (1 << 20), 2, 2) + "M"; };
  return megabytes(currentNetDownloadSize) + "/" + megabytes(totalNetDownloadSize);
}

// Puts all failed downloads back in line and restarts the clocks, since an old stall would
// otherwise fail the new tries at once.
void AssetBundleUpdate::DownloadErrorNetWWWs(bool waits) {
  netDownloadSpeed = lastNetDownloadSize = 0;
  lastNetDownloadSizeTime = lastNetDownloadSpeedTime = loop.realTime;
  netDownloadSpeedError = false;
  for (const auto& [name, error] : net.errors) {
    net.waiting.push_back(name);
    // The pause doubles with each vain round: 2, 4, 8 and 16 seconds, then 30, because 32 is cut
    // off there. Limiting the exponent to 5 keeps the shift small.
    if (waits && net.vain) net.notBefore[name] = loop.realTime + std::min(30, 1 << std::min(net.vain, 5));
    else net.notBefore.erase(name);
  }
  net.errors.clear();
  if (!waits) net.vain = 0;
}

// True after every fourth failure in a row. So the player isn't asked if the connection is lost for some seconds.
bool AssetBundleUpdate::isRefusedAgain() const {
  constexpr int patience = 4;
  // Zero is excluded first, as it would pass the remainder test; true at 4, 8, 12 and so on.
  return net.vain && net.vain % patience == 0;
}

// Completes waiting downloads that are in the cache by now.
static void takeCached(Transfers& all) {
  // Iterates over a copy because names are erased from the list inside.
  for (const std::string& name : BundleNames(all.waiting)) {
    if (!AssetBundleManager::GetAssetCaching(name)) continue;
    std::erase(all.waiting, name);
    complete(all, name);
  }
}

Routine AssetBundleUpdate::IEDownloadNetworkAssetBundle(std::string key, bool checkCaching) {
  co_await WaitInitialize();
  if (checkCaching) takeCached(net);
  // With nothing to download there is nothing to ask, and the caller must not take the request for
  // declined.
  if (net.waiting.empty()) downloadNetworkYes = true;
  else if (!IsServerMode) {
    if (!downloadNetworkYes && !alreadyDownloadNetworkYesOrNo) co_await AskPlayer(key);
    if (downloadNetworkYes && testingNetAssetUI) testingNetAssetUI->run(testingNetAssetUI->DownloadNetAsset(this));
  }
  networkDownload = downloadNetworkYes;
  // Looked at after the question, because another request may have started its pass in the
  // meantime.
  if (isInNetDoloading) {  // another request's pass downloads these, too, and cleans up
    while (isInNetDoloading) co_await frame();
    std::erase(newNetDownloadRequest, key);
    co_return;
  }
  if (networkDownload) {
    isInNetDoloading = true;
    State = AssetBundleUpdateState::NetWorkDownload;
    currentNetDownloadSize = netFromBytes = 0;
    netProgress = netFromProgress = 0;
    netTracked = net.sizes.size();
    DownloadErrorNetWWWs();
    // Errors keep the loop going as well, so a pass ends only when each bundle has arrived, was
    // given up, or the lists were reset from outside.
    while (!net.waiting.empty() || !net.running.empty() || !net.errors.empty()) {
      measure();
      fill(net, false);
      check(net, false);
      count();
      // Failures are handled together, once nothing else is waiting or running.
      if (!net.errors.empty() && net.waiting.empty() && net.running.empty()) {
        // A round is in vain if it didn't bring the total above the highest so far. Any gain sets
        // the count back to zero, and then the next try starts without a pause.
        net.vain = currentNetDownloadSize > net.most ? 0 : net.vain + 1;
        net.most = std::max(net.most, currentNetDownloadSize);
        if (OnDownloadNetWWWsError.count()) {
          // Cleared before the handlers run, because one of them may set it at once.
          downloadNetErrorWWWs = false;
          OnDownloadNetWWWsError(*this);
          while (!downloadNetErrorWWWs) co_await frame();
        } else if ((isRefusedAgain() || !roomWanted(*this).empty()) && (downloadNetErrorWWWs = false, refusedByStore(*this))) {
          while (!downloadNetErrorWWWs) co_await frame();
        } else DownloadErrorNetWWWs(true);
      }
      co_await frame();
    }
  }
  if (testingNetAssetUI && autoDestroyNetAssetUI) {
    destroy(Ref<SceneObject>(&testingNetAssetUI->object()));
    testingNetAssetUI = nullptr;
  }
  std::erase(newNetDownloadRequest, key);
  OnDownloadNetWWWsError.clear();
  // A declined request comes through here too, so its names don't stay queued for the next one.
  reset(net);
  isInNetDoloading = false;
}

/*
 * Defines the questions put to the player when downloads fail, compares the store's version with
 * the running one, and works out how much room is missing.
 */
#include "assets/refusals.h"

#include "assets/makers.h"
#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/localisation.h"

Question<bool(AssetBundleUpdate&)> refusedByStore;
Question<void()> mustRestart;

void askForNewVersion(Callback<bool> then) {
  const auto compare = [then](const HttpRequest& reply) {
    const VersionItems newest = reply.ok() ? versionIn(reply.body) : VersionItems();
    // A failed reply leaves newest empty, so the caller is told false.
    const bool isNew = !newest.empty() && newest[0] != AssetBundleUpdate::assetBundleManifestMD5;
    then(isNew && (isTrusted(newest) || !otherMakers.empty()));  // a version by other makers counts, too: the launch asks the player
  };
  http(AssetBundleManager::BaseDownloadingURL + "version.txt", {.whole = 5}, {forever(), compare});
}

std::string roomWanted(const AssetBundleUpdate& update) {
  int64_t wanted = 0;
  guarded("room", [&] { wanted = update.totalNetDownloadSize - update.currentNetDownloadSize - freeSpace(dataFile()); });
  // The shift rounds down to whole MiB and 1 is added: 5000000 missing bytes give 4 + 1 = 5.
  return wanted > 0 ? format(term("Cover/roomWanted"), 1 + (wanted >> 20)) : "";
}

#include "assets/refusals.h"

#include "engine/core/log.h"
#include "engine/io/files.h"
#include "engine/io/http.h"
#include "engine/io/localisation.h"

Question<bool(AssetBundleUpdate&)> refusedByStore;
Question<void()> mustEnterAnew;

void askForNewVersion(Callback<bool> then) {
  const auto compare = [then](const HttpRequest& reply) {
    std::string newest;
    if (reply.ok()) guarded("version", [&] { newest = Json::parse(reply.body)[0].text(); });
    then(!newest.empty() && newest != AssetBundleUpdate::assetBundleManifestMD5);
  };
  http(AssetBundleManager::BaseDownloadingURL + "version.txt", {.whole = 5}, {forever(), compare});
}

std::string roomWanted(const AssetBundleUpdate& update) {
  int64_t wanted = 0;
  guarded("room", [&] { wanted = update.totalNetDownloadSize - update.currentNetDownloadSize - freeSpace(dataFile()); });
  return wanted > 0 ? format(term("Cover/roomWanted"), 1 + (wanted >> 20)) : "";
}

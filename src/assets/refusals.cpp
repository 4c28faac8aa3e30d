#include "assets/refusals.h"

#include "engine/io/http.h"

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

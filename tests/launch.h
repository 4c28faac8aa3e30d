// A game with its own player folder, content and bundle store. It can be killed and started again.
#pragma once
#include <doctest/doctest.h>

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadManager.h"
#include "engine/core/log.h"
#include "engine/io/localisation.h"
#include "engine/scene/loop.h"
#include "framework/GlobalData.h"
#include "tests/folder.h"
#include "tests/inTime.h"
#include "tests/store.h"
#include "tools/pack/pack.h"

// Packs a few tiny bundles into a local store, points the game's environment variables at folders
// of its own and drives the game's loop by hand. A test calls start, then ready, and may then load
// bundles and read their values; to play an update it writes new content, publishes, kills and
// starts again. The store and the game take turns on one thread, so a request is answered only
// while turn runs. The game keeps its state in statics, which kill empties so that the next start
// resembles a new process.
struct Started {
  Folder folder;
  Store store{folder / "out"};
  // These copies are made before the constructor's body overwrites the variables. Both variables
  // must be set beforehand, because a std::string can't be made from a null pointer.
  std::string before = getenv("WALLMARCH_DATA"), packageBefore = getenv("WALLMARCH_PACKAGE");
  Ref<AssetBundleUpdate> update;

  explicit Started(int bundles = 5) {
    write("texts/cover.csv", "name,number,th\nCover/102,,No service ({0})\nCover/103,,No version ({0}) ({1})\n"
                             "Cover/strangers,,Strangers\nCover/otherMakers,,Others\nCover/104,,Broken version\n"
                             "Cover/107,,No list\nCover/112,,A bundle is broken\n");
    write("bundles.yaml", "lists: {\"0\": [d1, d2]}\nnew: [d2]\n");
    for (int i = 1; i <= bundles; ++i) bundle(i, text(i));
    write("data/needy.yaml", "all: {first: d1/asset, second: d2/asset}\n");
    publish();
    setenv("WALLMARCH_DATA", (folder / "player").c_str(), 1);
    setenv("WALLMARCH_PACKAGE", (folder / "out/package").c_str(), 1);
    GlobalData::I()->DefalutLanguage = LanguageType::th;  // a language that the game doesn't have yet
    setTermLanguage("th");
    AssetBundleUpdate::doCachingMakeUsed = false;
    GlobalData::I()->requestDownloadURL = store.url() + "where";
    store.reply = Json{{"code", 0}, {"url", store.url()}}.dump();
    store.asked.clear();
    takeErrors();
  }
  ~Started() {
    kill();
    setenv("WALLMARCH_DATA", before.c_str(), 1);
    setenv("WALLMARCH_PACKAGE", packageBefore.c_str(), 1);
    takeErrors();
  }
  void write(const std::string& file, const std::string& bytes) const { writeFile(folder / "content/" + file, bytes); }
  void bundle(int number, const std::string& value) const {
    // The filler makes a bundle more than 60,000 bytes long. Its letter follows from the number, 1
    // gives b and 26 gives a, and the number at its end keeps bundles 1 and 27 different.
    write("data/d" + text(number) + ".yaml",
          "asset: {value: " + value + ", more: " + std::string(60000, 'a' + number % 26) + text(number) + "}\n");
  }
  void publish() const {
    const PackResult result = pack({folder / "content", folder / "art", folder / "out", folder / "key"});
    // FAIL ends the test at the first problem, so later ones aren't shown.
    for (const Problem& problem : result.problems) FAIL(problem.text);
  }

  void turn() {
    store.serve();
    loop.step(0.02);
    std::this_thread::sleep_for(std::chrono::microseconds(200));
  }
  void pass(int turns = 500) {
    while (turns--) turn();
  }
  template <class Done> bool soon(Done done) {
    // The turn comes before the question, so the game moves on at least once even if the condition
    // holds already.
    return inTime([&] { return turn(), done(); });
  }
  void start() {
    update = AssetBundleUpdate::CreateNewUpdate();
    update->object().setActive(true);
  }
  bool ready() {
    // An error ends the wait early. The second look at IsInitialize then tells success from
    // failure.
    return soon([&] { return AssetBundleUpdate::IsInitialize || !update->Error.empty(); }) && AssetBundleUpdate::IsInitialize;
  }
  void kill() {
    loop.clear();
    loop.destroyEnded();
    AssetBundleUpdate::IsInitialize = AssetBundleUpdate::IsInInitialize = false;
    // These tables are static and would outlive the cleared loop, so a restarted game would find
    // bundles of its last run in them. The player folder on disk stays as it is.
    AssetBundleUpdate::wwwRefInfoDict.clear();
    LoadedAssetBundle::ReferencedDict.clear();
    AssetBundleManager::assetInfos.clear();
  }
  // Loads bundles as a page does, and returns whether that worked.
  bool load(const BundleNames& names, const std::string& group = "screen") {
    // 0 means no answer yet, 1 loaded and -1 failed. After a success the method also waits until
    // no operation is in progress.
    int answer = 0;
    const BundlesLoaded good{forever(), [&] { answer = 1; }}, bad{forever(), [&] { answer = -1; }};
    LoadManager::LoadAssetBundle(names, {.group = group, .onCompleted = good, .onFailed = bad, .runInBackground = true});
    return soon([&] { return answer; }) && answer == 1 && soon([&] { return AssetBundleManager::InProgressOperations.empty(); });
  }
  std::string value(const std::string& bundle) const {
    const auto asset = LoadManager::GetBundleAsset<DataAsset>(bundle, "asset");
    return asset ? asset->json["value"].text() : "none";
  }
};

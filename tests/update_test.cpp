#include <algorithm>
#include <filesystem>

#include "assets/AssetBundleUpdate.h"
#include "assets/makers.h"
#include "assets/refusals.h"
#include "engine/io/prefs.h"
#include "framework/VersionInit.h"
#include "tests/kept.h"
#include "tests/launch.h"

TEST_CASE("the game finds out what is new, and downloads what is asked for") {
  Started game;
  game.start();
  REQUIRE(game.ready());
  CHECK(AssetBundleUpdate::GetBundleList("0") == BundleNames{"d1", "d2"});
  CHECK(AssetBundleUpdate::versionInfoList->newVersionList == BundleNames{"d2"});
  CHECK(!game.store.asked.contains("Android/d1"));
  REQUIRE(game.load({"needy"}));
  CHECK(game.value("d1") == "1");  // d1 came with "needy", which needs it
  CHECK(game.store.asked["Android/d2"] == 1);
  CHECK(!game.store.asked.contains("Android/d3"));

  LoadManager::UnloadAssetBundleGroup("screen");
  CHECK(game.value("d1") == "none");
  CHECK(AssetBundleManager::LoadedAssetBundles.empty());
  REQUIRE(game.load({"d1"}));
  CHECK(game.store.asked["Android/d1"] == 1);  // the bundle isn't downloaded again, as it is in the cache
}

TEST_CASE("bundles that ship with the game are there without a download") {
  Started game;
  game.write("bundles.yaml", "lists: {\"0\": [d1, d2]}\npackage: [d1, d3]\n");
  game.publish();
  game.start();
  REQUIRE(game.ready());
  REQUIRE(game.load({"d1", "d3", "d4"}));
  for (const int number : {1, 3, 4}) {
    CHECK(game.value("d" + text(number)) == text(number));
    CHECK(game.store.asked.contains("Android/d" + text(number)) == (number == 4));
  }
}

// Alters the file but not its CRC32, which stays the same if any five bytes are XORed with the CRC's own polynomial.
static void alter(const std::string& file) {
  std::string bytes = readFile(file);
  const uint32_t before = crc32(bytes);
  for (size_t i = 0; i < 5; ++i) bytes[bytes.size() / 2 + i] ^= "\x41\x06\x71\xdb\x01"[i];
  REQUIRE(crc32(bytes) == before);
  writeFile(file, bytes);
}

TEST_CASE("files altered on the device are downloaded again, and whole ones aren't") {
  Started game;
  const auto startAgain = [&] { return game.kill(), game.start(), game.ready(); };
  REQUIRE(startAgain());
  REQUIRE(startAgain());
  for (const std::string name : {"Android", "bundlerequestlist", "assetbundleinfo", "newversionlist"}) {
    CAPTURE(name);
    CHECK(game.store.asked["Android/" + name] == 1);
    alter(DownloadCache::file(name, AssetBundleManager::assetInfos[name].NewHash128()));
    CHECK(startAgain());
    CHECK(game.store.asked["Android/" + name] == 2);
    CHECK(AssetBundleUpdate::GetBundleList("0") == BundleNames{"d1", "d2"});
  }
  for (const int times : {1, 2}) {
    CHECK(game.load({"d1"}));
    CHECK(game.value("d1") == "1");
    CHECK(game.store.asked["Android/d1"] == times);  // each altered copy is downloaded again
    alter(DownloadCache::file("d1", AssetBundleManager::GetAssetHash128("d1")));
    CHECK(startAgain());
  }
}

TEST_CASE("an update of three out of five hundred bundles downloads only those that are asked for, and the small lists") {
  Started game(500);
  game.start();
  REQUIRE(game.ready());
  BundleNames all;
  for (int i = 1; i <= 500; ++i) all.push_back("d" + text(i));
  REQUIRE(game.load(all));
  CHECK(game.store.asked.size() == 500 + 6);  // also the address, the version, the manifest, and lists of bundles, requests and new bundles
  game.kill();

  for (const int changed : {7, 8, 9}) game.bundle(changed, "1000");
  game.publish();
  game.store.asked.clear();
  game.start();
  REQUIRE(game.ready());
  all.erase(std::ranges::find(all, "d9"));
  REQUIRE(game.load(all));
  CHECK(game.value("d7") == "1000");
  CHECK(game.value("d6") == "6");
  game.store.asked.erase("where");
  game.store.asked.erase("Android/version.txt");
  std::string asked;
  for (const auto& [file, count] : game.store.asked) asked += file + " ";
  CHECK(asked == "Android/Android Android/assetbundleinfo Android/d7 Android/d8 ");

  const std::string begun = DownloadCache::part("d9", "old") + "/__data";
  writeFile(begun, "half of it");
  AssetBundleUpdate::doCachingMakeUsed = true;  // deletes the old versions
  CHECK(game.soon([&] { return listFiles(DownloadCache::root() + "/d9", true).empty() && !isFile(begun); }));
  CHECK(AssetBundleManager::GetAssetCaching("d7"));
  CHECK(DownloadCache::has("d7", AssetBundleManager::GetAssetHash128("d7")));
  AssetBundleUpdate::doCachingMakeUsed = false;
}

TEST_CASE("a launch that fails says why and can be tried again") {
  const struct {
    std::string file, instead;
    int status;
    std::string error;
  } cases[] = {
      {"where", "", 500, "No service (1)code:500"},
      {"where", "rubbish", 200, "?->-_-<-?"},
      {"where", R"({"code": 3, "content": "We are closed."})", 200, "We are closed."},
      {"where", R"({"code": 3})", 200, "No service (1)"},
      {"Android/version.txt", "", 404, "No version (2) (404)"},
      {"Android/version.txt", "<html>", 200, "Broken version"},
      {"Android/version.txt", R"(["a","b","c"])", 200, "Broken version"},
      {"Android/assetbundleinfo", "rubbish", 200, "No list"},
      {"Android/Android", "rubbish", 200, "?105"},
      {"Android/bundlerequestlist", "", 500, "?106"},
      {"Android/newversionlist", "rubbish", 200, "?108"},
  };
  for (const auto& [file, instead, status, error] : cases) {
    CAPTURE(file);
    CAPTURE(error);
    Started game;
    if (!instead.empty()) game.store.instead[file] = instead;
    game.store.status[file] = status;
    game.start();
    CHECK_FALSE(game.ready());
    CHECK(game.update->Error == error);
    game.store.instead.clear();
    game.store.status.clear();
    game.update->ResetInit({}, "");
    CHECK(game.ready());
  }
}

TEST_CASE("only an update signed by the game's makers is accepted") {
  Started game;
  const std::string genuine = readFile(game.folder / "out/Android/version.txt");
  const VersionItems items = versionIn(genuine);
  const auto by = [&](const SigningKeys& makers) { return versionFile(items, makers); };
  const SigningKeys host = makeSigningKeys(), stranger = makeSigningKeys();
  const auto takes = [&](const std::string& version) {
    game.kill();
    game.store.instead["Android/version.txt"] = version;
    game.start();
    const bool ready = game.ready();
    CHECK(game.update->Error == (ready ? "" : namedServer.empty() ? "Strangers" : "Others"));
    return ready;
  };
  std::string altered = genuine;
  altered[5] = altered[5] == '0' ? '1' : '0';
  CHECK_FALSE(takes(altered));
  CHECK_FALSE(takes(Json::list({items[0], items[1], items[2]}).dump()));
  CHECK_FALSE(takes(by(stranger)));
  CHECK(takes(genuine));

  const Kept kept{namedServer};
  namedServer = "http://host";  // the player has entered this server: its first makers are trusted, and the player is asked about others
  CHECK(takes(by(host)));
  CHECK_FALSE(takes(by(stranger)));
  CHECK(takes(by(host)));
  bool isNew = false;  // a running game learns of the update, and the player is asked at the next entry
  game.store.instead["Android/version.txt"] = versionFile({"another", items[1], items[2]}, stranger);
  askForNewVersion({forever(), [&](bool is) { isNew = is; }});
  CHECK(game.soon([&] { return isNew; }));
  bool isTold = false;  // unsigned files are never offered
  game.store.instead["Android/version.txt"] = Json::list({"third", items[1], items[2]}).dump();
  askForNewVersion({forever(), [&](bool is) { isTold = true, isNew = is; }});
  CHECK(game.soon([&] { return isTold; }));
  CHECK_FALSE(isNew);
  CHECK(takes(genuine));
  usePrefsOf("a friend");  // a friend's realm at the same address: only the player knows whether to trust it
  CHECK(!isTrusted(versionIn(by(stranger))));
  trustOtherMakers();
  CHECK(isTrusted(versionIn(by(stranger))));
  CHECK(!isTrusted(versionIn(by(host))));
  prefs().clear();
  usePrefsOf("");
  CHECK(takes(by(host)));
  namedServer = "http://own";
  CHECK(takes(genuine));
  CHECK_FALSE(takes(by(stranger)));

  for (const char* broken : {"", "AAAA", "no key"}) {  // without this error, each update would be signed with another key
    writeFile(game.folder / "broken.key", broken);
    CHECK_THROWS_AS(makersKeys(game.folder / "broken.key"), std::runtime_error);
  }
}

TEST_CASE("a new package is offered without an error") {
  Started game;
  game.store.reply = R"({"code": 0, "tipUp": 1, "title": "New", "urlUp": "https://example.org"})";
  game.start();
  CHECK(game.soon([] { return AssetBundleUpdate::downloadURLURLResponse && AssetBundleUpdate::downloadURLURLResponse->tipUp; }));
  game.pass();
  CHECK(game.update->Error == "");
  CHECK_FALSE(AssetBundleUpdate::IsInitialize);
  game.update->ResetInit({}, game.store.url());  // the player continues with the old package
  CHECK(game.ready());
}

TEST_CASE("a broken connection costs no byte twice, and no pause") {
  Started game;
  game.start();
  REQUIRE(game.ready());
  const int64_t size = fileSize(game.folder / "out/Android/d1");
  game.store.cutAfter = size_t(size / 3);
  bool done = false, waits = false;
  const Ref<AssetBundleUpdate> update =
      LoadManager::LoadAssetBundle("d1", {.group = "x", .onCompleted = {forever(), [&] { done = true; }}, .runInBackground = true});
  CHECK(game.soon([&] { return waits |= !update->net.notBefore.empty(), done; }));
  CHECK_FALSE(waits);
  CHECK(game.value("d1") == "1");
  CHECK(game.store.asked["Android/d1"] >= 3);
  CHECK(game.store.asked["Android/d1"] <= 4);
}

TEST_CASE("a bundle full of rubbish is an error, and is downloaded again when it is asked for again") {
  Started game;
  game.start();
  REQUIRE(game.ready());
  game.store.instead["Android/d1"] = std::string(5000, 'x');
  CHECK_FALSE(game.load({"d1"}));
  CHECK(game.store.asked["Android/d1"] == 4);
  CHECK(game.value("d1") == "none");
  game.store.instead.clear();
  CHECK(game.load({"d1"}));
  CHECK(game.value("d1") == "1");
}

TEST_CASE("a game killed during a download continues where it was") {
  Started game;
  game.start();
  REQUIRE(game.ready());
  REQUIRE(game.load({"d1"}));
  game.store.cutAfter = 100;
  game.store.slow = 50;
  LoadManager::LoadAssetBundle("d2", {.runInBackground = true});
  game.soon([&] { return game.store.asked["Android/d2"] > 0; });
  game.pass();
  game.kill();
  game.store.cutAfter = 0;
  game.store.slow = 0;
  game.store.asked.clear();
  game.start();
  REQUIRE(game.ready());
  CHECK(game.load({"d1", "d2"}));
  CHECK(game.value("d2") == "2");
  CHECK(!game.store.asked.contains("Android/d1"));
  CHECK(game.store.asked["Android/assetbundleinfo"] == 0);
}

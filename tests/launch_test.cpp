// From the first frame to the opening, with the game's own launch scene and a service whose answers the test sets.
#include <chrono>
#include <thread>

#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "assets/UpdateTestingUI.h"
#include "assets/packageOffer.h"
#include "engine/io/httpserver.h"
#include "engine/io/prefs.h"
#include "engine/scene/messages.h"
#include "engine/scene/scenes.h"
#include "framework/start.h"
#include "launch/Launch.h"
#include "launch/LaunchAnimation.h"
#include "launch/LaunchBundleUpdates.h"
#include "launch/PlayNewUserPlot.h"
#include "launch/SceneOpenController.h"
#include "launch/managers.h"
#include "net/SocketServer.h"
#include "platform/KestruneSDK.h"
#include "services/GameVO.h"
#include "tests/launch.h"
#include "tests/stage.h"
#include "ui/views/UISceneLoader.h"

namespace {

// Runs the launch scene against a web server in the same process, which answers the admission
// request, says where the bundles are and serves them from the build folder. A test sets reply,
// status or where, calls begin and then waits with soon, which alternates between serving requests
// and stepping the loop. The string asked records the order of the requests, so a test can count
// retries. Much of the launch's state is static, so forget runs both before and after a test. The
// later tests leave out the launch scene and use the managers or single components directly.
struct Start : Stage {
  Start() {
    setenv("WALLMARCH_DATA", (folder / "player").c_str(), 1);
    setenv("WALLMARCH_PACKAGE", "build/content/package", 1);
    // The answer is built from status and reply at the time of the request, so a test can change
    // them between two attempts. A request without a device id is recorded as a question mark and
    // fails the comparisons with asked.
    web.on("/quillan2/gm/editor/firstApp.php", [this](const HttpCall& call) {
      asked += call["deviceid"].empty() ? "?" : "play ";
      return HttpAnswer{status, reply};
    });
    web.on("/quillan2/cdn/GG.php", [this](const HttpCall&) { return asked += "where ", HttpAnswer{200, where.dump()}; });
    web.folder("/bundles/", "build/content");
    GlobalData::I()->SetServer(ServerVo(web.url().substr(0, web.url().size() - 1)));
    // The loop must be emptied before the managers start, not after, since clearing it later would
    // undo what they set up there.
    forget();
    startManagers();
    startLaunchManagers();
  }
  ~Start() {
    forget();
    // Preferences and GlobalData outlive the fixture. Without these two lines the settings of one
    // test would reach the next.
    prefs().set("network", "wifi");
    GlobalData::I()->DownSizeTip = 10;
    setenv("WALLMARCH_DATA", dataBefore.c_str(), 1);
    setenv("WALLMARCH_PACKAGE", packageBefore.c_str(), 1);
  }
  void begin() { REQUIRE(LoadManager::LoadBuiltInLevel("Launch")); }
  template <class Done> bool soon(Done done, double seconds = 120) {  // enough for a busy machine
    const auto begun = std::chrono::steady_clock::now();
    // Time is real time here. The condition is asked before the first step, so one that holds
    // already returns true without moving the game.
    for (double now = 0, before = 0; !done(); std::this_thread::sleep_for(std::chrono::microseconds(200)), before = now) {
      now = std::chrono::duration<double>(std::chrono::steady_clock::now() - begun).count();
      if (now > seconds) return false;
      web.serve();
      // A pause of 3 ms gives a step of .012. A pause of 10 ms would give .04 and is cut to .02,
      // so after a stall the game falls behind instead of jumping ahead.
      loop.step(std::clamp((now - before) * 4, .001, .02));  // about four times as fast as real time, so that the network keeps up
    }
    return true;
  }
  bool asks() {
    return soon([] { return UIViewManager::HasPanelActiv("TipDialogTop") || UIViewManager::HasPanelActiv("TipDialog"); });
  }
  // This reads the top dialog only. The question about mobile data appears in TipDialog, for which
  // asks() returns true as well.
  std::string says() { return play("text TipDialogTop"); }
  bool opens() {
    return soon([] { return bool(loop.find("Opening")); });
  }

  HttpServer web;
  int status = 200;
  std::string reply = R"({"code": "0", "loadTxt": "1", "accountChg": "0", "bplc": 3})", asked;
  // This calls web.url, so it has to be declared after web.
  Json where{{"code", 0}, {"url", web.url("/bundles/")}, {"tipUp", 0}};

 private:
  static void forget() {
    loop.clear();
    loop.destroyEnded();
    Launch::isEnterGame = Launch::CanPlay = KestruneSDK::inited = AssetBundleUpdate::IsInitialize = AssetBundleUpdate::IsInInitialize =
        false;
    // These three are true at the start of a launch, unlike the flags above. The first test checks
    // that the launch has turned isShowBtnChange off.
    Launch::isShowBtnChange = UpdateTestingUI::showLoad = LoadProgressUI::showLoad = true;
    AssetBundleUpdate::downloadURLURLResponse = nullptr;
    AssetBundleUpdate::wwwRefInfoDict.clear();
    LoadedAssetBundle::ReferencedDict.clear();
    AssetBundleManager::assetInfos.clear();
  }
  Folder folder;
  // Copied before the constructor's body sets the variables to the test's own folders. Both must
  // exist, as in Started.
  std::string dataBefore = getenv("WALLMARCH_DATA"), packageBefore = getenv("WALLMARCH_PACKAGE");
};

}  // namespace

TEST_CASE_FIXTURE(Start, "an admitted player reaches the opening, with everything that the game needs") {
  begin();
  // 3 << 20 is 3,145,728 bytes. Waiting for that much puts the picture in the middle of the
  // download.
  REQUIRE(soon([] { return Launch::I()->assetBundleUpdate->currentNetDownloadSize > 3 << 20; }));
  shot("launch-update");
  REQUIRE(opens());
  // One request of each kind, so nothing was asked twice on the way.
  CHECK(asked == "play where ");
  CHECK(!Launch::isShowBtnChange);
  // The 3 is the bplc of the default reply.
  CHECK(GlobalData::I()->BattlePreLoadCount() == 3);
  CHECK(GlobalData::ChangeBundleData());  // updates include the settings
}

TEST_CASE_FIXTURE(Start, "while the realm is closed the player reads why, and nothing else happens") {
  reply = R"({"code": "1", "msg": "The bridges are being mended until noon."})";
  begin();
  REQUIRE(asks());
  shot("launch-closed");
  CHECK(says().find("until noon") != std::string::npos);
  // Neither button may be pressed here: play throws when it can't do the click.
  CHECK_THROWS(play("click TipDialogTop/btnEnter"));
  CHECK_THROWS(play("click TipDialogTop/btnCancel"));
  // The negated wait lets the game run for a full second and fails if it goes on or closes the
  // dialog in that time.
  CHECK(!soon([] { return Launch::CanPlay || !UIViewManager::HasPanelActiv("TipDialogTop"); }, 1));
  CHECK(asked == "play ");
}

TEST_CASE_FIXTURE(Start, "a service that can't be reached is asked three times, then the player decides") {
  status = 503;
  begin();
  REQUIRE(asks());
  shot("launch-unreachable");
  // The dialog comes after the third failed attempt, not after the first.
  CHECK(asked == "play play play ");
  CHECK(says().find("Code:503") != std::string::npos);
  takeErrors();
  status = 200;
  // The status is good now but the body isn't JSON. That counts as a failure too, so three more
  // attempts follow and asked reaches six.
  reply = "<html>";
  play("click TipDialogTop/btnEnter");
  // Waiting for the count first keeps asks() from being satisfied by the dialog that was just
  // answered.
  REQUIRE(soon([&] { return asked == "play play play play play play "; }));
  REQUIRE(asks());
  // An object without a code is enough to be admitted.
  reply = "{}";
  play("click TipDialogTop/btnEnter");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "an interrupted update continues by itself, and asks the player after several failures") {
  begin();
  REQUIRE(soon([] { return AssetBundleUpdate::IsInitialize; }));
  // From here on the bundles are missing, although the update has already initialised. This is how
  // the connection is interrupted.
  web.folder("/bundles/", "nowhere");
  // At least two attempts have failed by now, and the next line checks that the player hasn't been
  // bothered yet.
  REQUIRE(soon([] { return Launch::I()->assetBundleUpdate->net.vain > 1; }));
  CHECK(!UIViewManager::HasPanelActiv("TipDialogTop"));
  REQUIRE(asks());
  shot("launch-broken");
  takeErrors();
  // The files must be back before the click, or the new attempt would fail as well.
  web.folder("/bundles/", "build/content");
  play("click TipDialogTop/btnEnter");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "an update that can't be opened is started again once, and then the player is told") {
  // Two bundles arrive with the wrong bytes. The second "where" in asked shows the automatic
  // restart.
  web.instead["Android/town/scene_pick"] = "the next version";
  web.instead["Android/db"] = "the next version";
  begin();
  REQUIRE(soon([&] { return asked == "play where where "; }));
  // One bundle is repaired and the other stays broken, so the second round fails too. It must lead
  // to the dialog and not to a third "where".
  web.instead.erase("Android/db");
  REQUIRE(soon([&] { return asked == "play where where "; }));
  REQUIRE(asks());
  shot("launch-unopened");
  takeErrors();
  web.instead.clear();
  play("click TipDialogTop/btnEnter");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "when there is neither an update nor a new package the player reads why") {
  where.set("tipUp", 2);
  where.set("content", "The smiths are still at it.");
  begin();
  REQUIRE(asks());
  CHECK(says().find("still at it") != std::string::npos);
  where.set("content", "");
  // With tipUp still 2 but no content from the service, the game has to show a text of its own.
  play("click TipDialogTop/btnEnter");
  // The panel is looked for first because says() reads from it, and it may be closed for a moment
  // after the click.
  CHECK(soon([&] { return UIViewManager::HasPanelActiv("TipDialogTop") && says().find("where to find the update") != std::string::npos; }));
  where.set("tipUp", 0);
  play("click TipDialogTop/btnEnter");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "without the list of new files the update starts again by itself, and then asks the player") {
  web.folder("/bundles/", "nowhere");
  begin();
  REQUIRE(asks());
  shot("launch-no-lists");
  takeErrors();
  web.folder("/bundles/", "build/content");
  play("click TipDialogTop/btnEnter");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "a large download over mobile data waits for the player's consent") {
  prefs().set("network", "4g");
  reply = R"({"loadTxt": "1", "download": 0.5})";
  begin();
  REQUIRE(asks());
  shot("launch-mobile");
  // For half a second db must not appear among the cached bundles, which shows that the download
  // hasn't begun before the consent.
  CHECK(!soon([] { return AssetBundleManager::GetAssetCaching("db"); }, .5));
  play("click TipDialog/btnEnter");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "without an opening film the launch doesn't wait for its end") {
  // The other replies in this file that let the player in with a film have loadTxt 1; here it is
  // 0.
  reply = R"({"loadTxt": "0"})";
  begin();
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "a new package is offered, and the player can continue without it if it is optional") {
  const Json offer{
      {"tipUp", 1}, {"ignoreBtn", 1}, {"title", "A new wall"}, {"content", "Version 2 is out."}, {"urlUp", "https://wall.example"}};
  // The offer is added to the default answer, so code and url stay and the update can go on after
  // Later is pressed.
  for (const auto& [key, value] : offer.members()) where.set(key, value);
  begin();
  REQUIRE(soon([] { return bool(loop.findAny<UpdataPackageUI>()); }));
  CHECK(!soon([&] { return play("shown Launch/State") == "true"; }, 1));  // the launch waits for the player's choice
  shot("launch-package");
  play("click Package/Later");
  CHECK(opens());
}

TEST_CASE_FIXTURE(Start, "a package that is offered as a file is downloaded, and an interrupted download continues") {
  // The halves differ, so a download that resumed at the wrong place or joined the parts in the
  // wrong order would not equal the package.
  const std::string package = std::string(3000, 'a') + std::string(3000, 'b'), url = web.url("/wallmarch.apk");
  std::string range;
  web.on("/wallmarch.apk", [&](const HttpCall& call) -> HttpAnswer {
    // The handler sends the second half whatever range is asked for, so the range itself is kept
    // and compared below.
    range = call.header("Range");
    return {.status = 206, .body = package.substr(3000), .headers = {"Content-Range: bytes 3000-5999/6000"}};
  });
  // An interrupted download consists of the partial file and the count of its bytes under the
  // address. Both say 3000, so the game should ask for bytes=3000-.
  writeFile(dataFile("install.apk.part"), package.substr(0, 3000));
  prefs().set(url + "ProcessedBytes", "3000");
  where.set("tipUp", 1);
  where.set("urlUp", url);
  begin();
  REQUIRE(soon([] { return bool(loop.findAny<UpdataPackageUI>()); }));
  play("click Package/Get");
  REQUIRE(soon([&] { return play("shown PackageDownload/installRoot") == "true"; }));
  shot("launch-package-fetched");
  CHECK(range == "bytes=3000-");
  CHECK(readFile(dataFile("install.apk")) == package);
  // The count is removed at the end, or a later download from this address would start in the
  // middle.
  CHECK(!prefs().has(url + "ProcessedBytes"));

  play("close PackageDownload");
  play("gone PackageDownload");
  // Nothing is served at this path, so the server answers 404 and the error panel is shown instead
  // of the install panel.
  downloadPackage(web.url("/gone.apk"));
  REQUIRE(soon([&] { return play("shown PackageDownload/errorRoot") == "true"; }));
  CHECK(play("text PackageDownload/textError") == "The server refused gone.apk. Status: 404-Not Found");
}

TEST_CASE_FIXTURE(Start, "a server that restarts at another port is found, unless the player has set a port") {
  // The reply is set before seek runs, because seek may cause the request. The result is true once
  // the game has been told this port.
  const auto finds = [&](int port, auto seek) {
    reply = Json{{"code", "0"}, {"worldPort", port}}.dump();
    seek();
    return soon([&] { return GameVO::toldPort == port; });
  };
  const auto comesBack = [&] { begin(); };  // the launch runs again after a game
  const auto reconnects = [&] {             // the player presses "Reconnect" on the cover
    askRetry("The line is lost.", "Reconnect");
    REQUIRE(asks());
    play("click TipDialogTop/btnEnter");
    // These steps don't call web.serve, so the question about the port stays unanswered for half a
    // second of game time. The game has to wait for the answer and not connect meanwhile.
    for (int i = 0; i < 50; ++i) loop.step(.01);
    CHECK(!SocketServer::isWaiting());  // the game doesn't try the old port, where nothing answers
  };
  Launch::isEnterGame = true;
  // 0 means that the player has set no port, so WorldPort() gives the port that the service told.
  GlobalData::I()->worldPort = 0;
  REQUIRE(finds(6011, comesBack));
  CHECK(GameVO::WorldPort() == 6011);
  REQUIRE(finds(6012, reconnects));
  CHECK(GameVO::WorldPort() == 6012);
  CHECK(soon(SocketServer::isWaiting));
  // The service's 6013 still arrives in toldPort, but the player's 6001 wins in WorldPort().
  GlobalData::I()->worldPort = 6001;
  REQUIRE(finds(6013, comesBack));
  CHECK(GameVO::WorldPort() == 6001);
  SocketServer::Reset();
}

// --- the launch's managers, and the opening

TEST_CASE_FIXTURE(Start, "a zone's message sets the addresses that it names, and leaves the others unchanged") {
  GlobalData& settings = *GlobalData::I();
  // The message below doesn't name photonIP, so its old value is kept for the comparison.
  const std::string before = settings.photonIP();
  messages.send("m_26", Json{{"appIp", "10.0.0.7"}, {"masterPort", 77}});
  CHECK(settings.appIp() == "10.0.0.7");
  CHECK(settings.masterPort() == 77);
  CHECK(settings.photonIP() == before);
}

namespace {
// A component whose method gives a known number, 5, so that the effect of a patch can be read from
// the result.
struct TollHouse : Component {
  int toll = 5;
  int pay() { return toll; }
};
DESCRIBE("test.TollHouse", TollHouse, void, toll, pay);
}  // namespace

TEST_CASE("patches in an update change the game, and disappear with the next update") {
  Started game;
  // Plays one update: it replaces the patches, publishes, restarts the game and returns what pay
  // gives, followed by the names of the loaded patches. The old folder is removed first, or the
  // patches of the last update would be packed again.
  const auto brings = [&](const std::map<std::string, std::string>& patches) {
    removeFile(game.folder / "content/patches");
    for (const auto& [name, chunk] : patches) game.write("patches/" + name, chunk);
    game.publish();
    game.kill();
    // This comes after kill, which clears the loop, and before start, so that the manager is there
    // when the update runs.
    HotfixManager::CreateInstance(true);
    game.start();
    REQUIRE(game.ready());
    messages.send("m_006");
    // The result of the wait isn't checked: if a patch is missing, the returned text shows it.
    game.soon([&] { return HotfixManager::I()->patchAssemblys.size() == patches.size(); });
    const Ref<TollHouse> gate = create("gate")->add<TollHouse>();
    // The method is called by its name, the same name that the patch gives.
    return call(*gate, "pay", {}).text() + " " + join(HotfixManager::I()->patchAssemblys, " ");
  };
  const std::string free = "patch('test.TollHouse', 'pay', function() return 0 end)";
  const std::string half = "patch('test.TollHouse', 'pay', function(self, original) return original() * 2 end)";
  // Gate.toll.lua is listed as Gate, without the rest of its name.
  CHECK(brings({{"Gate.toll.lua", free}, {"Other.lua", "log('here')"}}) == "0 Gate Other");
  // 5 * 2 is 10. If the first patch were still in force below this one, the result would be 0.
  CHECK(brings({{"Gate.lua", half}}) == "10 Gate");
}

TEST_CASE("a new player's first hero is created after the login scene has closed") {
  Start start;
  scenes.loadNow("Login", Json{{"children", Json::list()}}, false);
  bool made = false;
  PlayNewUserPlot(true, {forever(), [&] { made = true; }});
  // The callback must come, and by then Login must have given way to Empty.
  REQUIRE(start.soon([&] { return made; }));
  CHECK(join(scenes.open(), " ") == "Empty");
  takeErrors();  // drops the errors about the loading screen, which only the launch loads
}

TEST_CASE_FIXTURE(Start, "a player who left during the first fight begins it again once the files of all battles are loaded") {
  const Kept kept{battlePreloaded, CoverGoFight};
  // Static, so that the two functions below can use them without a capture.
  static bool isLoaded = false, fights = false;
  battlePreloaded = [] { return isLoaded; };
  CoverGoFight = [](bool) { return fights = true; };
  GoTeachFight();
  wait(1);
  // A second has passed with the files still missing, so the fight must not have begun.
  CHECK(!fights);
  isLoaded = true;
  wait(1);
  CHECK(fights);
}

TEST_CASE_FIXTURE(Start, "the opening ends when both its animation and the update are finished") {
  const Ref<SceneOpenController> opening = create("opening")->add<SceneOpenController>();
  opening->ani = opening->object().add<Animator>();
  opening->ani->animation = make<Animation>();
  // Two seconds are enough for the update's part. The scene may still not change, because the
  // animation hasn't reported its end.
  wait(2);
  CHECK(opening->isDownEnd);
  CHECK(!opening->isChangeScene);
  opening->PlayAnimationEnd();
  CHECK(opening->isChangeScene);
  takeErrors();
}

/*
 * Runs the game's loader against a test server, and checks which bundles are open, what is shown
 * and what is reported after each step. Downloads and callbacks move on only while frames run, so
 * a check that follows a request directly tests an immediate answer, and the others wait with
 * soon(). Bundles are held by groups, keys or cells, and many cases follow one from its request to
 * the release by its last holder. The structures below start the game and take the place of the
 * phone.
 */
#include <sys/resource.h>
#include <csignal>

#include "assets/AssetBundleMBController.h"
#include "assets/LoadProgressUI.h"
#include "assets/UpdateTestingUI.h"
#include "assets/package.h"
#include "engine/draw/display.h"
#include "engine/interface/screen.h"
#include "engine/io/device.h"
#include "tests/launch.h"
#include "ui/views/UIViewSwitcher.h"

namespace {
// Has the game running before the test's first line. If it doesn't get ready, REQUIRE ends the
// test here.
struct Ready : Started {
  Ready() {
    start();
    REQUIRE(ready());
  }
  static bool open(const std::string& name) { return AssetBundleManager::LoadedAssetBundles.contains(name); }
};
// Registers itself as the device for as long as it lives. The destructor has to take it back,
// since the object lies on the test's stack and later tests would use a dead pointer.
struct Phone : Device {  // on mobile data
  Phone() { setDevice(this); }
  ~Phone() { setDevice(nullptr); }
  std::string network() override { return net; }
  std::string net = "4g";
};
struct AssetsCell : AssetBundleMBController {
  Ref<Image> image;
};
DESCRIBE("AssetsCell", AssetsCell, AssetBundleMBController, image);

// The picture sits on a child of the cell's object, so destroying the cell's object takes both
// away.
Ref<AssetsCell> newCell() {
  const Ref<SceneObject> object = create("cell");
  const Ref<AssetsCell> cell = object->add<AssetsCell>();
  cell->image = create("image", object)->add<Image>();
  return cell;
}
}  // namespace

TEST_CASE("a bundle stays open as long as a group holds it") {
  Ready game;
  REQUIRE(game.load({"d1", "needy"}, "a"));
  REQUIRE(game.load({"d1"}, "b"));
  // Group b asks twice, but holds the bundle once: a single release of the group is enough.
  REQUIRE(game.load({"d1"}, "b"));
  LoadManager::UnloadAssetBundleGroup("b");
  CHECK(game.open("d1"));
  // An empty group name releases nothing that a named group holds.
  LoadManager::UnloadAssetBundle("d1", "", {});  // group a still holds it
  CHECK(game.open("d1"));
  LoadManager::UnloadAssetBundleGroup("a");
  CHECK_FALSE(game.open("d1"));
  CHECK_FALSE(game.open("needy"));
  CHECK_FALSE(game.open("d2"));

  // Loaded without a group, d3 has no holder, and is what the next call clears away. d4 belongs to
  // c and stays.
  REQUIRE(game.load({"d3"}, ""));
  REQUIRE(game.load({"d4"}, "c"));
  LoadManager::UnloadAllEmptyGroupAssetBundle({});
  CHECK_FALSE(game.open("d3"));
  CHECK(game.open("d4"));

  int calls = 0;
  // For an open bundle there is nothing to wait for: the callback runs within the call, and no
  // update is returned. The new group still becomes a holder.
  CHECK_FALSE(LoadManager::LoadAssetBundle("d4", {.group = "d", .onCompleted = {forever(), [&] { ++calls; }}}));  // already open
  CHECK(calls == 1);
  CHECK(LoadManager::IsInGroup("d4", "d"));
}

TEST_CASE("a bundle that was damaged on the device is downloaded again") {
  Ready game;
  REQUIRE(game.load({"d1"}, "a"));
  LoadManager::UnloadAssetBundleGroup("a");
  // The bundle must be closed first; an open one would be served from memory, and the damaged file
  // would never be read.
  REQUIRE_FALSE(game.open("d1"));
  writeFile(DownloadCache::file("d1", AssetBundleManager::GetAssetHash128("d1")), "rubbish");
  CHECK(game.load({"d1"}, "a"));
  CHECK(game.value("d1") == "1");
  CHECK(takeErrors().size() == 1);  // the damage is reported
}

TEST_CASE("two simultaneous downloads of the same bundle both succeed") {
  Ready game;
  const std::string source = dataFile("source"), version(32, 'a');
  writeFile(source, "bundle");
  // Both start before either has finished, and both have the same file in the cache as their goal.
  const Ref<Download> first = Download::toCache(source, "twice", version, ""), second = Download::toCache(source, "twice", version, "");
  while (!first->isDone()) loop.step(0);
  removeFile(source);  // the second download doesn't need the source
  while (!second->isDone()) loop.step(0);
  // Joined, the two errors are empty only if neither download failed.
  CHECK(first->error + second->error == "");
  CHECK(readFile(DownloadCache::file("twice", version)) == "bundle");
}

TEST_CASE("a recently read asset stays available without its bundle") {
  Ready game;
  REQUIRE(game.load({"d1"}, "a"));
  const auto asset = LoadManager::GetBundleAsset<DataAsset>("d1", "asset");
  // The case of the letters in an asset's name doesn't matter, but an empty name or the wrong type
  // finds nothing.
  CHECK(LoadManager::GetBundleAsset<DataAsset>("d1", "ASSET"));
  CHECK(LoadManager::GetBundleAsset<DataAsset>("d1", "asset") == asset);
  CHECK_FALSE(LoadManager::GetBundleAsset<DataAsset>("d1", ""));
  CHECK_FALSE(LoadManager::GetBundleAsset<TextAsset>("d1", "asset"));
  LoadManager::AddLoadRef({"d1"}, "holder");
  // Closes the bundle, but leaves the assets already read from it alive.
  LoadManager::UnloadAssetBundle("d1", "a", {.unloadAllLoadedObjects = false});
  CHECK_FALSE(game.open("d1"));
  loop.step(.1);
  CHECK(LoadManager::GetBundleAsset<DataAsset>("d1", "asset") == asset);
  // Half a second after the bundle was closed, the asset can no longer be had by name, although
  // this test still holds a reference to it.
  loop.step(.4);
  CHECK_FALSE(LoadManager::GetBundleAsset<DataAsset>("d1", "asset"));

  LoadManager::AddLoadRef({"d2"}, "holder");
  REQUIRE(game.load({"d2"}, "a"));
  REQUIRE(LoadManager::GetBundleAsset<DataAsset>("d2", "asset"));
  LoadManager::UnloadAssetBundle("d2", "a", {.unloadAllLoadedObjects = false});
  CHECK(LoadManager::GetBundleAsset<DataAsset>("d2", "asset"));
  // No time passes here, unlike above, so it is the change of scene that makes the asset
  // unavailable.
  scenes.loadNow("next", {}, false);  // a new scene drops all assets
  CHECK_FALSE(LoadManager::GetBundleAsset<DataAsset>("d2", "asset"));
}

TEST_CASE("each request for an asset gets one answer, even if there is no such asset") {
  Ready game;
  int good = 0, bad = 0;
  REQUIRE(game.load({"d1"}));
  const auto count = [&](const Ref<DataAsset>& asset) { ++(asset ? good : bad); };
  // The bundle is open, so the answer comes within the call, as the check without a frame in
  // between shows. The same holds for an unknown asset or bundle.
  LoadManager::GetBundleAsset<DataAsset>("d1", "asset", {forever(), count});
  CHECK(good == 1);
  LoadManager::GetBundleAsset<DataAsset>("d1", "nothing", {forever(), count});
  LoadManager::GetBundleAsset<DataAsset>("nowhere", "asset", {forever(), count});
  CHECK(bad == 2);
  LoadManager::GetBundleAsset<DataAsset>("d2", "asset", {forever(), count});  // never downloaded
  // d2 is known but not open. Its answer takes some frames, and is null too.
  CHECK(game.soon([&] { return bad == 3; }));
}

TEST_CASE("a cell shows the picture requested last, and releases its bundles when it is destroyed") {
  Ready game;
  const Ref<AssetsCell> cell = newCell(), other = newCell();
  int called = 0;
  // The amounts tell the callbacks apart: a sum of 1 means that the second ran once and the first,
  // whose picture was replaced, not at all.
  cell->SetImageBundleSprite(cell->image, "d1", "a", {cell.get(), [&] { called += 100; }});
  cell->SetImageBundleSprite(cell->image, "d2", "b", {cell.get(), [&] { called += 1; }});
  other->SetImageBundleSprite(other->image, "d3", "c");
  const std::string group = cell->assetID(), closed = other->assetID();
  CHECK(group.size() == 36);
  // The request is already on its way. The store is still asked for d3, but with its cell gone,
  // the bundle must not stay open.
  destroy(Ref<SceneObject>(&other->object()));  // closed while it loads
  CHECK(game.soon([&] { return called && game.open("d1") && game.open("d2"); }));
  CHECK(called == 1);
  CHECK(cell->image->picture == "d2/b");
  CHECK(game.soon([&] { return game.store.asked["Android/d3"] && !game.open("d3") && AssetBundleManager::InProgressOperations.empty(); }));

  // Two requests by another way for the same image: both bundles are loaded, and again the later
  // picture wins.
  AssetBundleTrack::GetSetImageSprite(cell->image, "d4", "x");
  AssetBundleTrack::GetSetImageSprite(cell->image, "d5", "y");
  CHECK(game.soon([&] { return game.open("d4") && game.open("d5") && cell->image->picture == "d5/y"; }));
  destroy(Ref<SceneObject>(&cell->object()));
  game.pass();
  // The cell held the bundles of replaced pictures too, such as d1 and d4, and all four are closed
  // with it.
  for (const char* name : {"d1", "d2", "d4", "d5"}) CHECK_FALSE(game.open(name));
}

TEST_CASE("with many pictures loaded, those that are no longer shown release their bundles") {
  Started game(101);
  game.start();
  REQUIRE(game.ready());
  // Answers 0 while anything is still loading, so that a number reached on the way isn't taken for
  // the final one.
  const auto open = [] { return AssetBundleManager::InProgressOperations.empty() ? AssetBundleManager::LoadedAssetBundles.size() : 0; };
  for (int i = 1; i <= 100; ++i) pictureAbout("d" + text(i) + "/x");
  CHECK(game.soon([&] { return open() == 100; }));
  // For 61 seconds nobody asks for a picture, so all hundred count as no longer shown.
  for (int second = 0; second < 61; ++second) loop.step(1);
  // Asking again renews d1. When d101 joins it, the other 99 are released, and two bundles remain.
  pictureAbout("d1/x");  // this one is still on the screen
  pictureAbout("d101/x");
  CHECK(game.soon([&] { return open() == 2; }));
}

TEST_CASE("a view can try again after a bundle failed") {
  Ready game;
  const Ref<AssetsCell> cell = newCell();
  // The store sends this in place of the real bundle until the entry is cleared.
  game.store.instead["Android/d1"] = "rubbish";
  int called = 0;
  cell->SetImageBundleSprite(cell->image, "d1", "a", {cell.get(), [&] { ++called; }});
  // The callback runs after a failure as well, so a view that waits for it isn't left waiting. The
  // image stays empty.
  CHECK(game.soon([&] { return called == 1; }));
  CHECK(cell->image->picture == "");
  game.store.instead.clear();
  // The same request succeeds now, so the failure wasn't remembered against the bundle.
  cell->SetImageBundleSprite(cell->image, "d1", "a");
  CHECK(game.soon([&] { return cell->image->picture == "d1/a"; }));
}

TEST_CASE("a download that a restart of the game interrupted can be requested again") {
  Started game;
  game.start();
  REQUIRE(game.ready());
  int failed = 0;
  const BundlesLoaded bad{forever(), [&] { ++failed; }};
  // A silent store keeps the download unfinished, so that the restart surely interrupts it.
  game.store.silent = true;
  LoadManager::LoadAssetBundle("d3", {.onFailed = bad, .runInBackground = true});
  game.pass();
  game.store.silent = false;
  game.update->ResetInit({}, "");
  REQUIRE(game.ready());
  // The one who asked before the restart is told of the failure, and only once.
  CHECK(failed == 1);
  CHECK(game.load({"d3"}));
}

TEST_CASE("a full disk and a lost connection are reported, and the player decides when to continue") {
  Ready game;
  // Does the same for each cause: waits for the report, checks that nothing has completed, removes
  // the cause with mend, and then gives the player's consent. The bundle must arrive after that
  // without a new request.
  const auto failing = [&](auto mend) {
    bool told = false, done = false;
    const Ref<AssetBundleUpdate> update =
        LoadManager::LoadAssetBundle("d1", {.group = "x", .onCompleted = {forever(), [&] { done = true; }}, .runInBackground = true});
    update->OnDownloadNetWWWsError.add(forever(), [&](AssetBundleUpdate&) { told = true; });
    CHECK(game.soon([&] { return told; }));
    CHECK(update->currentNetDownloadSize == 0);  // nothing of the bundle is stored yet, so it still needs all its space
    CHECK_FALSE(done);
    mend();
    update->DownloadErrorNetWWWs();
    update->downloadNetErrorWWWs = true;
    CHECK(game.soon([&] { return done; }));
    CHECK(game.soon([&] { return game.value("d1") == "1"; }));
  };
  SUBCASE("full disk") {
    rlimit before;
    getrlimit(RLIMIT_FSIZE, &before);
    // Writing beyond the limit raises SIGXFSZ, which would end the process. Ignored, it lets the
    // write fail with an error instead, much as on a full disk.
    signal(SIGXFSZ, SIG_IGN);
    // Half the bundle's size, so the file can't be completed. The hard limit stays as it was,
    // because a process without privileges couldn't raise it again afterwards.
    const rlimit small{rlim_t(fileSize(game.folder / "out/Android/d1") / 2), before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &small);
    game.store.cutAfter = 0;
    game.store.slow = 20;
    failing([&] { setrlimit(RLIMIT_FSIZE, &before); });
  }
  SUBCASE("silent server") {
    game.store.silent = true;
    failing([&] { game.store.silent = false; });
  }
}

TEST_CASE("the loading bar combines all running tasks, and never finishes before its phase ends") {
  Ready game;
  const Ref<LoadProgressUI> screen = create("screen")->add<LoadProgressUI>();
  screen->txtPro = create("part", &screen->object())->add<Text>();
  using Info = LoadingProgressInfo;
  // This task counts only up to .5, while the two levels below count up to 1 each.
  const auto half = screen->AddHandle(Info::Custom, {}, {}, .5f);
  for (int i = 0; i < 2; ++i) {
    const auto level = screen->AddHandle(Info::Level);
    level->levelAsync = make<SceneLoading>();
    level->levelAsync->progress = 1;
  }
  half->SetCustomProgress(.25f);
  int done = 0;
  CHECK(screen->StartProgress({}, {forever(), [&] { ++done; }}, -1));
  // Done are .25 + 1 + 1 = 2.25 of .5 + 1 + 1 = 2.5, which is 90%.
  CHECK(screen->txtPro->text == "90%");
  // A lower value than before is ignored, so the bar never moves backwards.
  half->SetCustomProgress(.2f);
  CHECK(half->CustomProgress() == .25f);
  // Moves from .25 to the full .5 within a second. The sixty steps of .02 below allow 1.2 seconds
  // for it.
  half->SetCustomProgress(.25f, .5f, 1);
  for (int i = 0; i < 60 && !done; ++i) loop.step(.02);
  CHECK(done == 1);
  CHECK_FALSE(screen->object().activeSelf());

  // Begin keeps the phase open: the bar may reach 100%, but the callback waits for EndBegin.
  screen->Begin();
  screen->AddHandle(Info::Custom)->SetCustomProgress(1);
  screen->StartProgress({}, {forever(), [&] { ++done; }}, -1);
  loop.step(.02);
  CHECK(screen->txtPro->text == "100%");
  CHECK(done == 1);
  screen->EndBegin();
  loop.step(.02);
  CHECK(done == 2);
}

TEST_CASE("scenes change by way of an empty one, and built-in resources are shared") {
  Ready game;
  game.write("scenes/town/gate.yaml", "Gate: {children: [{name: Wall}]}\n");
  game.write("resources/thing.yaml", "a: {value: 1}\n");
  game.write("resources/scenes.yaml", "Launch: {children: [{name: Logo}]}\nEmpty: {children: []}\n");
  game.publish();
  game.kill();
  // The path is set between the end of one run and the start of the next, so that the new run
  // finds the resources just published.
  setenv("WALLMARCH_PACKAGE", (game.folder / "out/./package").c_str(), 1);
  game.start();
  REQUIRE(game.ready());
  int loaded = 0;
  LoadManager::LoadLevelAsync(0, {.action = {forever(), [&] { ++loaded; }}});
  CHECK(game.soon([&] { return loaded; }));
  CHECK(loop.find("Launch/Logo"));
  REQUIRE(game.load({"town/gate"}));
  LoadManager::CreateInstance(true)->run(LoadManager::LoadBundleLevelAsync("town/gate", "Gate", Callback<float>()));
  // Gate must be the only open scene, which shows that the first one was closed on the way.
  CHECK(game.soon([&] { return loop.find("Gate/Wall") && scenes.open() == BundleNames{"Gate"}; }));
  CHECK_FALSE(loop.find("Launch/Logo"));
  CHECK(loop.scene->name == "Gate");

  int each = 0, all = 0;
  const LoadManager::Resources how{.key = "k1", .action = {forever(), [&] { ++each; }}, .allCompletedAction = {forever(), [&] { ++all; }}};
  const auto first = LoadManager::LoadResourcesAsync<DataAsset>({"thing/a"}, how),
             second = LoadManager::LoadResourcesAsync<DataAsset>({"thing/a", "nothing"}, how);
  // Both calls share one request for the same resource.
  CHECK(first[0] == second[0]);
  loop.step(.02);
  // The first call names one resource and the second two, which makes three answers, the unknown
  // one included. The closing callback runs once for each call.
  CHECK(each == 3);
  CHECK(all == 2);
  const auto thing = LoadManager::GetResources<DataAsset>("thing/a", "k2");
  REQUIRE(thing);
  // The resource is held under two keys, so giving up k1 leaves it loaded, and giving up k2 as
  // well lets it go.
  LoadManager::UnloadAsset(thing, "k1", true);
  CHECK(LoadManager::IsExit<DataAsset>("thing/a"));
  LoadManager::UnloadAsset(thing, "k2", true);
  CHECK_FALSE(LoadManager::IsExit<DataAsset>("thing/a"));
}

TEST_CASE("the player is asked before a large download over mobile data") {
  // Stands before the game so that it is destroyed after it: the game has a device until its end.
  Phone phone;
  Ready game;
  const struct {
    const char* net;
    int bytes;
    bool asked;
  } cases[] = {{"4g", 10 << 20, false}, {"4g", (10 << 20) + 1, true}, {"wifi", 50 << 20, false}};
  for (const auto& [net, bytes, asked] : cases) {
    phone.net = net;
    const Ref<UpdateTestingUI> screen = create("screen")->add<UpdateTestingUI>();
    screen->tip1 = create("question", &screen->object(), false);
    // The round before left the consent given, which would hide whether this one asks.
    game.update->downloadNetworkYes = false;
    game.update->newDownloadFromNetworkSize = bytes;
    screen->run(screen->WaitClick(game.update));
    loop.step(.02);
    CHECK(screen->tip1->activeSelf() == asked);
    // Where no question is shown, the consent is there at once; otherwise it comes with the click.
    CHECK(game.update->downloadNetworkYes == !asked);
    if (asked) screen->ClickYes();
    loop.step(.02);
    CHECK(game.update->downloadNetworkYes);
    destroy(Ref<SceneObject>(&screen->object()));
  }
}

TEST_CASE("a battle's download starts without a question, any other waits for the answer") {
  Phone phone;
  Ready game;
  game.write("resources/Prefabs/UpdateTesting.yaml",
             "UpdateTestingNetAssetUI: {components: {UpdateTestingUI: {tip1: Question}}, children: [{name: Question, active: false}]}\n");
  game.publish();
  game.kill();
  setenv("WALLMARCH_PACKAGE", (game.folder / "out/./package").c_str(), 1);
  game.start();
  REQUIRE(game.ready());
  for (const bool asks : {false, true}) {
    const std::string name = asks ? "d2" : "d1";
    // Pretends to be 20 megabytes, well above the limit for mobile data, so that only the argument
    // of CreateYesDownloadRequestUI decides whether to ask.
    AssetBundleManager::assetInfos[name].size = 20 << 20;
    bool done = false;
    LoadManager::LoadAssetBundle(name, {.group = "battle",
                                        .onCompleted = {forever(), [&] { done = true; }},
                                        .onNetRequestDownload = UpdateTestingUI::CreateYesDownloadRequestUI(!asks)});
    if (asks) {
      CHECK(game.soon([&] { return UpdateTestingUI::instance && UpdateTestingUI::instance->tip1->activeSelf(); }));
      // While the question stands, nothing may be completed. The click lets the download go on.
      CHECK_FALSE(done);
      UpdateTestingUI::instance->ClickYes();
    }
    CHECK(game.soon([&] { return done; }));
  }
}

TEST_CASE("a view's bundle is loaded with the view, and opening it a hundred times leaves none behind") {
  Started game;
  game.write("views/Signpost.yaml", "title: To the ford\n");
  game.publish();
  game.start();
  REQUIRE(game.ready());
  // The views and bundles that the start itself opened are counted first, so that the comparison
  // at the end sees only what the hundred rounds left.
  const size_t before = AssetBundleManager::LoadedAssetBundles.size();
  const Ref<SceneObject> place = create("place");
  place->add<Canvas>();
  for (int i = 0; i < 100; ++i) {
    UIViewSwitcher::LoadToState("Signpost", ViewState::Show, {.parent = place});
    // The view has to reach Show before it is hidden, or the round would not be a full opening and
    // closing.
    REQUIRE(game.soon([] {
      const Ref<UIView> view = UIViewManager::FindPanel("Signpost");
      return view && view->viewState == ViewState::Show;
    }));
    CHECK(Ready::open("ui/views/signpost"));
    UIViewSwitcher::SetState("Signpost", ViewState::Hide);
    REQUIRE(game.soon([] { return !UIViewManager::FindPanel("Signpost"); }));
  }
  // Gives the last round's bundle some frames to be released before the count.
  game.pass(5);
  CHECK(AssetBundleManager::LoadedAssetBundles.size() == before);
  CHECK(place->children().empty());
}

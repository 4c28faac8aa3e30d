// The whole game in a test: launched, updated, and logged in as a new guest, in the town.
//   Game game({.level = 20});   game.play("server give gold:5");   game.play("click toHeroes");
#pragma once
#include "assets/LoadManager.h"
#include "engine/io/prefs.h"
#include "engine/io/secrets.h"
#include "framework/DataPort.h"
#include "framework/start.h"
#include "launch/Launch.h"
#include "net/SocketController.h"
#include "net/SocketServer.h"
#include "platform/KestruneSDK.h"
#include "services/GamePrefs.h"
#include "services/GameVO.h"
#include "tests/asker.h"
#include "tests/stage.h"

// Starts a world and the whole client in one process, connects them and logs in, so that a test
// can play by commands. Much of the client's state is static, so it is cleared both before the
// start and at the end; otherwise one game would leak into the next.
struct GameOptions {
  int level = 0;
  bool veteran = false;  // the player has some of everything
  Painter::Target target = Painter::Target::offscreen;
};

class Game : public Stage, public Asker {
 public:
  explicit Game(const GameOptions& options = {}) : Stage(1280, 720, options.target) {
    // The package and the emptied preferences must be in place before the launch reads them, and
    // the world must run before its address can be set.
    setenv("WALLMARCH_PACKAGE", "build/content/package", 1);
    forgetPlayer();
    world.start({.bundles = "build/content", .level = options.level, .veteran = options.veteran});
    GlobalData::I()->SetServer(ServerVo(world.url(""), "127.0.0.1", world.worldPort()));
    // These let the player's script pull levers on the server and wait until it has nothing more
    // to send.
    drive.options.server = [this](const std::string& lever) { return world.command(lever); };
    drive.options.changesRecords = World::changesRecords;
    drive.options.answersAtOnce = [this] { return world.answersAtOnce(); };
    drive.options.isQuiet = [this] { return world.isQuiet(UserVO::uid, SocketServer::bytesReceived()); };
    startManagers();
    Launch::start();
    play("login");
  }
  ~Game() {
    DataPort::Reset();
    SocketServer::Reset();
    LoadManager::Destroy();
    loop.clear();
    forgetPlayer();
    loop.scale = 1;
    setenv("WALLMARCH_PACKAGE", packageBefore.c_str(), 1);
  }
  bool until(const std::function<bool()>& done, double seconds = 5) override { return drive.until(done, seconds); }

 private:
  // Clears the saved accounts and the launch's static marks and lists, without which the next game
  // wouldn't begin as a new guest.
  static void forgetPlayer() {
    prefs().clear();
    GlobalData::I()->currentLanguage(LanguageType::en);
    for (const std::string& key :
         {GamePrefs::AccountHistory(), GamePrefs::GameAccount(), GamePrefs::GamePassword(), GamePrefs::OpenId(), GamePrefs::SessionKey()})
      secrets().set(key, "");
    Launch::isEnterGame = Launch::CanPlay = GameVO::isGaming = false;
    KestruneSDK::inited = KestruneSDK::isLogin = KestruneSDK::isLogOut = false;
    AssetBundleUpdate::IsInitialize = AssetBundleUpdate::IsInInitialize = false;
    AssetBundleUpdate::downloadURLURLResponse = nullptr;
    AssetBundleUpdate::wwwRefInfoDict.clear();
    LoadedAssetBundle::ReferencedDict.clear();
    AssetBundleManager::assetInfos.clear();
  }
  // Read before the constructor's body changes the variable, so the destructor can restore it.
  const std::string packageBefore = getenv("WALLMARCH_PACKAGE");
};

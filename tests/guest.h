// A new player on a test server, logged in by the game's own network code. The server's rules answer all requests.
// With WALLMARCH_REALM=FOLDER, all tests leave their players in one realm there, for tests/older_realm.db.gz.
//   Guest guest;   guest.lever("give i_5:2");   CHECK(port<ItemPort>()->GetUserBag(5)->num == 2);
#pragma once
#include "engine/core/log.h"
#include "engine/io/http.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"
#include "framework/GlobalData.h"
#include "net/SocketController.h"
#include "services/GameVO.h"
#include "tests/asker.h"
#include "tests/inTime.h"

struct Guest : Asker {
  explicit Guest(WorldOptions options = {}) {
    if (const char* folder = getenv("WALLMARCH_REALM")) options.saves = folder;
    SocketServer::Reset();
    world.start(options);
    world.command("player 1");
    world.command("set shared.last = max(shared.last, 5000)");  // so that the player's id is always the same
    DataPort::CreatPort_DataPort();
    DataPort::Reset();
    GlobalData::I()->SetServer(ServerVo(world.url().substr(0, world.url().size() - 1), "127.0.0.1", world.worldPort()));
    const Json keys = account(options.veteran);
    UserVO::openid = keys["uid"].text();
    UserVO::sessionkey = keys["sessionkey"].text();
    UserVO::zoneid = "1";
    GameVO::isGaming = false;
    line([](Reply then) { SocketController::connectWorld(then); });
    const Json servers = ask("World.servers");
    UserVO::dsessionkey = servers["dsessionkey"].text();
    UserVO::uid = as<int>(ask("World.enterZone")["uid"]);
    GameVO::isGaming = true;
    GameVO::IP = "127.0.0.1";
    GameVO::Port = world.zonePort();
    line([](Reply then) { SocketController::connectGame(then); });
    ask("Main.test", {{"name", ""}});
    ask("Main.test", {{"name", "Aldwin"}, {"roleId", 1001}});
    takeErrors();
  }
  ~Guest() {
    SocketServer::Reset();
    GameVO::isGaming = false;
    UserVO::uid = 0;
    loop.destroyEnded();
  }

  // Runs frames until `done`. The server uses real time, so game time stops while it owes an answer.
  bool until(const std::function<bool()>& done, double = 0) override {
    return inTime([&] { return done() || (loop.step(SocketServer::isMessageDue() ? 0 : .004), false); });
  }

 private:
  // Creates an account. In a realm that is kept, all veterans share one.
  Json account(bool isVeteran) {
    static Json veteran;
    const bool isKept = isVeteran && getenv("WALLMARCH_REALM");
    if (isKept && !veteran.isNull()) return veteran;
    const Ref<HttpRequest> made = http(withQuery(world.url("/auth/amfphp/Services/Orvel.php"), {{"api", "User2.register1"}}));
    until([&] { return updateHttp(), made->state != HttpRequest::running; });
    const Json keys = Json::parse(made->body);
    return isKept ? veteran = keys : keys;
  }
  void line(void (*connect)(Reply)) {
    bool stands = false;
    connect({forever(), [&] { stands = true; }});
    REQUIRE(until([&] { return stands; }));
  }
};

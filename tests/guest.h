// A new player in the stand-in world, come in by the game's own line: what he asks for is answered by the world's rules.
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
  explicit Guest(const WorldOptions& options = {}) {
    SocketServer::Reset();
    world.start(options);
    DataPort::CreatPort_DataPort();
    DataPort::Reset();
    GlobalData::I()->SetServer(ServerVo(world.url().substr(0, world.url().size() - 1), "127.0.0.1", world.worldPort()));
    const Ref<HttpRequest> account = http(withQuery(world.url("/auth/amfphp/Services/Orvel.php"), {{"api", "User2.register1"}}));
    until([&] { return updateHttp(), account->state != HttpRequest::running; });
    const Json keys = Json::parse(account->body);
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
    loop.bury();
  }

  // Frames pass until it is so. The server lives on real time: while it owes an answer the game's time stands.
  bool until(const std::function<bool()>& done, double = 0) override {
    return inTime([&] { return done() || (loop.step(SocketServer::isOwed() ? 0 : .004), false); });
  }

 private:
  void line(void (*connect)(Reply)) {
    bool stands = false;
    connect({forever(), [&] { stands = true; }});
    REQUIRE(until([&] { return stands; }));
  }
};

// A further player, with a small network client instead of the game's, so that one server can have several:
//   Visitor visitor(world);   visitor.enter();
#pragma once
#include <doctest/doctest.h>

#include <algorithm>

#include "engine/io/http.h"
#include "engine/io/tcp.h"
#include "framework/GlobalData.h"
#include "net/codec.h"
#include "net/signature.h"
#include "tests/inTime.h"
#include "world/world.h"

struct Visitor {
  explicit Visitor(World& world) : world(world) {
    const Json account = web("/auth/amfphp/Services/Orvel.php", {{"api", "User2.register1"}});
    common = {{"lang", 2}, {"uid", "0"}, {"openid", account["uid"]}, {"sessionkey", account["sessionkey"]}, {"zoneid", "1"}};
  }

  Json web(const char* path, const Json& query) {
    const Ref<HttpRequest> request = http(withQuery(world.url(path), query));
    inTime([&] { return updateHttp(), request->state != HttpRequest::running; });
    return Json::parse(request->body);
  }

  void connect(int port) {
    line.connect("127.0.0.1", port, 60);
    REQUIRE(inTime([&] { return listen(), line.state() == TcpLink::open; }));
  }

  void listen() {
    while (const std::optional<TcpNews> news = line.next()) {
      if (news->kind == TcpNews::bytes) reader.read(news->text, messages);
      if (news->kind == TcpNews::closed) closed = true;
    }
  }
  Json message(const std::string& sig) {
    Json found;
    inTime([&] {
      listen();
      const auto come = std::ranges::find_if(messages, [&](const Json& message) { return message["SIG"] == sig; });
      if (come == messages.end()) return false;
      found = (*come)["1"];
      messages.erase(come);
      return true;
    });
    return found;
  }

  std::string send(const char* name, const Json& own = {}, const std::string& again = "", const char* key = nullptr) {
    Json parameters = own.isNull() ? Json::members({}) : own.copy();
    for (const auto& [field, value] : common.members()) parameters.set(field, value);
    parameters.set("signP", signP(parameters, key ? key : GlobalData::I()->k4signP));
    const std::string sig = again.empty() ? "t_" + text(++count) : again;
    parameters.set("sig", sig);
    line.send(framed(requestMessage(name, parameters, {GlobalData::I()->token, GlobalData::I()->publicKey}).dump()));
    return sig;
  }
  Json ask(const char* name, const Json& own = {}) { return message(send(name, own)); }

  // Logs in as a new player.
  Json enter() {
    connect(world.worldPort());
    const Json servers = ask("World.servers");
    common.set("dsessionkey", servers["dsessionkey"]);
    common.set("uid", ask("World.enterZone")["uid"].text());
    connect(servers["servers"][0]["port"].isNull() ? 0 : as<int>(servers["servers"][0]["port"]));
    ask("Main.test", {{"name", "Aldwin"}});
    return ask("Main.test", {{"name", "Aldwin"}, {"roleId", 1001}});
  }

  World& world;
  TcpLink line;
  FrameReader reader;
  std::vector<Json> messages;
  Json common;
  int count = 0;
  bool closed = false;
};

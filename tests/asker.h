// A test's player, who sends requests and levers to a test server. Guest and Game are such players.
//   ask("Mail.MyMails");   lever("give i_5:2");   CHECK(port<ItemPort>()->GetUserBag(5)->num == 2);
#pragma once
#include <doctest/doctest.h>

#include <functional>

#include "net/api.h"
#include "world/world.h"

class Asker {
 public:
  World world;

  virtual ~Asker() = default;
  virtual bool until(const std::function<bool()>& done, double seconds = 5) = 0;  // runs frames until `done`; false: it took too long

  Json ask(const char* name, const Json& parameters = Json::members({})) {
    Json answer;
    bool came = false;
    const auto keep = [&](const Json& reply) { answer = reply, came = true; };
    api(name, parameters, {forever(), keep}, {forever(), keep}, true);  // a refusal counts as an answer
    REQUIRE_MESSAGE(until([&] { return came; }, 10), std::string(name));
    return answer;
  }
  // Pulls a lever, and then asks for the records that it has changed.
  std::string lever(const std::string& line) {
    const std::string said = world.command(line);
    ask("OnApp.onAppHold");
    return said;
  }
};

// Returns a lever that does the same as a request such as "Mail.GetPrize {id = 3}".
inline std::string asLever(const std::string& request) {
  const size_t name = request.find(' ');
  return "call " + request.substr(0, name) + (name == std::string::npos ? "" : " with ask =" + request.substr(name));
}

// A battle of any mode, whose report goes to the test instead of the server.
#pragma once
#include "battle/hud/InGameUIManager.h"
#include "net/SocketController.h"
#include "tests/battle/battle.h"

// While it lives, it replaces the answeredOffline hook, keeps the closing request with its
// parameters and holds back the reply until the test gives one through answer(). One object can
// serve many fights: next() closes the current battle and begins another. Only one should exist at
// a time, because what it catches is static.
class ModeBattle : public BattleGame {
 public:
  explicit ModeBattle(std::function<void()> launch) : BattleGame(optionsFor(std::move(launch))) {
    request.clear();
    answeredOffline = [](const std::string& api, const Json& parameters, const Reply& then, bool) {
      const bool isLeft = parameters.has("nowApi");  // the player left before the end
      // Only a closing request is caught: its name contains "end" in any case, as in
      // "Siege.endfight" or "GuildBoss.fightEnd", and the game is over or the player has left.
      // Returning false declines all others.
      if (!GameInfo::isLoadFight() || !(manager().isGameEnd || isLeft) || lower(api).find("end") == std::string::npos) return false;
      request = api;
      sent = parameters;
      waiting = then;
      return true;
    };
  }
  ~ModeBattle() {
    // waiting is static and would otherwise keep the last reply's callback beyond this battle.
    answeredOffline = answeredBefore;
    waiting = {};
  }

  void next(std::function<void()> launch) {
    GameInfo::CloseBattleScene(true);
    run(0.2);
    // Cleared before the next fight begins, or report() would at once return the previous fight's
    // request.
    request.clear();
    begin(optionsFor(std::move(launch)));
  }

  // Returns the report: its request, then each key=value in order. Times and statistics are checked here and only named: "time", "+stats".
  std::string report() {
    REQUIRE(until([] { return !request.empty(); }, 40));
    std::vector<std::string> words{request};
    // A measured value that passes its check shrinks to its key. One that fails keeps its value,
    // so the comparison in the test fails and shows it. The three keys of the statistics, when
    // they stand side by side, then become "+stats".
    for (const auto& [key, value] : sent.members()) words.push_back(isMeasured(key, value) ? key : key + "=" + value.dump());
    return join(splitAll(join(words, " "), "gameRunInfo battleStatsInfo fightTime"), "+stats");
  }
  std::string reportAfter(const std::string& ending) {
    run(0.1);  // the statistics begin one frame later than the fight
    play("finish " + ending);
    return report();
  }
  std::string reportAtTimeOut() {
    run(0.1);
    // Moves the clock to the end of the countdown, so that the battle itself finds the time is up.
    manager().clock.GameRunTime = manager().clock.GameCountDown;
    return report();
  }
  // Needs a report that has been caught before, since that sets the callback called here.
  void answer(const std::string& reply) {
    waiting(Json::parse(reply));
    run(2);
  }

  static InGameUIManager& screen() { return *InGameUIManager::present(); }
  // Takes away the AI of the units present now. Those that enter later still get theirs.
  static void holdStill() {
    for (const Ref<Character>& each : Characters(manager().units.all)) each->DespawnAI();
  }
  static void wound(const Ref<Character>& unit, float shareLeft) { unit->currentLifePoints(unit->LifePoints() * shareLeft); }

  static inline std::string request;
  static inline Json sent;

 private:
  static bool isMeasured(const std::string& key, const Json& value) {
    // The reported time must equal the battle's clock exactly, with no tolerance.
    if (key == "time" || key == "fightTime") return as<float>(value) == manager().clock.GameRunTime;
    if (key == "gameRunInfo") return value.text().starts_with("#{");
    return key == "battleStatsInfo" && value.text().starts_with(R"(#[{"组":0,"输出":[{"名字":)");
  }
  static BattleOptions optionsFor(std::function<void()> launch) {
    return {.heroes = "1003,1004", .launch = std::move(launch), .player = {.veteran = true}};
  }
  static inline Reply waiting;
  // Members are initialized before the constructor's body runs, so this keeps the former hook
  // before it is replaced, and the destructor can put it back.
  const decltype(answeredOffline) answeredBefore = answeredOffline;
};

// These benchmarks use the tests' battle, which needs doctest.
#define DOCTEST_CONFIG_IMPLEMENT
#include <benchmark/benchmark.h>
#include <doctest/doctest.h>

#include "battle/hits/ProjectileMoveScript.h"
#include "battle/hits/launch.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/dice.h"
#include "battle/records/MoveInfo.h"
#include "benchmarks/game.h"
#include "tests/battle/battlefield.h"

namespace {
using Watchful = std::chrono::steady_clock;
double secondsSince(Watchful::time_point start) { return std::chrono::duration<double>(Watchful::now() - start).count(); }

void useTheGamesPictures() {
  pictureAbout = gameBench().about;
  pictureBytes = gameBench().bytes;
}

BattleOptions unpainted(BattleOptions options = {}) {
  gameBench();
  options.player.target = Painter::Target::none;
  return options;
}

// Two lines of swordsmen with archers behind them. Nobody can die. Behaviour trees control half of them.
class Crowd : public Battlefield {
 public:
  explicit Crowd(int fighters) : Battlefield(unpainted()), missiles(fighters * 5 / 2) {
    for (int i = 0; i < fighters; ++i) {
      const bool isFriend = i % 2, shoots = i / 2 % 2, hasTree = i / 4 % 2;
      const float out = (shoots ? 2.6f : 0.5f) + Dice::between(0, 1.4f);
      const Vec3 at{2.8f + (isFriend ? -out : out), 0, Dice::between(-1.2f, 1.2f)};
      const char* ai = !hasTree ? "Enemy" : shoots ? "Skirmisher" : "Brute";
      const Ref<Character> unit = toughen(enter(shoots ? 20004 : 20003, ai, at, isFriend));
      unit->armored(true);
      if (shoots) archers.emplace_back(unit, nullptr);
    }
    loop.onMotion.add(ear.get(), [this] { moved = Watchful::now(); });
    useTheGamesPictures();
    own.painter.unseen = false;
    for (int i = 0; i < 90; ++i) {
      frame();
      own.pictures.finish();
    }
  }

  struct Times {
    double step, drawing;
    int flying;
  };
  Times frame() {
    const int flying = topUp();
    const Watchful::time_point start = Watchful::now();
    loop.step(loop.fixedStep);
    const double drawing = secondsSince(moved);
    return {secondsSince(start) - drawing, drawing, flying};
  }

 private:
  // Lets archers repeat their last shots until enough arrows are in the air.
  int topUp() {
    int flying = int(loop.findAll<ProjectileMoveScript>().size());
    for (auto& [archer, shot] : archers)
      if (const Ref<MoveInfo> move = archer->currentMove(); move && !move->projectiles.empty()) shot = move;
    for (int tries = 0; flying < missiles && tries < missiles * 4; ++tries) {
      const auto& [archer, shot] = archers[size_t(Dice::below(int(archers.size())))];
      if (shot) flying += bool(BattleUtility::CreateProjectile(archer, &archer->object(), *shot->projectiles.front(), shot));
    }
    return flying;
  }

  const int missiles;
  const Ref<Object> ear = make<Object>();
  std::vector<std::pair<Ref<Character>, Ref<MoveInfo>>> archers;  // each with the last shot
  Watchful::time_point moved;
};
}  // namespace

// Arg: the number of fighters; there are 2.5 times as many missiles. The aims for 40: a step in 2 ms, its draw list in 1 ms, no frame over
// 33 ms.
static void battle_step(benchmark::State& state) {
  Crowd crowd(int(state.range(0)));
  double drawing = 0, longest = 0, flying = 0;
  for (auto _ : state) {
    const Crowd::Times times = crowd.frame();
    state.SetIterationTime(times.step);
    drawing += times.drawing;
    flying += times.flying;
    longest = std::max(longest, times.step + times.drawing);
  }
  state.counters["draw_ms"] = {drawing * 1000, benchmark::Counter::kAvgIterations};
  state.counters["missiles"] = {flying, benchmark::Counter::kAvgIterations};
  state.counters["longest_ms"] = longest * 1000;
}
BENCHMARK(battle_step)->Arg(40)->Arg(80)->Iterations(600)->UseManualTime()->Unit(benchmark::kMillisecond);

// Plays a minute of a story stage without drawing. The aim is 1 s.
static void battle_minute(benchmark::State& state) {
  BattleGame fight(unpainted({.stage = 608, .heroes = "1002,1003,1004,1005", .onAuto = true}));
  useTheGamesPictures();
  for (auto _ : state) fight.until([] { return Battlefield::toughen(Battlefield::car()), GameInfo::isFightEnd(); }, 60);
  if (GameInfo::isFightEnd()) state.SkipWithError(("the fight was over before the minute: " + fight.trace->lines.back()).c_str());
}
BENCHMARK(battle_minute)->Iterations(1)->Unit(benchmark::kMillisecond);

// Measures from the tap to the first step of the first battle after a login, with its downloads. The aim is 2 s.
// "waited_s" is the time on the game's clock, including deliberate pauses of the loading screen and the wagons' entrance.
static void battle_start(benchmark::State& state) {
  for (auto _ : state) {
    Watchful::time_point tapped;
    double tappedAt = 0;
    const auto tap = [&] {
      tapped = Watchful::now();
      tappedAt = loop.realTime;
      port<Port_copy>()->ToFightCB(Json::members({}), 101);
    };
    BattleGame fight(unpainted({.launch = tap}));
    fight.until([] { return FightHub::gameRunning; }, 30);
    state.SetIterationTime(secondsSince(tapped));
    state.counters["waited_s"] = loop.realTime - tappedAt;
  }
}
BENCHMARK(battle_start)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

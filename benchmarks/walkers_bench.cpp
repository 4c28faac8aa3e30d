#include <benchmark/benchmark.h>

#include "benchmarks/game.h"
#include "features/town/people/wanderers.h"
#include "features/town/walk/WalkServerAPI.h"
#include "tests/game.h"

// Measures a frame in a town where fifty players with names and titles walk around, without rasterising. The aim is 1 ms.
static void townWithFiftyWalkers(benchmark::State& state) {
  const GameBench& bench = gameBench();
  {
    Game game({.level = 30, .target = Painter::Target::none});
    int frame = 0;
    const auto step = [&] {
      const int uid = 100 + frame++ % 50;  // each gets a new destination every fifty frames
      const Vec3 to = town::SceneAutoMovePosition::any();
      town::WalkServerAPI::hear(format("B@{0}|1|{1}|0|{2}|||{3}|0|0|0|2|Walker{0}|1|30|0", uid, to.x, to.z, 1 + uid % 2));
      loop.step(1. / 60);
    };
    for (int i = 0; i < 300; ++i) step();
    display->pictures.finish();
    for (auto _ : state) step();
    state.counters["quads"] = display->painter.last.quads;
  }
  pictureAbout = bench.about;
  pictureBytes = bench.bytes;
}
BENCHMARK(townWithFiftyWalkers)->Unit(benchmark::kMicrosecond);

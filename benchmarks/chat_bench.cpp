// The open chat gets a hostile line in each frame. The aim is less than a millisecond for the line and its frame.
#include <benchmark/benchmark.h>

#include "benchmarks/game.h"
#include "features/chat/Port_chat.h"
#include "tests/game.h"
#include "tests/hostile.h"

static void chatLine(benchmark::State& state) {
  gameBench();
  Game game({.level = 20, .target = Painter::Target::none});
  game.play("open Chat");
  game.play("wait Chat/control");
  game.wait(2);
  int index = 0;
  for (auto _ : state) {
    chat::chats()->Received("worldChat", hostileLine(index++));
    loop.step(.02);
  }
}
BENCHMARK(chatLine)->Iterations(1000)->Unit(benchmark::kMillisecond);

// Measures drawing without a graphics chip, and the game while nothing happens.
#include <benchmark/benchmark.h>

#include <ctime>

#include <SDL2/SDL.h>

#include "benchmarks/game.h"
#include "drive/hand.h"
#include "tests/game.h"

static double processorSeconds() {  // of all threads, including the graphics driver's
  timespec used;
  clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &used);
  return double(used.tv_sec) + double(used.tv_nsec) * 1e-9;
}

namespace {
// The whole game with its real pictures.
struct Watched {
  explicit Watched(const GameOptions& options) : bench(gameBench()), game(options) {
    pictureAbout = bench.about;
    pictureBytes = bench.bytes;
    display->painter.unseen = false;
  }
  const GameBench& bench;
  Game game;
};
}  // namespace

// Draws the same picture several times. A texture changes each time, as an unchanged picture wouldn't be drawn again.
static double secondsToDraw(const std::function<void()>& paint) {
  constexpr int times = 30;
  Painter& painter = display->painter;
  const Bitmap dot{1, 1, {0, 0, 0, 0}};
  const Sprite changing = painter.addChanging(dot);
  double start = 0;
  for (int i = -3; i < times; ++i) {
    if (i == 0) {
      painter.shot();
      start = processorSeconds();
    }
    painter.change(changing, dot);
    paint();
  }
  painter.shot();  // waits for the driver
  return (processorSeconds() - start) / times;
}

// Measures a frame. "screens" says how many pictures as large as the screen could be drawn in the same time.
static void drawFrames(benchmark::State& state, std::initializer_list<const char*> commands) {
  Watched watched({.level = 60, .veteran = true});
  for (const char* command : commands) watched.game.play(command);
  Painter& painter = display->painter;
  display->pictures.finish();
  watched.game.play("step .1");
  for (auto _ : state) {
    const double frame = secondsToDraw([] { screen.frame(); });
    state.counters["calls"] = painter.last.calls;
    state.counters["quads"] = painter.last.quads;
    const Sprite whole = display->pictures.backdrop("backdrops/town", painter.screen.x, 720);
    const double picture = secondsToDraw([&] { painter.begin(), painter.draw(whole, {0, 0, painter.screen.x, 720}), painter.end(); });
    state.SetIterationTime(frame);
    state.counters["screens"] = frame / picture;
  }
}
static void draw_town(benchmark::State& state) { drawFrames(state, {"step 2"}); }
static void draw_page(benchmark::State& state) { drawFrames(state, {"open Bag", "wait Bag", "step 1"}); }
static void draw_fight(benchmark::State& state) { drawFrames(state, {"seed 7", "fight 101", "step 6"}); }
BENCHMARK(draw_town)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(draw_page)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);
BENCHMARK(draw_fight)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

// Measures how busy the processor is, including the server, while a page is open or the window is minimised.
static void rest(benchmark::State& state, SDL_WindowEventID change) {
  setenv("SDL_VIDEODRIVER", "offscreen", 1);  // an invisible window
  {
    Watched watched({.level = 60, .veteran = true, .target = Painter::Target::window});
    watched.game.play("open Bag");
    watched.game.play("wait Bag");
    SDL_Event event{};
    event.type = SDL_WINDOWEVENT;
    event.window.event = change;
    SDL_PushEvent(&event);
    const auto playFor = [](double seconds) {
      loop.after(seconds, {forever(), [] { quitGame(); }}, Clock::real);
      playByHand();
    };
    playFor(2);
    for (auto _ : state) {
      const double start = processorSeconds(), begun = loop.realTime;
      playFor(5);
      state.counters["% of a core"] = (processorSeconds() - start) / (loop.realTime - begun) * 100;
    }
  }
  unsetenv("SDL_VIDEODRIVER");
}
static void rest_page(benchmark::State& state) { rest(state, SDL_WINDOWEVENT_EXPOSED); }
static void rest_minimised(benchmark::State& state) { rest(state, SDL_WINDOWEVENT_MINIMIZED); }
BENCHMARK(rest_page)->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(rest_minimised)->Iterations(1)->Unit(benchmark::kSecond);

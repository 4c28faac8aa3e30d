/*
 * Times the steps from text and pictures to a draw list: laying out words, filling a list with
 * panels and labels, starting a display, and decoding a portrait. Each benchmark prepares its
 * input before the timed loop. Most need no graphics output and use the target "none"; only the
 * start of a display uses the offscreen one.
 */
#include <benchmark/benchmark.h>

#include "engine/draw/display.h"

static void layOutLabel(benchmark::State& state) {  // 20 letters. Arg 1: always a new text
  Display display(1280, 720, Painter::Target::none);
  int number = 1000000;
  // With Arg 1 the number grows in each iteration, so no text comes twice and a result kept from
  // an earlier one can't help. With Arg 0 the text stays the same.
  for (auto _ : state)
    benchmark::DoNotOptimize(display.texts.lay(state.range(0) ? "The river, " + text(++number) + "." : "Wardens of the river", {}));
}
BENCHMARK(layOutLabel)->Arg(0)->Arg(1);

// The width of 480 forces the text into several lines, so finding the breaks is part of the time.
static void layOutLetter(benchmark::State& state) {  // ten sentences. Arg 1: Chinese, which breaks between any characters
  Display display(1280, 720, Painter::Target::none);
  std::string text;
  for (int i = 0; i < 10; ++i) text += state.range(0) ? "守望者守住了城墙，边境安全了。" : "The wall has held, and the border is safe. ";
  for (auto _ : state) benchmark::DoNotOptimize(display.texts.lay(text, {}, 480));
}
BENCHMARK(layOutLetter)->Arg(0)->Arg(1);

static void drawScreen(benchmark::State& state) {  // makes a draw list of panels and labels
  usePictureFolder();
  Display display(1280, 720, Painter::Target::none);
  const Patch& panel = display.pictures.kit("row");
  const Words words = display.texts.lay("Wardens of the river", {});
  for (auto _ : state) {
    display.painter.begin();
    // Gives 20 rows, with y from 0 to 665, each with one panel and one label. The words are laid
    // out once before the loop, so only the drawing of them counts.
    for (float y = 0; y < 700; y += 35) {
      display.painter.nine(panel, {20, y, 600, 34});
      display.texts.draw(words, {30, y, 500, 34}, 0, .5f);
    }
    display.painter.end();
  }
  state.counters["quads"] = display.painter.last.quads;
}
BENCHMARK(drawScreen);

// The display dies at the end of each iteration, so the time includes taking it down.
static void startDisplay(benchmark::State& state) {
  for (auto _ : state) Display display(1280, 720, Painter::Target::offscreen);
}
BENCHMARK(startDisplay)->Unit(benchmark::kMillisecond);

static void readPortrait(benchmark::State& state) {  // 500 × 500 pixels, scaled to the size of a card
  Bitmap noise{500, 500, std::vector<uint8_t>(500 * 500 * 4)};
  // Every fourth byte is alpha and stays opaque. The others vary, so the file doesn't shrink to
  // almost nothing as a plain colour would: byte 100 gets 10000 >> 8 = 39.
  for (size_t i = 0; i < noise.pixels.size(); ++i) noise.pixels[i] = i % 4 == 3 ? 255 : uint8_t(i * i >> 8);
  const std::string file = encodePng(noise);
  for (auto _ : state) benchmark::DoNotOptimize(resample(decode(file), {0, 0, 500, 500}, 168, 168));
}
BENCHMARK(readPortrait)->Unit(benchmark::kMillisecond);

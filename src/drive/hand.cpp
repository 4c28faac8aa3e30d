#include "drive/hand.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <thread>

#include "engine/core/clock.h"
#include "engine/draw/margins.h"
#include "engine/draw/showing.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/AdaptiveScreenSetting.h"
#include "framework/GameSetting.h"
#include "framework/SafeArea.h"

// Fits the picture to the window. The player's settings decide how finely it is drawn.
static void fitScreen(Painter& painter) {
  const auto& [left, top, right, bottom] = screenState.margins;
  const WindowMargins before = std::exchange(windowMargins, {toInt(top), toInt(bottom), toInt(std::max(left, right))});
  painter.adapt(AdaptiveScreenSetting::GetCurrentScreenMatch(painter.window.x, painter.window.y));
  const int width = int(painter.window.x), height = int(painter.window.y);
  const float pixels = painter.window.y / painter.screen.y;
  if (width != screenState.displayWidth || height != screenState.displayHeight || windowMargins != before)
    GameSetting::SetDisplay(width, height, {-painter.fromWindow({}).x * pixels, std::max(top, bottom)});
  painter.detail(float(screenState.height) / float(screenState.displayHeight));
  screen.side = SafeArea::sides(pixels);
}

// After a slow picture, several frames make up for the lost time, and only the last is painted. Not so if an unpainted frame takes longer
// than it makes up for: then a slow processor would lose pictures for nothing.
static double unpainted = 0;  // seconds for an unpainted frame, averaged; 0 if the clock stands still, as in tests
static int framesIn(double seconds) {
  constexpr int most = 3;
  constexpr double standstill = 1;  // in seconds: a break this long isn't made up for
  const int frames = seconds < standstill ? std::clamp(int(std::ceil(seconds / loop.longest - .1)), 1, most) : 1;
  if (frames == 1 || unpainted < seconds / frames) return frames;
  unpainted *= .95;  // it may get faster, so try again some time
  return 1;
}

static void passUnpainted(double seconds) {
  const bool before = std::exchange(display->painter.unseen, true);
  const double begun = wallTime();
  loop.step(seconds);
  unpainted += (wallTime() - begun - unpainted) * .1;
  display->painter.unseen = before;
}

bool playFrame(double seconds) {
  const bool stays = pump([](const InputEvent& event) { screen.input(event); });
  fitScreen(display->painter);
  const int frames = framesIn(seconds);
  for (int i = 1; i < frames; ++i) passUnpainted(seconds / frames);
  loop.step(seconds / frames);
  if (sounds) sounds->update(float(seconds));
  return stays;
}

void playByHand() {
  auto last = std::chrono::steady_clock::now();
  for (bool stays = true; stays;) {
    const double early = isFrameShown ? .95 : 1;  // the display sets the pace while frames are shown
    std::this_thread::sleep_until(last + std::chrono::duration<double>(early / screenState.frameRate));
    const auto now = std::chrono::steady_clock::now();
    isNobodyThere = display->painter.unseen;
    stays = playFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
  }
  isNobodyThere = false;
}

#include "drive/hand.h"

#include <chrono>
#include <thread>

#include "engine/draw/margins.h"
#include "engine/draw/showing.h"
#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/sound/sound.h"
#include "framework/AdaptiveScreenSetting.h"
#include "framework/GameSetting.h"
#include "framework/SafeArea.h"

// The window says how large it is, the player's settings how much of that is drawn.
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

bool playFrame(double seconds) {
  const bool stays = pump([](const InputEvent& event) { screen.input(event); });
  fitScreen(display->painter);
  loop.step(seconds);
  if (sounds) sounds->update(float(seconds));
  return stays;
}

void playByHand() {
  auto last = std::chrono::steady_clock::now();
  for (bool stays = true; stays;) {
    const double early = isFrameShown ? .95 : 1;  // where a frame is shown, the display keeps the beat
    std::this_thread::sleep_until(last + std::chrono::duration<double>(early / screenState.frameRate));
    const auto now = std::chrono::steady_clock::now();
    isNobodyThere = display->painter.unseen;  // minimised
    stays = playFrame(std::chrono::duration<double>(now - std::exchange(last, now)).count());
  }
  isNobodyThere = false;
}

/*
 * Moves one value, shut, between 0 (open) and 1 (covered) and draws the clouds from it. PlayAnim
 * only sets the direction and keeps the callback; onUpdate does the moving and runs the callback
 * once the screen is covered.
 */
#include "shell/MainCloudController.h"

#include "engine/draw/display.h"
#include "engine/scene/loop.h"

DESCRIBE("MainCloudController", MainCloudController, Box);

constexpr float closing = .7f, longest = 4;  // seconds; the second: to stay closed at most, if the new place never comes

void MainCloudController::PlayAnim(bool play, Callback<> acAnimOver) {
  going = play ? 1 : -1;
  if (acAnimOver) _acAnimOver = std::move(acAnimOver);
}
void MainCloudController::PlayOver() { std::exchange(_acAnimOver, {})(); }

void MainCloudController::onUpdate() {
  if (!going) {
    if (shut > 0 && (closed += loop.realDelta) > longest) going = -1;
    return;
  }
  // Starts from the present value, so a change of direction midway goes on without a jump.
  shut = std::clamp(shut + float(going) * loop.realDelta / closing, 0.f, 1.f);
  if (shut > 0 && shut < 1) return;
  // going is cleared before the callback runs, so a PlayAnim(false) inside it stays in force.
  const bool over = std::exchange(going, 0) > 0;
  closed = 0;
  if (over) PlayOver();
}

void MainCloudController::paint(Painter& to) {
  const Sprite soft = display->pictures.kit("glow").sprite;
  const float part = shut * shut * (3 - 2 * shut), half = at.w / 2;
  const Colour white = 0xE9F0F2, grey = 0xB9C6CE;
  for (int row = 0; row < 6; ++row)
    for (int side = 0; side < 2; ++side)
      for (int layer = 0; layer < 3; ++layer) {
        const float size = 420 + 60 * float((row * 5 + layer * 3) % 4), edge = half * part - float(layer) * 150 + 40 * float(row % 2);
        const float x = side ? at.right() - edge : at.x + edge, y = at.y + (float(row) + .2f * float(layer)) * at.h / 5.5f;
        to.draw(soft, {x - size / 2, y - size * .4f, size, size * .8f}, (layer ? white : grey).at(std::min(1.f, part * 1.6f)));
      }
  // The plain white begins at part 2/3 and is opaque at 1.
  to.fill(at, white.at(std::max(0.f, part * 3 - 2)));
}

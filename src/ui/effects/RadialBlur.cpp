#include "ui/effects/RadialBlur.h"

#include <algorithm>

#include "engine/interface/screen.h"

DESCRIBE("RadialBlur", RadialBlur, void, blurFactor, blurHole, blurCenter);

void RadialBlur::SetRadialBlur(float radius, float blur) {
  if (radius >= 0) blurHole = radius;
  if (blur >= 0) blurFactor = blur;
}
void RadialBlur::Close() {
  if (--count <= 0) destroy(Ref<Component>(this));
}
void RadialBlur::onEnable() { screen.onWorld.add(this, &RadialBlur::draw); }
void RadialBlur::onDisable() { screen.onWorld.remove(this, &RadialBlur::draw); }

// Streaks of light that grow wider towards the edges.
void RadialBlur::draw() {
  if (!display || blurFactor <= 0) return;
  Painter& to = display->painter;
  const Vec2 middle{to.screen.x * blurCenter.x, to.screen.y * blurCenter.y};
  const float clear = std::max(blurHole, .05f) * to.screen.y, far = to.screen.x;
  const Painter::State before = to.now;
  to.now.add = true;
  const Colour light(0xFFFFFF, std::min(blurFactor, 1.f) * .35f);
  const Sprite white = display->pictures.kit("glow").sprite;
  for (int i = 0; i < 40; ++i) {
    const float turn = float(i) * .157f + std::sin(float(i) * 7) * .06f, wide = 10 + 14 * std::abs(std::sin(float(i) * 3)),
                half = (far - clear) / 2;
    const Vec2 at = middle + Vec2{std::cos(turn), std::sin(turn)} * (clear + half);
    to.draw(white, {at.x - half, at.y - wide / 2, half * 2, wide}, light, light, turn);
  }
  to.now = before;
}

/*
 * Blurs the drawn world for as long as the component is enabled, by hooking draw into
 * screen.onWorld. Each Open needs exactly one Close, as the Close that brings the count to 0
 * destroys the component.
 */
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

void RadialBlur::draw() {
  if (!display || blurFactor <= 0) return;
  Painter& to = display->painter;
  const float clear = std::clamp(blurHole, 0.f, .9f);  // a large clear part leaves little to blur
  // blurFactor 1 with blurHole .5 gives .055.
  to.rush({to.screen.x * blurCenter.x, to.screen.y * blurCenter.y}, std::min(blurFactor, 1.f) * .11f * (1 - clear));
}

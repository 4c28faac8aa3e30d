/*
 * Keeps a single canvas that draws a growing, fading ring at each press and can darken the screen
 * for a moment. Show creates it once and subscribes it to the finger events; tapped adds rings,
 * onUpdate ages them, and paint draws those that are left.
 */
#include "ui/effects/ClickEffGlobal.h"

#include "engine/interface/screen.h"
#include "engine/motion/ease.h"
#include "engine/scene/loop.h"
#include "framework/DataPort.h"

DESCRIBE("ClickEffGlobal", ClickEffGlobal, Canvas, isEff, BlackTime);

static const AtReentry endTapRings{[] {
  if (ClickEffGlobal::single) destroy(Ref<SceneObject>(&ClickEffGlobal::single->object()));
}};

void ClickEffGlobal::Show() {
  if (single) return;
  const Ref<SceneObject> object = create("ClickEffGlobal");
  keep(object);
  single = object->add<ClickEffGlobal>();
  single->order = 2000;
  // It lies above the other canvases, so it must let touches through to them.
  single->blocksTouches = false;
  screen.onFinger.add(single.get(), &ClickEffGlobal::tapped);
}

void ClickEffGlobal::BlodShow(std::string_view viewName) {
  if (viewName == "HeroPanel") blackLeft = BlackTime;
}

void ClickEffGlobal::tapped(const Touch& touch) {
  if (!isEff || touch.kind != Touch::down) return;
  if (noEff > 0) --noEff;
  else rings.push_back({touch.at});
}

void ClickEffGlobal::onUpdate() {
  constexpr float ringTime = .3f;
  blackLeft = std::max(0.f, blackLeft - loop.realDelta);
  // done runs from 0 to 1 in ringTime: a frame of 0.03 seconds adds 0.1.
  std::erase_if(rings, [](Ring& ring) { return (ring.done += loop.realDelta / ringTime) >= 1; });
}

void ClickEffGlobal::paint(Painter& to) {
  if (blackLeft > 0) paintKit(to, "panel", at.in(-24, -24, -24, -24), theme::night);
  for (const Ring& ring : rings) {
    // Halfway, at done 0.5, the radius is already 43 and the opacity 0.4.
    const float radius = easing(EaseType::easeOutQuad)(16, 52, ring.done);
    const Rect around{ring.at.x - radius, ring.at.y - radius, radius * 2, radius * 2};
    paintKit(to, "glow", around, Colour(theme::brassLight, .8f * (1 - ring.done)));
  }
}

/*
 * Draws a fading band through the places where the object has lately been. draw() first calls
 * follow(), so points are added and dropped only while the trail is drawn. Each point becomes a
 * cross-section, joined to the one before it by a quad.
 */
#include "engine/world/trail.h"

#include "engine/draw/display.h"
#include "engine/scene/loop.h"

DESCRIBE("Trail", Trail, Visible, seconds, width, endWidth, colour, endColour, additive, Clear);

// Without this, the band would stretch from the old place to the new one after enabling.
void Trail::onDisable() {
  Visible::onDisable();
  Clear();
}

void Trail::follow() {
  std::erase_if(points, [this](const Point& point) { return loop.time - point.time > seconds; });
  const Vec3 here = object().position();
  if (points.empty() || (points.back().at - here).length() > .02f) points.push_back({here, loop.time});
}

void Trail::draw(const Camera& camera) {
  follow();
  Painter& painter = display->painter;
  painter.now.add |= additive && camera.allowHDR;
  Vec2 lastLeft, lastRight;
  Colour last;
  for (size_t i = 0; points.size() > 1 && i < points.size(); ++i) {
    const Vec2 along = camera.toScreen(points[std::min(i + 1, points.size() - 1)].at) - camera.toScreen(points[i ? i - 1 : 0].at);
    // A point .1 s old with `seconds` .2 has age .5, so its width is halfway to `endWidth`.
    const float age = float(loop.time - points[i].time) / seconds, half = mix(width, endWidth, age) * camera.scaleAt(points[i].at) / 2;
    const Vec2 middle = camera.toScreen(points[i].at), across = Vec2{-along.y, along.x} * (half / std::max(along.length(), .001f));
    const Colour now = mix(colour, endColour, age);
    if (i) painter.corners(painter.white, {lastLeft, lastRight, middle - across, middle + across}, last, now);
    lastLeft = middle - across;
    lastRight = middle + across;
    last = now;
  }
}

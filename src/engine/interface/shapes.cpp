/*
 * Draws round shapes and glows without a picture file: a DrawnShape turns its distance function
 * into a mask of side × side pixels, keeps it for one painter at one age, and roundShape shares
 * one such circle per size.
 */
#include "engine/interface/shapes.h"

#include <map>

#include "engine/interface/blocks.h"

const Sprite& DrawnShape::in(Painter& painter) {
  if (mask && made == &painter && age == painter.age) return mask;
  const float half = float(side) / 2;
  std::vector<uint8_t> cover;
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      // The pixel's centre is mapped to -1 to 1 and the distance back to pixels, so that the edge
      // is one pixel wide at any size. With side 4, x = 0 becomes .5 / 2 - 1 = -.75.
      const float outside = distance({(float(x) + .5f) / half - 1, (float(y) + .5f) / half - 1}, variant) * half;
      cover.push_back(uint8_t(255 * std::clamp(.5f - outside, 0.f, 1.f)));
    }
  made = &painter;
  age = painter.age;
  return mask = painter.addMask(side, side, cover.data());
}

static float fromCircle(Vec2 point, int) { return point.length() - .995f; }

DrawnShape& roundShape(int side) {
  static std::map<int, DrawnShape> shapes;
  return shapes.try_emplace(side, side, fromCircle).first->second;
}

void paintGlow(Painter& to, Vec2 middle, float radius, Colour colour) {
  const bool before = std::exchange(to.now.add, true);
  to.draw(pictures().kit("glow").sprite, {middle.x - radius, middle.y - radius, 2 * radius, 2 * radius}, colour);
  to.now.add = before;
}

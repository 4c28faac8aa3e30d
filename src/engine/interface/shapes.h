// Simple shapes that widgets draw without a texture.
#pragma once
#include "engine/draw/painter.h"

// A smooth shape in any colour. distance: how far a point of the square from -1 to 1 is outside the shape; below 0 it is inside.
class DrawnShape {
 public:
  DrawnShape(int side, float (*distance)(Vec2 point, int variant), int variant = 0) : side(side), variant(variant), distance(distance) {}
  const Sprite& in(Painter& painter);

 private:
  int side, variant, age = -1;
  float (*distance)(Vec2, int);
  const Painter* made = nullptr;
  Sprite mask;
};

DrawnShape& roundShape(int side);  // a circle; side: the size at which it is usually drawn, in pixels
void paintGlow(Painter& to, Vec2 middle, float radius, Colour colour);

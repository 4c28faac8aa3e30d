// Pieces that a widget paints by itself, without a texture for them.
#pragma once
#include "engine/draw/painter.h"

// A smooth shape to be tinted, by its distance from a point of the square from -1 to 1: below 0 is inside.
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

DrawnShape& roundShape(int side);  // in the pixels that it is mostly drawn with
void paintGlow(Painter& to, Vec2 middle, float radius, Colour colour);

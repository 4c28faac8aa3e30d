// The part of the screen that nothing covers.
#pragma once
#include "engine/core/math.h"

struct SafeArea {
  static inline float limitAspectRatio = -1;  // width to height; 0 and below: no limit
  static Rect GetSafeArea();                  // in pixels, from the lower left
  static Rect within(Rect safe, float width, float height, float limit);
  static float sides(float unit);  // the interface's distance from the left and right edges, in units of `unit` pixels
};

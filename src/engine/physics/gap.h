// The two measures that all of physics is made of: how far two shapes are apart, and how far one can go before it meets the other.
#pragma once
#include <optional>

#include "engine/physics/collider.h"

struct Gap {
  float distance;  // below 0: how deep they overlap
  Vec3 normal;     // the way in which the first gets farther off
  Vec3 point;      // on the second
};
Gap gapBetween(const Volume& one, const Volume& other);

// Distance is then the way gone. Shapes that touch already meet at once, unless the way leads along or away.
std::optional<Gap> meeting(Volume moving, Vec3 direction, float distance, const Volume& other);
Bounds sweptBounds(const Volume& volume, Vec3 way, float margin = 0);

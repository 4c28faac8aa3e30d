// The two measurements behind all physics: how far two shapes are apart, and how far one can move before it meets the other.
#pragma once
#include <optional>

#include "engine/physics/collider.h"

struct Gap {
  float distance;  // below 0: how deep they overlap
  Vec3 normal;     // the direction in which the first shape moves away from the second
  Vec3 point;      // on the second shape
};
Gap gapBetween(const Volume& one, const Volume& other);

// Returns where a moving shape meets another; `distance` is how far it has moved. Shapes that already touch meet at distance 0,
// unless the movement leads along the surface or away from it.
std::optional<Gap> meeting(Volume moving, Vec3 direction, float distance, const Volume& other);
Bounds sweptBounds(const Volume& volume, Vec3 way, float margin = 0);

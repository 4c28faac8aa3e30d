/*
 * Builds directions and rotations from vectors of any length, treating nearly zero ones as having
 * no direction.
 */
#include "engine/core/space.h"

#include <numbers>

static constexpr float degreesInRadian = 180 / std::numbers::pi_v<float>;

Vec3 space::along(Vec3 v, Vec3 axis) {
  const float square = axis.dot(axis);
  return square > 1e-12f ? axis * (v.dot(axis) / square) : Vec3();
}

// atan2 needs no unit vectors and stays exact near 0 and 180 degrees, where an arc cosine loses
// precision.
float space::angle(Vec3 a, Vec3 b) { return std::atan2(a.cross(b).length(), a.dot(b)) * degreesInRadian; }

Quat space::looking(Vec3 direction) {
  if (zero(direction)) return {};
  const float pitch = -std::atan2(direction.y, flat(direction).length()), yaw = std::atan2(direction.x, direction.z);
  return Quat::euler({pitch * degreesInRadian, yaw * degreesInRadian, 0});
}

Quat space::fromTo(Vec3 from, Vec3 to) {
  const Vec3 axis = from.unit().cross(to.unit());
  if (!zero(axis)) return Quat::around(axis, angle(from, to));
  if (from.dot(to) >= 0) return {};
  // Opposite directions have no cross product to turn around, so any axis perpendicular to from
  // will do. For a vertical from, that is right.
  const Vec3 upright = across(up, from);
  return Quat::around(zero(upright) ? right : upright, 180);
}

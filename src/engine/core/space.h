// Directions and rotations in the world.
#pragma once
#include <cfloat>

#include "engine/core/math.h"

namespace space {
inline const Vec3 up{0, 1, 0}, down{0, -1, 0}, right{1, 0, 0}, forward{0, 0, 1};
inline const Vec3 nowhere{-FLT_MAX, -FLT_MAX, -FLT_MAX};  // "no position"

inline bool same(Vec3 a, Vec3 b) { return a == b || (a - b).dot(a - b) < 1e-10f; }
inline bool zero(Vec3 v) { return v.dot(v) < 1e-10f; }
inline float distance(Vec3 a, Vec3 b) { return (a - b).length(); }
inline Vec3 flat(Vec3 v) { return {v.x, 0, v.z}; }
Vec3 along(Vec3 v, Vec3 axis);                                            // the part of v in the direction of axis
inline Vec3 across(Vec3 v, Vec3 normal) { return v - along(v, normal); }  // the part of v in the plane with this normal
float angle(Vec3 a, Vec3 b);                                              // in degrees, 0 to 180
Quat looking(Vec3 direction);                                             // turns the z axis to this direction, without a roll
Quat fromTo(Vec3 from, Vec3 to);                                          // the shortest turn
}  // namespace space

// Functions that follow a moving target smoothly. Angles are in degrees and take the shorter way round.
#pragma once
#include "engine/core/math.h"

namespace smooth {
constexpr float unlimited = 1e30f;

float deltaAngle(float from, float to);
float step(float from, float to, float part);  // slow at both ends
float towards(float from, float to, float most);
Vec3 towards(Vec3 from, Vec3 to, float most);
inline float towardsAngle(float from, float to, float most) { return towards(from, from + deltaAngle(from, to), most); }

// Moves like a spring that never overshoots, and arrives after about `seconds`.
Vec3 damp(Vec3 from, Vec3 to, Vec3& velocity, float seconds, float maxSpeed, float deltaTime);
float damp(float from, float to, float& velocity, float seconds, float maxSpeed, float deltaTime);
inline float dampAngle(float from, float to, float& velocity, float seconds, float maxSpeed, float deltaTime) {
  return damp(from, from + deltaAngle(from, to), velocity, seconds, maxSpeed, deltaTime);
}
}  // namespace smooth

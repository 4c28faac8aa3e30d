/*
 * Helpers that move numbers, angles and vectors towards a target, by a limited step or with a
 * velocity that the caller keeps between calls.
 */
#include "engine/motion/smooth.h"

namespace smooth {
float deltaAngle(float from, float to) {
  // The remainder lies between -180 and 180, so 190 becomes -170. Half a turn is always reported
  // as positive.
  const float delta = std::remainder(to - from, 360.f);
  return delta == -180 ? 180 : delta;
}

float step(float from, float to, float part) {
  part = std::clamp(part, 0.f, 1.f);
  return mix(from, to, part * part * (3 - 2 * part));
}

float towards(float from, float to, float most) { return std::abs(to - from) <= most ? to : from + std::copysign(most, to - from); }

Vec3 towards(Vec3 from, Vec3 to, float most) {
  // The target itself is returned once within reach, so that repeated steps arrive exactly.
  const float distance = (to - from).length();
  return distance <= most || distance == 0 ? to : from + (to - from) * (most / distance);
}

Vec3 damp(Vec3 from, Vec3 to, Vec3& velocity, float seconds, float maxSpeed, float deltaTime) {
  seconds = std::max(.0001f, seconds);
  // `decay` approximates exp(-x) and stays stable for long frames.
  const float omega = 2 / seconds, x = omega * deltaTime, decay = 1 / (1 + x + .48f * x * x + .235f * x * x * x);
  const Vec3 change = towards(Vec3(), from - to, maxSpeed * seconds), push = (velocity + change * omega) * deltaTime;
  velocity = (velocity - push * omega) * decay;
  const Vec3 result = from - change + (change + push) * decay;
  // A positive product means the result has passed the target, so it stops there and loses its
  // velocity.
  if ((to - from).dot(result - to) <= 0) return result;
  velocity = {};
  return to;
}

float damp(float from, float to, float& velocity, float seconds, float maxSpeed, float deltaTime) {
  Vec3 speed(velocity, 0);
  const float result = damp(Vec3(from, 0), Vec3(to, 0), speed, seconds, maxSpeed, deltaTime).x;
  velocity = speed.x;
  return result;
}
}  // namespace smooth

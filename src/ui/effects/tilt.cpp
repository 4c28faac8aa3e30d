/*
 * Turns the acceleration of the device into a shift and a turn of a layer. In each update both
 * axes are rounded to hundredths, mapped to 0 to 1 between their base values, smoothed by a
 * ShakeNot and spread over the ranges of position and rotation.
 */
#include "ui/effects/tilt.h"

#include <algorithm>

#include "engine/scene/loop.h"

DESCRIBE("Perspective", Perspective, void, tf, dis, timeShort, timeLong, rangePosX, rangePosY, rangeRotX, rangeRotY, basePosX, basePosY,
         isInput, used);

Question<Vec3()> deviceAcceleration;

float ShakeNot::Update(float to) {
  // The .001 prevents a division by zero. A part of 0.5 covers 0.5 * 1.5 = 0.75 of the distance,
  // and a part of 1 lands exactly on the target.
  const float was = cur, part = std::clamp(loop.delta / std::max(std::abs(to - cur) > dis ? timeShort : timeLong, .001f), 0.f, 1.f);
  cur += (to - cur) * part * (2 - part);
  return was;
}

// Returns where a value is between two ends, 0 to 1.
static float partOf(float value, float a, float b) {
  // The ends may come in either order; the lower one always gives 0. With -.8 and -.9, a value of
  // -.9 gives 0 and -.8 gives 1.
  const float low = std::min(a, b), high = std::max(a, b);
  return high > low ? (std::clamp(value, low, high) - low) / (high - low) : 0;
}
static float between(Vec2 range, float part) { return range.x + (range.y - range.x) * part; }

void Perspective::SetData(float far, float quick, float slow) {
  for (ShakeNot* each : {&shakeNotX, &shakeNotY}) each->SetData(far, quick, slow);
}
void Perspective::onStart() {
  originalPosition = object().position();
  originalRotation = object().world().rotation;
}

void Perspective::onUpdate() {
  if (isInput) acceleration = deviceAcceleration();
  // Zero counts as no reading and leaves the layer where it is.
  if (!used || !tf || acceleration == Vec3()) return;
  const float x = shakeNotX.Update(partOf(std::round(acceleration.x * 100) / 100, basePosX.x, basePosX.y));
  const float y = shakeNotY.Update(partOf(std::round(acceleration.y * 100) / 100, basePosY.x, basePosY.y));
  Pose& pose = tf->local;
  pose.position = {between(rangePosX, x), between(rangePosY, y), pose.position.z};
  // The axes cross over here: tilting along x turns the layer around y, and the reverse.
  pose.rotation = Quat::euler({between(rangeRotX, y), between(rangeRotY, x), pose.rotation.euler().z});
}

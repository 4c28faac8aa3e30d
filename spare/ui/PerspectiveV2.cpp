/*
 * Turns obj with the tilt of the device: each update maps two axes of the acceleration into their
 * ranges of degrees and keeps the roll as it is.
 */
#include "spare/ui/PerspectiveV2.h"

DESCRIBE("PerspectiveV2", PerspectiveV2, void, obj, dis, timeShort, timeLong, rangeRotY, rangeRotX);

void PerspectiveV2::onCreate() {
  for (ShakeNot* each : {&shakeNotX, &shakeNotY}) each->SetData(dis, timeShort, timeLong);
}

void PerspectiveV2::onUpdate() {
  if (!obj || rangeRotX.size() < 2 || rangeRotY.size() < 2) return;
  const Vec3 acceleration = deviceAcceleration();
  const auto turned = [](ShakeNot& follow, const std::vector<float>& range, float tilt) {
    // For a range from -10 to 10, tilt 0 asks for (0 + 10) / 20 = .5, which is 0 degrees, and tilt
    // 1 asks for 1, which is 10. A range without width would divide by zero, so it asks for 0.
    const float low = std::min(range[0], range[1]), wide = std::abs(range[1] - range[0]);
    return std::lerp(range[0], range[1], follow.Update(wide > 0 ? (wide * tilt / 2 - low) / wide : 0));
  };
  const float y = turned(shakeNotX, rangeRotY, acceleration.x), x = turned(shakeNotY, rangeRotX, acceleration.y);
  obj->local.rotation = Quat::euler({x, y, obj->local.rotation.euler().z});
}

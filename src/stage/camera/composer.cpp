/*
 * Measures how far a direction lies outside a guide and turns the view by that excess.
 * GetQuaternion runs this twice: first at once for the hard guide, then in small parts for the
 * soft one. Guides arrive as screen fractions and pass through ScreenToFOV, since the excess is
 * worked out in degrees.
 */
#include "stage/camera/composer.h"

#include <numbers>

#include "engine/core/space.h"
#include "engine/motion/smooth.h"

namespace composer {
static constexpr float radian = 180 / std::numbers::pi_v<float>;

// Returns the angle in degrees between the middle of the view and a point. `halves` is their distance in half screen heights.
static float angleAt(float halves, float fov) { return std::atan(halves * std::tan(fov / 2 / radian)) * radian; }

float Lens::fovH() const { return 2 * angleAt(aspect, fov); }

// Equal steps on the screen are not equal angles. With fov 90, y .75 is atan(.5) = 26.6 degrees
// above the middle, so it becomes .5 + 26.6 / 90 = .795. The edges 0 and 1 stay as they are.
Guide ScreenToFOV(Guide screen, Lens lens) {
  const auto across = [&](float x) { return .5f + angleAt((2 * x - 1) * lens.aspect, lens.fov) / lens.fovH(); };
  const auto upwards = [&](float y) { return .5f + angleAt(2 * y - 1, lens.fov) / lens.fov; };
  return {across(screen.xMin), across(screen.xMax), upwards(screen.yMin), upwards(screen.yMax)};
}

// With fov 60 and a direction 11 degrees from straight up, room is 31 and yMax is cut to 1 - 20 /
// 60 = .67. The other limit moves along if needed, so yMin never ends up above yMax.
bool ClampVerticalBounds(Guide& angles, Vec3 dir, float fov) {
  const float fromAbove = space::angle(dir, space::up), room = fov / 2 + 1;
  const float highest = 1 - (room - fromAbove) / fov, lowest = (fromAbove - (180 - room)) / fov;
  if (fromAbove < room && angles.yMax > highest) {
    angles.yMin = std::min(angles.yMin, highest);
    angles.yMax = highest;
    return true;
  }
  if (fromAbove > 180 - room && angles.yMin < lowest) {
    angles.yMin = lowest;
    angles.yMax = std::max(angles.yMax, lowest);
    return true;
  }
  return false;
}

Quat ApplyCameraRotation(Quat view, float pitch, float yaw) {
  // Yaw turns around the world's up and pitch around the view's own right, so a level view stays
  // level.
  return Quat::around(space::up, yaw) * view * Quat::around(space::right, pitch);
}

Quat PlaceWithinScreenBounds(Vec3 targetDir, Guide angles, Quat view, Lens lens, float deltaTime) {
  // A zero vector has no direction to measure.
  if (space::zero(targetDir)) return view;
  ClampVerticalBounds(angles, targetDir, lens.fov);
  const Vec3 from = space::looking(view * space::forward).euler(), to = space::looking(targetDir).euler();
  const auto beyond = [](float off, float least, float most, float whole) {
    // Zero inside the limits. With 35 degrees off and limits of 30 either way, 5 remain to be
    // turned.
    return off - std::clamp(off, (least - .5f) * whole, (most - .5f) * whole);
  };
  const float pitch = beyond(smooth::deltaAngle(from.x, to.x), angles.yMin, angles.yMax, lens.fov);
  const float yaw = beyond(smooth::deltaAngle(from.y, to.y), angles.xMin, angles.xMax, lens.fovH());
  // A step of .02 turns 1/5000 of the excess. The divisor is at least deltaTime, so the part never
  // exceeds 1.
  const float part = deltaTime > 0 ? deltaTime / std::max(100.f, deltaTime) : 1;
  return ApplyCameraRotation(view, pitch * part, yaw * part);
}

Quat GetQuaternion(Quat view, Lens lens, float margin, Vec3 dir, float deltaTime) {
  // Built from the forward direction alone, which drops any roll of the old view.
  const Quat level = space::looking(view * space::forward);
  const Quat within = PlaceWithinScreenBounds(dir, ScreenToFOV(HardGuideRect(margin), lens), level, lens, 0);
  return PlaceWithinScreenBounds(dir, ScreenToFOV(SoftGuideRect(margin), lens), within, lens, deltaTime);
}
}  // namespace composer

// Turns a view just far enough that a direction is inside a part of the screen.
#pragma once
#include "engine/core/math.h"

namespace composer {
struct Lens {
  float fov, aspect;  // vertical angle in degrees; width divided by height
  float fovH() const;
};

// An area, in fractions of the screen or of the lens's angles. y goes up.
struct Guide {
  float xMin, xMax, yMin = 0, yMax = 1;
};
inline Guide HardGuideRect(float margin) { return {std::min(margin, .5f), std::max(1 - margin, .5f)}; }
inline Guide SoftGuideRect(float margin) { return HardGuideRect(margin + .05f); }

// Turns immediately into the hard guide, then slowly towards the soft one.
Quat GetQuaternion(Quat view, Lens lens, float margin, Vec3 dir, float deltaTime);

Guide ScreenToFOV(Guide screen, Lens lens);
Quat PlaceWithinScreenBounds(Vec3 targetDir, Guide angles, Quat view, Lens lens, float deltaTime);  // deltaTime 0: all the way
bool ClampVerticalBounds(Guide& angles, Vec3 dir, float fov);  // so that the view never tips over a pole
Quat ApplyCameraRotation(Quat view, float pitch, float yaw);
}  // namespace composer

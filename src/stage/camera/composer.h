// Turns a view just so far that a direction lies within a part of the screen.
#pragma once
#include "engine/core/math.h"

namespace composer {
struct Lens {
  float fov, aspect;  // degrees from top to bottom; width by height
  float fovH() const;
};

// In parts of the screen, or of the lens's angles; y counts upwards.
struct Guide {
  float xMin, xMax, yMin = 0, yMax = 1;
};
inline Guide HardGuideRect(float margin) { return {std::min(margin, .5f), std::max(1 - margin, .5f)}; }
inline Guide SoftGuideRect(float margin) { return HardGuideRect(margin + .05f); }

// At once into the hard guide, and a little on towards the soft one.
Quat GetQuaternion(Quat view, Lens lens, float margin, Vec3 dir, float deltaTime);

Guide ScreenToFOV(Guide screen, Lens lens);
Quat PlaceWithinScreenBounds(Vec3 targetDir, Guide angles, Quat view, Lens lens, float deltaTime);  // no time: all the way
bool ClampVerticalBounds(Guide& angles, Vec3 dir, float fov);                                       // so that it never tips over a pole
Quat ApplyCameraRotation(Quat view, float pitch, float yaw);
}  // namespace composer

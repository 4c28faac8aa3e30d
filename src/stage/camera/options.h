// The player's camera options for battles, within the limits of the pictures.
#pragma once
#include <algorithm>

#include "framework/GameSetting.h"

struct CameraOption {
  const Stored<float>& setting;
  float least, most;
  float operator()() const { return std::clamp(setting(), least, most); }
  float changed() const { return (*this)() - setting.byDefault(); }
};

namespace cameraOptions {
inline constexpr CameraOption view{GameSetting::CameraView, 7.6f, 10};  // less would cut off the wagon, more would show the painting's edge
inline constexpr CameraOption lift{GameSetting::CameraOffY, -.5f, .2f}, pitch{GameSetting::CameraAngle, 45, 75};
}  // namespace cameraOptions

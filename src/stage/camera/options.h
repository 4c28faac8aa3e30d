// How a player likes to see his fights. Each option goes as far as the picture bears it.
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
inline constexpr CameraOption view{GameSetting::CameraView, 7.6f, 10};  // nearer the car would be cut, farther there is no painting
inline constexpr CameraOption lift{GameSetting::CameraOffY, -.5f, .2f}, pitch{GameSetting::CameraAngle, 45, 75};
}  // namespace cameraOptions

// How much an interface follows the screen's height instead of its width, by the screen's shape.
#pragma once
#include "engine/core/describe.h"

struct ScreenMatchModeData {
  float aspectRatio = 1.7777778f, match = 1;
};
class AdaptiveScreenSetting : public Object {
 public:
  std::vector<ScreenMatchModeData> screenMatchModeDatas;  // by their ratio
  static Ref<AdaptiveScreenSetting> I();
  static bool ChangeBundleData();  // once the update is there
  static float GetCurrentScreenMatch(float width, float height);
};

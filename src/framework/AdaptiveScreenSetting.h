// How much the interface scales with the screen's height instead of its width, for each shape of screen.
#pragma once
#include "engine/core/describe.h"

struct ScreenMatchModeData {
  float aspectRatio = 1.7777778f, match = 1;
};
class AdaptiveScreenSetting : public Object {
 public:
  std::vector<ScreenMatchModeData> screenMatchModeDatas;  // sorted by aspectRatio
  static Ref<AdaptiveScreenSetting> I();
  static bool ChangeBundleData();  // loads the update's copy; false: there is none
  static float GetCurrentScreenMatch(float width, float height);
};

// The part of the screen that nothing covers, and how the interface fits to the screen's shape.
#pragma once
#include "engine/core/describe.h"
#include "engine/core/math.h"

struct SafeArea {
  static inline float limitAspectRatio = -1;  // width to height; 0 and below: none
  static Rect GetSafeArea();                  // in pixels, from the lower left
  static Rect within(Rect safe, float width, float height, float limit);
  static float sides();  // how far the interface stays from the sides, in units
};

// How much the interface follows the screen's height instead of its width, by the screen's shape.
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

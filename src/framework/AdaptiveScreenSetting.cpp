/*
 * Finds how a screen of a given shape weighs height against width, from a table that is loaded on
 * first use. The update's table is tried first and the packaged one is the fallback; a later
 * ChangeBundleData replaces either.
 */
#include "framework/AdaptiveScreenSetting.h"

#include "framework/GlobalData.h"

DESCRIBE("ScreenMatchModeData", ScreenMatchModeData, void, aspectRatio, match);
DESCRIBE("AdaptiveScreenSetting", AdaptiveScreenSetting, void, screenMatchModeDatas);

static Ref<AdaptiveScreenSetting>& screenSetting() {
  static Ref<AdaptiveScreenSetting> setting;
  return setting;
}

Ref<AdaptiveScreenSetting> AdaptiveScreenSetting::I() {
  if (!screenSetting() && !ChangeBundleData())
    screenSetting() = makeFrom<AdaptiveScreenSetting>(packagedData("Data/AdaptiveScreenSetting"));
  return screenSetting();
}

bool AdaptiveScreenSetting::ChangeBundleData() {
  const Json bundled = bundledData("data/adaptivescreensetting", "AdaptiveScreenSetting");
  if (!bundled.isNull()) screenSetting() = makeFrom<AdaptiveScreenSetting>(bundled);
  return !bundled.isNull();
}

float AdaptiveScreenSetting::GetCurrentScreenMatch(float width, float height) {
  float match = .5f;
  for (const ScreenMatchModeData& row : I()->screenMatchModeDatas) {
    // Set before the test, so a screen wider than all rows keeps the last match. With rows 1.5 and
    // 2, a 1600 by 900 screen (1.78) takes the second; an empty table gives .5.
    match = row.match;
    if (width / height <= row.aspectRatio) break;
  }
  return match;
}

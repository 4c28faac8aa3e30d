/*
 * Hands the build's screen limits and frame rates to the classes that use them, once this object
 * is accepted as the only manager. It also registers as a data source, whose named values come
 * from the launch reply.
 */
#include "framework/ApplicationManager.h"

#include "framework/GameSetting.h"
#include "framework/GlobalData.h"
#include "framework/SafeArea.h"
#include "framework/TimeManager.h"

DESCRIBE("M.Common.ApplicationManager", ApplicationManager, void, maxResolution, minResolution, refreshRate, limitAspectRatio);

void ApplicationManager::onCreate() {
  // A rejected duplicate is already being destroyed, so it must not claim the data key or
  // overwrite the settings.
  if (!CheckInstance()) return;
  AddDataBind(DataSources::ApplicationManager);
  GameSetting::maxResolution = maxResolution;
  GameSetting::minResolution = minResolution;
  GameSetting::refreshRate = refreshRate;
  SafeArea::limitAspectRatio = limitAspectRatio;
  SetApplicationTime();
}

void ApplicationManager::onEnable() {
  // Does nothing on the first enable; after a disable, which gave up the instance, it claims it
  // again.
  if (std::exchange(isDisable, false)) CheckInstance();
}
void ApplicationManager::onDisable() {
  isDisable = true;
  if (isInstance()) SetInstance(nullptr);
}

void ApplicationManager::SetApplicationTime() {
  const int rate = GlobalData::I()->frameRate;
  // A rate of 0 or below falls back to 30.
  screenState.frameRate = rate > 0 ? rate : 30;
  TimeManager::targetFixedFrameRate(GlobalData::I()->fixedRate);
}

std::optional<int> ApplicationManager::GetBindIntValue(std::string_view name) {
  int value;
  return read(launchData()[name], value) ? std::optional(value) : std::nullopt;
}
std::optional<std::string> ApplicationManager::GetBindStringValue(std::string_view name) {
  const Json* value = launchData().find(name);
  return value ? std::optional(value->text()) : std::nullopt;
}

/*
 * Listens for the message about changed settings while enabled, and then schedules ApplySetting,
 * which sets the camera's HDR flag and viewport. Enabling schedules it too, because changes made
 * while the component was disabled were not heard.
 */
#include "framework/SettingGlobalCamera.h"

#include "engine/scene/messages.h"
#include "framework/GameSetting.h"
#include "framework/SafeArea.h"
#include "services/ConstUtility.h"

DESCRIBE("BaseSettingGlobal", BaseSettingGlobal, void);
DESCRIBE("SettingGlobalCamera", SettingGlobalCamera, BaseSettingGlobal, camera, processCameraHDR, regulateViewPort, m_viewPortAspectRatio);

void BaseSettingGlobal::onEnable() { messages.add(ConstUtility::MESSAGESETTINGCHANGED, this, &BaseSettingGlobal::UpdateSetting); }
void BaseSettingGlobal::onDisable() { messages.remove(ConstUtility::MESSAGESETTINGCHANGED, this, &BaseSettingGlobal::UpdateSetting); }

void SettingGlobalCamera::onCreate() {
  if (!camera) camera = object().get<Camera>();
}

void SettingGlobalCamera::onEnable() {
  BaseSettingGlobal::onEnable();
  UpdateSetting();
}

void SettingGlobalCamera::UpdateSetting() {
  // Drops a call that is still waiting, so several changes in one frame lead to one ApplySetting.
  cancel(&SettingGlobalCamera::ApplySetting);
  after(0, &SettingGlobalCamera::ApplySetting, Clock::real);
}

void SettingGlobalCamera::ApplySetting() {
  if (!camera) return;
  if (processCameraHDR) camera->allowHDR = GameSetting::IsHDR();
  const float width = float(screenState.displayWidth), height = float(screenState.displayHeight);
  const float limit = m_viewPortAspectRatio < 0 ? SafeArea::limitAspectRatio : m_viewPortAspectRatio;
  const Rect safe = SafeArea::within(screenState.safeArea, width, height, limit);
  if (!regulateViewPort || safe == screenState.safeArea) return;
  // The viewport is in fractions of the screen. With a limit of 0.4, a fully usable screen of 1000
  // x 2000 is cut to a width of 800 at x = 100, which gives {0.1, 0, 0.8, 1}.
  camera->viewport = width > height ? Rect{0, 1 - safe.bottom() / height, 1, safe.h / height} : Rect{safe.x / width, 0, safe.w / width, 1};
}

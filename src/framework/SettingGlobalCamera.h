// What the player's settings for the screen mean to a camera. It applies them a frame after they changed, however many did.
#pragma once
#include "engine/world/camera.h"

class BaseSettingGlobal : public Component {
 public:
  void onEnable() override;
  void onDisable() override;
  virtual void UpdateSetting() {}
};

class SettingGlobalCamera : public BaseSettingGlobal {
 public:
  Ref<Camera> camera;  // else the one beside it
  bool processCameraHDR = true;
  bool regulateViewPort = false;     // never wider or higher than the ratio allows, and within the safe area
  float m_viewPortAspectRatio = -1;  // width to height; below 0 that of the game counts, 0: any
  void onCreate() override;
  void onEnable() override;
  void UpdateSetting() override;
  void ApplySetting();
};

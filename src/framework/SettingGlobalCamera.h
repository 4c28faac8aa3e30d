// Applies the player's screen settings to a camera, once, in the frame after they have changed.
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
  Ref<Camera> camera;  // by default the one on the same object
  bool processCameraHDR = true;
  bool regulateViewPort = false;     // cuts the view down to the aspect ratio below
  float m_viewPortAspectRatio = -1;  // width to height; below 0: the game's limit, 0: no limit
  void onCreate() override;
  void onEnable() override;
  void UpdateSetting() override;
  void ApplySetting();
};

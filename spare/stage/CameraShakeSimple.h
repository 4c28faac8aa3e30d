// Shakes a camera's view for so many swings, each weaker than the last. Its object stays where it is.
#pragma once
#include "engine/world/camera.h"

class CameraShakeSimple : public Component {
 public:
  Ref<Camera> mainCamera;  // else the one beside it, else the main one
  float duration = 1;
  int numberOfShakes = 2;
  Vec3 shakeAmount{1, 1, 1}, rotationAmount{1, 1, 1};
  float distance = .1f, decay = .2f;
  bool m_Run = false;

  bool Init();
  void ShakeStart(bool isUpdate);  // else somebody calls ShakeUpdate
  void ShakeUpdate(float time);
  void ShakeStop();
  void onEnable() override { Init(); }
  void onUpdate() override;

 private:
  bool isSpent() const;
  Vec3 mod;  // a sign for each axis
  float deltaTime = 0, currentDuration = 0, shakeDistance = 0, rotationStrength = 0;
  bool IsUpdate = false;
};

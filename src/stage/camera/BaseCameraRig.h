// What moves a camera: after every frame it is placed, and whoever depends on that is told.
#pragma once
#include "engine/world/camera.h"

class BaseCameraRig : public Component {
 public:
  Ref<Camera> camera;  // else the first here or below
  Ref<SceneObject> Anchor;
  int Mode = 0;
  bool LockMode = false, FrameLockForward = false;
  bool FrameForceToFollowAnchor = false;  // once: face as the anchor does
  float DeltaTime = 0;
  Event<float, const Ref<BaseCameraRig>&> OnPostLateUpdate;

  virtual void RigLateUpdate(float) {}
  void OnControllerLateUpdate(float deltaTime);  // a step, and its event
  void onCreate() override;
};

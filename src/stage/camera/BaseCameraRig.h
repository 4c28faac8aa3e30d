// Moves a camera late in each frame, when everything else has moved. Then raises an event.
#pragma once
#include "engine/world/camera.h"

class BaseCameraRig : public Component {
 public:
  Ref<Camera> camera;  // by default the first on this object or below it
  Ref<SceneObject> Anchor;
  int Mode = 0;
  bool LockMode = false, FrameLockForward = false;
  bool FrameForceToFollowAnchor = false;  // faces in the anchor's direction for one step
  float DeltaTime = 0;
  Event<float, const Ref<BaseCameraRig>&> OnPostLateUpdate;

  virtual void RigLateUpdate(float) {}
  void OnControllerLateUpdate(float deltaTime);  // moves the camera one step, then raises the event
  void onCreate() override;
};

// The town's camera. It follows the player at a fixed angle, whatever the camera options say, and never looks past the painting's edge.
#pragma once
#include "stage/camera/OrbitRig.h"

namespace town {

class Town_Camera : public OrbitRig {
 public:
  static inline Ref<Town_Camera> instance;
  Ref<Camera> mainCamera() const { return camera; }
  Vec3 groundAt(Vec2 screen) const;
  void lookAt(Vec3 place);  // looks at this place until there is a figure to follow
  void follow(const Ref<SceneObject>& role);
  Ref<SceneObject> talker;  // if set, the camera looks at this object, shifted by besideTalker
  Vec3 besideTalker;
  void ResetCamera() { cameraResetImmediate = true; }
  void LockTargetMode(bool value) { lockPlayerTarget = value; }
  void RotateCamera(Vec2 by) { ViewX = std::abs(by.x) <= 1 ? 0 : std::copysign(std::max(5.f, std::abs(by.x)), by.x); }
  void OnCameraOptionChange() override {}
  void RigLateUpdate(float deltaTime) override;
  void onCreate() override;

 private:
  Ref<SceneObject> aim, followed;
};

}  // namespace town

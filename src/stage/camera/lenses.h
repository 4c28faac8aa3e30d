// What stands beside a rig and tells its camera how much to see.
#pragma once
#include <optional>

#include "engine/world/camera.h"
#include "stage/camera/AbstractTargetFollower.h"

// The angle at which a target fills the view.
class TargetFieldOfView : public AbstractTargetFollower {
 public:
  float m_ZoomAmountMultiplier = 2;
  float fieldOfView = 60;

  void SetTarget(const Ref<SceneObject>& target) override;
  void FollowTarget(float deltaTime) override;
  void Update(float deltaTime) { FollowTarget(deltaTime); }
  static float MaxBoundsExtent(const SceneObject& object);
  void onStart() override { SetTarget(m_Target); }
  void onFixed() override {}  // its rig drives it
  void onLate() override {}
  void onDisable() override { m_Target = nullptr; }

 private:
  float m_BoundSize = 0;
};

// One camera takes over the pose and lens of another: at once, or blended in, and out again once the other is gone.
class AutoCameraAttributeClone : public Component {
 public:
  Ref<Camera> F_Camera, M_Camera;  // the source; the mirror, else the one beside it
  bool autoDoLateUpdate = true;
  bool clonePosition = true, cloneRotation = true, cloneFieldOfView = true, cloneClippingPlanes = true, cloneViewportRect = true;
  bool cloneProjection = false, cloneCullingMask = false, cloneDepth = false, cloneHDR = false;
  float fadeInTime = 0, currentFadeInTime = 0, fadeDeltaTime = -1;

  void DoLateUpdate();
  void onCreate() override;
  void onEnable() override { onLate(); }
  void onLate() override;

 private:
  struct View {
    explicit View(const Camera& camera);
    Pose pose;
    float size, fieldOfView, nearest, farthest;
  };
  void blendTo(const View& view, float weight);
  std::optional<View> last;
};

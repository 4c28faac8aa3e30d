// Components beside a rig that control its camera's lens.
#pragma once
#include <optional>

#include "engine/world/camera.h"
#include "stage/camera/AbstractTargetFollower.h"

// Computes the angle at which a target fills the view.
class TargetFieldOfView : public AbstractTargetFollower {
 public:
  float m_ZoomAmountMultiplier = 2;
  float fieldOfView = 60;

  void SetTarget(const Ref<SceneObject>& target) override;
  void FollowTarget(float deltaTime) override;
  void Update(float deltaTime) { FollowTarget(deltaTime); }
  static float MaxBoundsExtent(const SceneObject& object);
  void onStart() override { SetTarget(m_Target); }
  void onFixed() override {}  // the rig calls Update()
  void onLate() override {}
  void onDisable() override { m_Target = nullptr; }

 private:
  float m_BoundSize = 0;
};

// Copies the pose and lens of one camera to another, immediately or blended in. When the source is gone, they are blended out.
class AutoCameraAttributeClone : public Component {
 public:
  Ref<Camera> F_Camera, M_Camera;  // source; copy, by default the camera on this object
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

// Moves an object along with the battle's camera: weather, fog or a light.
#pragma once
#include "engine/scene/messages.h"
#include "engine/scene/scene.h"

class TransformFollow : public Component {
 public:
  Ref<SceneObject> m_transform;  // the object to move; null: this component's own
  std::string followName;        // a child of the camera to follow; empty: the camera itself
  bool lockY = false, isLocal = true;
  Vec3 offset, eulerAngles;

  virtual Ref<SceneObject> GetFollowTransform();
  void UpdateTransform();
  void onCreate() override;
  void onLate() override { UpdateTransform(); }

 protected:
  Ref<SceneObject> followTransform;
};

class TransformFollowCamera : public TransformFollow {};

// The game event "r_1" sets its scale, with [scale, seconds, useMultiply].
class FogFollowCamera : public TransformFollowCamera {
 public:
  Vec3 localScale{1, 1, 1};
  float localScaleSmoothTime = .1f;
  bool useMultiply = true;

  void OnSetScale(const Message& message);
  void onCreate() override;
  void onDestroy() override;
};

// What stays at a distance from the battle's camera, or from the player: weather, fog, a light.
#pragma once
#include "engine/scene/messages.h"
#include "engine/scene/scene.h"

class TransformFollow : public Component {
 public:
  Ref<SceneObject> m_transform;  // what is moved; else its own object
  std::string followName;        // something below the followed one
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

// A game event for "r_1" sets its scale: [scale, seconds, as a factor].
class FogFollowCamera : public TransformFollowCamera {
 public:
  Vec3 localScale{1, 1, 1};
  float localScaleSmoothTime = .1f;
  bool useMultiply = true;

  void OnSetScale(const Message& message);
  void onCreate() override;
  void onDestroy() override;
};

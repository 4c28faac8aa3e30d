// Follows a target, by default the object tagged "Player". m_UpdateType says when in the frame.
#pragma once
#include "engine/scene/scene.h"

class AbstractTargetFollower : public Component {
 public:
  enum class UpdateType : int { FixedUpdate, LateUpdate, ManualUpdate };
  Ref<SceneObject> m_Target;
  bool m_AutoTargetPlayer = true;
  UpdateType m_UpdateType = UpdateType::FixedUpdate;

  virtual void SetTarget(const Ref<SceneObject>& target) { m_Target = target; }
  virtual void FollowTarget(float deltaTime) = 0;
  void FindAndTargetPlayer();
  void ManualUpdate() { step(UpdateType::ManualUpdate); }
  void onStart() override;
  void onFixed() override { step(UpdateType::FixedUpdate); }
  void onLate() override { step(UpdateType::LateUpdate); }

 private:
  void step(UpdateType now);
};

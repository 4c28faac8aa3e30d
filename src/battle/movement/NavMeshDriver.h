// Walks a fighter to a point or after a target. The NavAgent plans the way, and the fighter's own physics carry out the steps.
#pragma once
#include "engine/navigation/navigation.h"

class Animator;
class Character;
class CharacterController;

class NavMeshDriver : public Component {
 public:
  Ref<Character> character;
  bool UseNavMeshPosition = false, ClearTargetOnStop = true, nav2D = true;
  float StopDistance = 0.1f;
  float SlowDistance = 4, SlowFactor = 0.25f;  // nearer than SlowDistance to a corner, the speed is SlowFactor
  float overrideMovementSpeed = -1;            // for this walk; below 0: the fighter's own speed
  float _MovementSpeed = 5, _RotationSpeed = 120, _JumpForce = 10;
  Vec3 RootMotionMovement;  // in the last animation step, in the fighter's local coordinates
  Quat RootMotionRotation;
  Ref<SceneObject> _Target;
  Vec3 _TargetPosition;

  bool IsEnabled() const { return _IsEnabled; }
  virtual void IsEnabled(bool on);
  Ref<SceneObject> Target() const { return _Target; }
  virtual void Target(const Ref<SceneObject>& target);
  Vec3 TargetPosition() const { return _TargetPosition; }
  virtual void TargetPosition(Vec3 point);     // space::nowhere: no target
  bool walkTo(Vec3 destination, float speed);  // enables the driver; false: the fighter can't walk now
  virtual void ClearTarget(bool clearAll);
  virtual void SetDestination(Vec3 destination) { SetAgentDestination(destination); }
  virtual bool SetAgentDestination(Vec3 destination);
  virtual void RotateFollowCamera2D(Vec3 targetPoint);

  bool IsTargetSet() const { return mIsTargetSet; }
  bool HasArrived() const { return mHasArrived; }
  bool IsInSlowDistance() const { return mIsInSlowDistance; }
  Ref<NavAgent> NavMeshAgent() const { return mNavMeshAgent; }
  virtual float MovementSpeed() const;
  virtual float RotationSpeed() const;
  virtual float JumpForce() const;

  void onCreate() override;
  void onStart() override;
  void onEnable() override;
  void onDisable() override;
  void onFixed() override { OnUpdate(); }

 protected:
  struct Steering {
    Vec3 direction;
    float step = 0, yaw = 0;
  };
  virtual void OnUpdate();
  virtual void OnCharacterControllerMoveEnd();
  virtual void OnArrived();
  virtual void OnSlowDistanceEntered() {}
  virtual Steering CalculateMove(Vec3 waypoint) const;
  virtual Steering CalculateMove2D(Vec3 waypoint) const;
  Pose pose() const;  // of the fighter or, without one, of this object
  float flatDistanceTo(Vec3 point) const;

  Ref<NavAgent> mNavMeshAgent;
  Ref<CharacterController> mActorController;
  bool _IsEnabled = true, mIsTargetSet = false, hasNewTargetSet = false, mHasArrived = false, mIsInSlowDistance = false;
  Vec3 mWaypoint, mAgentDestination;

 private:
  bool hasFighter() const;
  void halt();
  void standStill();
  Vec3 nextStep();
  void moveEnded() { OnCharacterControllerMoveEnd(); }
  Ref<Animator> mAnimator;
};

// Handles a fighter's walking, pushes, gravity and pull-ins, and the states and clips of flight and landing.
#pragma once
#include "engine/scene/scene.h"

class Character;
class CharacterController;
class ControlsScript;
class MoveInfo;
class MoveSetScript;
struct PhysicsData;
class PullIn;
struct RayHit;

class PhysicsScript : public Component {
 public:
  struct AirTime {
    float total = 0, up = 0;
  };

  float airTime = 0, airUpTime = 0;  // expected after the last push
  bool isTakingOff = false, isLanding = false;
  int currentAirJumps = 0;
  Vec3 moveVelocity, moveDirection;  // in this step, in the fighter's local coordinates
  float verticalForce = 0;           // pushes for the next step
  Vec3 horizontalForce;
  float verticalTotalForce = 0;  // not 0 while a landing is to come
  Ref<Character> character;
  Ref<CharacterController> actorController;

  void SetComponent();
  void Initialize() { SetComponent(); }
  void ClearPhysicsData();
  bool freeze() const;
  bool IsGrounded() const;
  bool IsMoving() const;

  void InputMove(Vec3 direction, bool resetVelocity);  // x: away from the camera, z: to its right
  void Move(Vec3 localVelocity, bool toRotateToVDir, bool resetVelocity);
  void Rotate(float angleNormal);  // above 0 to the camera's right, below to its left
  void Rotate(Quat rotation);

  void AddForce(Vec3 push);
  void ResetForces(bool resetXZ, bool resetY);
  void SetVerticalData(float appliedForce);
  void ApplyNewWeight(float weight);
  void ResetWeight();
  void ForceGrounded();
  void ResetLanding() { isLanding = false; }
  // Converts a push from the attacker's local coordinates to the world's. The target may be null.
  static Vec3 TransformForceDirection(const Ref<SceneObject>& owner, const Ref<SceneObject>& target, Vec3 force, Vec3 useForceDirPosOffset,
                                      bool useForceDirection, bool useForceDirY);

  AirTime GetAirTimeByVelocity(float velocity, float gravity, float gravityScale = 1) const;
  AirTime GetAirTimeByImpulseForce(float velocity, float force, float gravity, float gravityScale = 1) const;
  AirTime GetAirTimeByForce(float velocity, float force, float gravity, float time, float gravityScale = 1) const;
  AirTime GetPossibleAirTime(float appliedForce) const;
  AirTime GetPossibleAirTime(float velocity, float appliedForce) const;
  float GetCurrentAirUpTime() const;
  float GetCurrentAirFallTime() const;

  void ApplyForces(const Ref<MoveInfo>& move = nullptr);  // once in each step, before DoCCtroUpdate
  void DoCCtroUpdate(float deltaTime, bool isFixedUpdate);

 private:
  const PhysicsData& physicData() const;
  bool stunned() const;
  bool turnsByItself() const;
  RayHit groundBelow() const;
  void resetMovement();
  void walkWith(Vec3 velocity);
  void updateModelView();
  float jumpArc() const;
  void weighGravity(const Ref<MoveInfo>& move);
  void pullIn(const Ref<MoveInfo>& move);
  bool drag(PullIn& pull);
  bool confirmLanding(float push);
  bool land();
  void playWalk(const Ref<MoveInfo>& move, Vec3 step);
  void fly(const Ref<MoveInfo>& move);
  bool playThrown(float seconds, float mark);

  Ref<ControlsScript> m_ctroScript;
  Ref<MoveSetScript> m_moveSetScript;
  int prevIsGroundTimes = 0;
  double _gravityWeightTime = 0;  // below 0 while a curve sets the weight
};

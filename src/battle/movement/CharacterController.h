// Collects a character's moves, pushes and rotations between two steps. From these, it gives the motor the new velocity and rotation.
#pragma once
#include <optional>

#include "engine/physics/motor.h"

class CharacterController : public Component, public MotorLogic {
 public:
  static constexpr float weightOfMass = 35;
  struct Force {
    enum Mode { Continuous, Impulse } Type;
    Vec3 Value;
    float StartTime, Duration;  // in seconds of fixedTimeUnPause(); a Duration of 0 never ends
  };

  bool m_isFixed = false;  // true: updates do nothing
  bool autoDoFixedUpdate = false;
  bool IsGravityEnabled = true;
  Vec3 Gravity{0, -9.81f, 0};
  float gravityWeight = 1;
  float Mass = 2;  // the weight divided by 35
  bool ignoreFriction = false;
  float airResistance_S = 1, airResistance_C = 0.8f, airResistance_P = 0.8f, friction_C = 1;
  float m_characterRadius = -1;  // below 0: the capsule's
  float GroundingDistance = 0, GroundingStartOffset = 0;
  bool ignoreOtherController = false;
  bool AllowPushback = false, AllowOtherPushBack = false;
  int PushBackWeights = 0;  // it pushes characters whose PushBackWeights isn't higher
  std::vector<Ref<Collider>> ignoredColliders, originalIgnoredColliders;

  // --- state after the last update
  bool IsGrounded = true, PrevIsGrounded = true;
  float FallDuration = 0, maxtGroundDistance = 0, lastMaxtGroundDistance = 0;
  Vec3 GroundSurfacePoint, forceVelocity;
  std::vector<Force> AppliedForces;
  Event<const Ref<CharacterController>&, float> OnCharacterControllerMoveEnd;

  Motor& motor() const;  // added if missing; it has the step height, slope, ground layers and simulated mass
  Vec3 Velocity() const { return motor().velocity; }
  Vec3 Position() const { return motor().position(); }
  Quat Rotation() const { return motor().rotation(); }
  Vec3 CharacterForward() const { return Rotation() * Vec3(0, 0, 1); }
  Vec3 CharacterUp() const { return Rotation() * Vec3(0, 1, 0); }
  float MaxStepHeight() const { return motor().maxStepHeight; }
  float CharacterRadius() const;

  // --- movement in the next update
  void Move(Vec3 movement) { mTargetMove += movement; }
  void RelativeMove(Vec3 movement) { Move(Rotation() * movement); }
  void SetVelocity(Vec3 velocity) { mTargetVelocity = velocity; }
  void SetRelativeVelocity(Vec3 velocity) { SetVelocity(Rotation() * velocity); }
  void Rotate(Quat rotation) { mTargetRotate = mTargetRotate * rotation; }
  void SetRotationVelocity(Vec3 degrees) { mTargetRotationVelocity = degrees; }
  void AddImpulse(Vec3 force);
  void AddForce(Vec3 force, float duration);
  void RemoveAllForce() { AppliedForces.clear(); }

  // --- immediate changes
  void SetPosition(Vec3 position) { motor().setPosition(position); }
  void SetRotation(Quat rotation) { motor().setRotation(rotation); }
  void SetPositionAndRotation(Vec3 position, Quat rotation);

  // --- ignored collisions
  bool IsIgnoringCollision(const Ref<Collider>& collider) const;
  void IgnoreCollision(const Ref<Collider>& collider, bool ignore);
  void IgnoreColliderLayer(int layer, bool value);  // while any request is active, only the ground stops the character
  void ClearIgnoreCollisions();
  void DoIgnoredColliders();
  void AddOriginalIgnoredColliders();

  void DoUpdate(float deltaTime, bool isFixedUpdate);
  RayHit TestGrounding(Vec3 position, Vec3 up) const;  // the result's distance is from the feet to the ground
  static Vec3 GetTotalVelocityFromCharacterController(const CharacterController& other, Vec3 point, float deltaTime);
  void ResetData();

  void onCreate() override { motor(); }
  void onEnable() override { DoIgnoredColliders(); }
  void onDisable() override;
  void onFixed() override;

 private:
  void beforeMove(float seconds) override;
  bool isBlockedBy(const Collider& collider) const override;
  void onGroundHit(const RayHit& hit) override { GroundSurfacePoint = hit.point; }
  void updateRotation(Quat& rotation, float seconds) override;
  void updateVelocity(Vec3& velocity, float seconds) override;
  void onMovementHit(const RayHit& hit, Vec3 obstruction, bool stable) override;
  void onBodyHit(const Ref<Body>& body, const RayHit& hit, Vec3 velocity) override;
  void project(Vec3& movement, Vec3 obstruction, bool stable) const override;
  void afterMove(float seconds) override;

  void ignoreNeighbours();
  bool rises(Vec3 velocity) const;
  Vec3 tangent(Vec3 movement, Vec3 surface) const;
  Vec3 withoutLastMove(Vec3 velocity, Vec3 move) const;
  Vec3 ProcessForces();
  Vec3 slowed(Vec3 velocity, float seconds) const;
  bool mayPush(const CharacterController& other) const;
  bool isLetPastBy(const SceneObject& unit) const;
  float pushRatio(CharacterController& other);

  struct Ignored {
    int id;  // still known when the collider is gone
    Ref<Collider> collider;
  };
  void release(const Ignored& ignored);

  int capsuleId = 0;
  mutable Ref<Motor> motor_;
  Vec3 mTargetMove, mTargetRotationVelocity;
  std::optional<Vec3> mTargetVelocity, lastMoveVelocity;
  Quat mTargetRotate;
  float deltaTime = 0;
  std::vector<Ignored> IgnoredColliders;
  int ignoreColliderLayer = 0;  // number of active requests
  bool isDoIgnoredColliders = false, ignoreOtherControllerFall = false, lastIgnoreOtherController = false;
  float temp_SimulatedMass = 0, temp_massRatio = 0;  // for pushes within one frame
  int PVFRHitsFrame = 0;
};

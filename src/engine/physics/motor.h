// Moves a character's capsule through the world: along the ground, up steps, sliding along what is in the way.
#pragma once
#include "engine/physics/physics.h"

class Motor;

// What a motor asks of the character that it moves, in this order.
class MotorLogic {
 public:
  virtual void beforeMove(float seconds) = 0;
  virtual bool isBlockedBy(const Collider& collider) const = 0;
  virtual void onGroundHit(const RayHit& hit) = 0;
  virtual void updateRotation(Quat& rotation, float seconds) = 0;
  virtual void updateVelocity(Vec3& velocity, float seconds) = 0;
  virtual void onMovementHit(const RayHit& hit, Vec3 obstruction, bool stable) = 0;
  virtual void onBodyHit(const Ref<Body>& body, const RayHit& hit, Vec3 velocity) = 0;  // once a move for each body
  virtual void project(Vec3& movement, Vec3 obstruction, bool stable) const = 0;
  virtual void afterMove(float seconds) = 0;

 protected:
  ~MotorLogic() = default;
};

// Its object's origin is at the feet. It brings its own capsule and body, unless the object has them.
class Motor : public Component {
 public:
  float radius = 0.25f, height = 1.2f;  // of the capsule that it brings
  float maxStepHeight = 0.3f, maxSlopeAngle = 60;
  float simulatedMass = 1;
  LayerMask groundLayers = 1 << 3;  // what it can stand on
  Vec3 velocity;

  struct Ground {
    bool stable = false;
    Vec3 normal{0, 1, 0};
    Ref<Collider> collider;
  };
  const Ground& ground() const { return ground_; }  // as it was found before the last move
  bool landed() const { return landed_; }           // the last move ended on something that one can stand on
  bool mustLeaveGround() const { return leaving; }
  void leaveGround() { leaving = true; }  // isn't pulled down to it in the next move

  Ref<CapsuleCollider> capsule();
  Ref<Body> body();
  Vec3 position() const { return moving ? at : object().position(); }
  Quat rotation() const { return moving ? turn : object().world().rotation; }
  void setPosition(Vec3 to);  // a jump
  void setRotation(Quat to);
  RayHit sweepGround(Vec3 from, Vec3 direction, float distance);  // its capsule, against what it can stand on

  void move(MotorLogic& logic, float seconds);
  void onCreate() override;

 private:
  class Move;
  Ref<CapsuleCollider> capsule_;
  Ref<Body> body_;
  Ground ground_;
  Vec3 at;
  Quat turn;
  bool moving = false, leaving = false, landed_ = false;
};

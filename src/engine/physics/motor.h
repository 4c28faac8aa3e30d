// Moves a character's capsule through the world: along the ground, up steps, and along obstacles.
#pragma once
#include "engine/physics/physics.h"

class Motor;

// A motor calls these on the character that it moves, in this order.
class MotorLogic {
 public:
  virtual void beforeMove(float seconds) = 0;
  virtual bool isBlockedBy(const Collider& collider) const = 0;
  virtual void onGroundHit(const RayHit& hit) = 0;
  virtual void updateRotation(Quat& rotation, float seconds) = 0;
  virtual void updateVelocity(Vec3& velocity, float seconds) = 0;
  virtual void onMovementHit(const RayHit& hit, Vec3 obstruction, bool stable) = 0;
  virtual void onBodyHit(const Ref<Body>& body, const RayHit& hit, Vec3 velocity) = 0;  // called once per move for each body
  virtual void project(Vec3& movement, Vec3 obstruction, bool stable) const = 0;
  virtual void afterMove(float seconds) = 0;

 protected:
  ~MotorLogic() = default;
};

// The object's origin is at the character's feet. If the object has no capsule or body, the motor adds them.
class Motor : public Component {
 public:
  float radius = 0.25f, height = 1.2f;  // size of the capsule that it adds
  float maxStepHeight = 0.3f, maxSlopeAngle = 60;
  float simulatedMass = 1;
  LayerMask groundLayers = 1 << 3;  // what it can stand on
  Vec3 velocity;

  struct Ground {
    bool stable = false;
    Vec3 normal{0, 1, 0};
    Ref<Collider> collider;
  };
  const Ground& ground() const { return ground_; }  // as found before the last move
  bool landed() const { return landed_; }           // the last move has hit ground that one can stand on
  bool mustLeaveGround() const { return leaving; }
  void leaveGround() { leaving = true; }  // the next move doesn't pull it down to the ground

  Ref<CapsuleCollider> capsule();
  Ref<Body> body();
  Vec3 position() const { return moving ? at : object().position(); }
  Quat rotation() const { return moving ? turn : object().world().rotation; }
  void setPosition(Vec3 to);  // immediately, without moving there
  void setRotation(Quat to);
  RayHit sweepGround(Vec3 from, Vec3 direction, float distance);  // the first ground that its capsule would hit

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

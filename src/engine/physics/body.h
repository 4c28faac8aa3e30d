// Moves its object in each fixed step, by velocity and gravity. The object is drawn between its last two places.
#pragma once
#include "engine/scene/scene.h"

class Body : public Component {
 public:
  bool isKinematic = false;  // moved by code alone, not by velocity and gravity
  bool useGravity = true;
  bool interpolate = true;
  float drag = 0;
  Vec3 velocity, angularVelocity;  // per second; angularVelocity in radians around the world's axes

  Vec3 position() const { return object().position(); }
  void moveTo(Vec3 position);  // immediately, but drawn as a movement. Setting the object's position is drawn as a jump.

  void onEnable() override;
  void onDisable() override;

 private:
  friend class PhysicsWorld;
  void step(float seconds);
  void slide(Vec3 way);
  void showBetween(float part);
  void showTrue();

  Vec3 from, to, shown;  // relative to the parent
  double movedAt = -1;   // the fixed time of the last move
  bool between = false;
};

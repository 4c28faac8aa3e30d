// What moves by itself, once each fixed step, and is drawn between its last two places.
#pragma once
#include "engine/scene/scene.h"

class Body : public Component {
 public:
  bool isKinematic = false;  // it is only ever put somewhere: velocity and gravity don't move it
  bool useGravity = true;
  bool interpolate = true;
  float drag = 0;
  Vec3 velocity, angularVelocity;  // in a second; radians around the world's axes

  Vec3 position() const { return object().position(); }
  void moveTo(Vec3 position);  // at once, but drawn as a way there. Setting its object's place is a jump.

  void onEnable() override;
  void onDisable() override;

 private:
  friend class PhysicsWorld;
  void step(float seconds);
  void slide(Vec3 way);
  void showBetween(float part);
  void showTrue();

  Vec3 from, to, shown;  // as its parent counts
  double movedAt = -1;   // the fixed time of the last move
  bool between = false;
};

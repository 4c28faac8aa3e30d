// How figures walk on a map: steered in a direction, or along a path around the houses.
#pragma once
#include <optional>

#include "engine/scene/scene.h"

class Particles;
class PersonModel;

namespace town {

constexpr float pitch = 30;  // the camera's; figures lean back by the same angle to face it

// Finds the path to a point, and leads along it step by step.
class Town_NavMeshDriver {
 public:
  float StopDistance = .1f;
  Callback<> OnArrivedTarget;
  bool SetDestination(Vec3 from, Vec3 to);  // leads to the nearest walkable place. False: no path leads there
  void ClearTarget() {
    corners.clear();
    OnArrivedTarget = {};
  }
  bool IsTargetSet() const { return !corners.empty(); }
  Vec3 advance(Vec3 from, float distance);  // returns the next place. On arrival, no target is set any more

 private:
  std::vector<Vec3> corners;  // corners of the path ahead; the next one is last
};

class Town_MoveControl : public Component {
 public:
  static Ref<Town_MoveControl> of(const Ref<PersonModel>& model, float speed);  // lets a model walk
  Ref<PersonModel> model;
  float moveSpeed = 5;
  Vec3 HorizontaDirection;  // the direction on the ground; zero: nobody steers the figure
  Town_NavMeshDriver currentAgent;
  Event<> onStopped;

  void place(Vec3 at);  // puts the figure there, or at the nearest walkable place
  bool AutoMoveToPos(Vec3 pos, float stopDistance = .05f, Callback<> onCompleted = {});
  void StopMove();
  void stepTo(Vec3 at);  // puts the figure there, and turns it. For code that moves a figure without steering: call it once a frame
  void face(float towardsX);
  bool facesLeft() const { return object().local.scale.x < 0; }
  bool isWalking() const { return runs; }

  void onEnable() override { runs = false; }
  void onDisable() override { HorizontaDirection = {}; }
  void onUpdate() override;

 private:
  void followWay();
  void showRun(bool on);
  void raiseDust(bool on);
  Ref<Particles> dust;  // under running feet
  bool runs = false;
  float stillFor = 1;  // seconds since the last step
};

}  // namespace town

// The legs of everybody who walks a map: pushed in a direction, or led along a way around the houses.
#pragma once
#include <optional>

#include "engine/scene/scene.h"

class Particles;
class PersonModel;

namespace town {

constexpr float pitch = 30;  // of the camera; figures lean back by as much, to face it

// Finds the way to a point and tells, step by step, where it leads.
class Town_NavMeshDriver {
 public:
  float StopDistance = .1f;
  Callback<> OnArrivedTarget;
  bool SetDestination(Vec3 from, Vec3 to);  // to the nearest place that one can stand on. False: there is none
  void ClearTarget() {
    corners.clear();
    OnArrivedTarget = {};
  }
  bool IsTargetSet() const { return !corners.empty(); }
  Vec3 advance(Vec3 from, float distance);  // afterwards he has arrived if no target is set any more

 private:
  std::vector<Vec3> corners;  // that lie ahead, the next one last
};

class Town_MoveControl : public Component {
 public:
  static Ref<Town_MoveControl> of(const Ref<PersonModel>& model, float speed);  // a model learns to walk
  Ref<PersonModel> model;
  float moveSpeed = 5;
  Vec3 HorizontaDirection;  // on the ground; zero: he isn't pushed
  Town_NavMeshDriver currentAgent;
  Event<> onStopped;

  void place(Vec3 at);  // or as near to it as one can stand
  bool AutoMoveToPos(Vec3 pos, float stopDistance = .05f, Callback<> onCompleted = {});
  void StopMove();
  void stepTo(Vec3 at);  // for who is moved by somebody else, once a frame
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
  float stillFor = 1;  // seconds since his last step
};

}  // namespace town

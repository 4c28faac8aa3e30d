// Paths over the ground. The mesh is built from obstacles and from the box colliders on the layers Ground and Wall. That happens when it is
// first needed, and again when one of them has appeared, disappeared or moved.
#pragma once
#include <optional>

#include "engine/scene/scene.h"

enum class PathStatus { complete, partial, invalid };  // partial: it ends as near to the goal as possible

struct NavPath {
  PathStatus status = PathStatus::invalid;
  std::vector<Vec3> corners;  // including both ends
  float length() const;
};

namespace navigation {
std::optional<Vec3> nearest(Vec3 to, float within);  // a point to stand on
NavPath path(Vec3 from, Vec3 to);
void forget();  // drops the mesh of a closed scene
}  // namespace navigation

// A box that paths lead around.
class NavObstacle : public Component {
 public:
  Vec3 center, size{1, 1, 1};
  void onEnable() override;
  void onDisable() override;
};

// Plans a path and walks along it. If code has set nextPosition since the last step, the agent doesn't walk in this one.
class NavAgent : public Component {
 public:
  float speed = 3.5f, angularSpeed = 120, stoppingDistance = 0;
  float radius = 0.25f, height = 2;
  bool updatePosition = true, updateRotation = true;  // the object follows the agent
  bool isStopped = false;

  bool isOnNavMesh() const;
  bool warp(Vec3 to);         // drops the path; false: there is no ground to stand on
  Vec3 nextPosition() const;  // the object's position while the agent isn't walking
  void nextPosition(Vec3 to);

  bool setDestination(Vec3 to);  // false: the agent or the goal isn't near the mesh
  Vec3 destination() const { return goal.value_or(nextPosition()); }
  void resetPath();
  bool hasPath() const { return !path().corners.empty(); }
  const NavPath& path() const;  // from the current position
  PathStatus pathStatus() const { return path().status; }
  Vec3 steeringTarget() const;  // the next corner, or a place beside another agent that is in the way
  float remainingDistance() const { return path().length(); }
  Vec3 velocity() const { return pace; }

  void onEnable() override;
  void onDisable() override;
  void onFixed() override;

 private:
  Vec3 nextCorner() const;
  const NavAgent* firstInTheWay(Vec3 corner) const;
  bool hasRoomAt(Vec3 place) const;
  void walk(float distance);
  Vec3 at, before, pace;
  std::optional<Vec3> goal;
  bool led = false;
  mutable NavPath way;
  mutable int plannedOn = -1;  // number of the mesh; -1: plan again
};

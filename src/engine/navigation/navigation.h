// Ways over the ground. The mesh is made of the boxes on the layers Ground and Wall and of the obstacles, when it is first asked
// for, and anew when one of them has come, gone or moved.
#pragma once
#include <optional>

#include "engine/scene/scene.h"

enum class PathStatus { complete, partial, invalid };  // a partial one ends as near as one can get

struct NavPath {
  PathStatus status = PathStatus::invalid;
  std::vector<Vec3> corners;  // with both ends
  float length() const;
};

namespace navigation {
std::optional<Vec3> nearest(Vec3 to, float within);  // a point that one can stand on
NavPath path(Vec3 from, Vec3 to);
void forget();  // the mesh of a scene that is gone
}  // namespace navigation

// A box that ways lead around.
class NavObstacle : public Component {
 public:
  Vec3 center, size{1, 1, 1};
  void onEnable() override;
  void onDisable() override;
};

// Plans somebody's way. It walks a position of its own along it, unless it was told since the last step where he really is.
class NavAgent : public Component {
 public:
  float speed = 3.5f, angularSpeed = 120, stoppingDistance = 0;
  float radius = 0.25f, height = 2;
  bool updatePosition = true, updateRotation = true;  // its object follows it
  bool isStopped = false;

  bool isOnNavMesh() const;
  bool warp(Vec3 to);         // forgets its way; false: there is no ground to stand on
  Vec3 nextPosition() const;  // while it goes nowhere, where its object is
  void nextPosition(Vec3 to);

  bool setDestination(Vec3 to);  // planned at once; false: it is nowhere near the mesh
  Vec3 destination() const { return goal.value_or(nextPosition()); }
  void resetPath();
  bool hasPath() const { return !path().corners.empty(); }
  const NavPath& path() const;  // from where it is now
  PathStatus pathStatus() const { return path().status; }
  Vec3 steeringTarget() const;  // the next corner, or a place beside another agent who stands in the way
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
  mutable int plannedOn = -1;  // which mesh; -1: it must be planned anew
};

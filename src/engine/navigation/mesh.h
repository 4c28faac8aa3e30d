// The mesh on which paths are planned, built from boxes.
#pragma once
#include <memory>

#include "engine/navigation/navigation.h"
#include "engine/physics/collider.h"

class dtNavMesh;
class dtNavMeshQuery;

class NavMesh {
 public:
  static constexpr float bodyRadius = 0.3f;  // paths keep this distance from walls and edges
  NavMesh(const std::vector<Volume>& grounds, const std::vector<Volume>& walls);
  ~NavMesh();

  std::optional<Vec3> nearest(Vec3 to, Vec3 reach) const;
  NavPath path(Vec3 from, Vec3 to, Vec3 reach) const;

 private:
  struct Spot {
    unsigned polygon = 0;
    Vec3 point;
  };
  Spot spot(Vec3 to, Vec3 reach) const;

  std::unique_ptr<dtNavMesh> mesh;
  std::unique_ptr<dtNavMeshQuery> query;  // null: there is no ground
};

/*
 * Turns boxes into a polygon mesh and answers nearest-point and path queries on it. The
 * constructor runs the steps of `MeshMaker` in a fixed order: ground tops are rasterized, walls
 * are cut out, then the remaining area is shrunk, outlined and packed into one Detour tile.
 * `query` is created after all of that has succeeded, so a null `query` stands for an empty mesh.
 * Both public queries start from `spot`, which checks for this, and they return rounded points.
 */
#include "engine/navigation/mesh.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/DetourNavMeshQuery.h>
#include <recastnavigation/Recast.h>

#include <array>

static constexpr float cellWidth = 0.15f, cellHeight = 0.05f;
// With cells 0.05 high, the headroom is 20 * 0.05 = 1 unit and the climb 6 * 0.05 = 0.3. Recast
// takes them in cells, Detour in units.
static constexpr int headroom = 20, climb = 6;  // in cells
static constexpr int mostCells = 600;           // along each side; very large grounds get larger cells

// Returns the corners. Bits 0, 1 and 2 of their index choose the side along x, y and z.
static std::array<Vec3, 8> cornersOf(const Volume& box) {
  std::array<Vec3, 8> corners;
  for (size_t i = 0; i < 8; ++i)
    corners[i] = box.center + box.rotation * box.half.times({i & 1 ? 1.f : -1.f, i & 2 ? 1.f : -1.f, i & 4 ? 1.f : -1.f});
  return corners;
}

// Drops boxes that are very far away: the mesh counts cells in whole numbers, which would overflow.
static std::vector<Volume> withinReach(std::vector<Volume> boxes) {
  const auto isNear = [](Vec3 corner) {
    constexpr float farthest = 1e6f;
    return std::abs(corner.x) <= farthest && std::abs(corner.y) <= farthest && std::abs(corner.z) <= farthest;
  };
  std::erase_if(boxes, [&](const Volume& box) { return !isNear(box.bounds().min) || !isNear(box.bounds().max); });
  return boxes;
}

// Needs at least one box, as it starts from the first.
static Bounds boundsOfAll(const std::vector<Volume>& boxes) {
  Bounds all = boxes.front().bounds();
  for (const Volume& box : boxes) {
    const auto [min, max] = box.bounds();
    all.min = {std::min(all.min.x, min.x), std::min(all.min.y, min.y), std::min(all.min.z, min.z)};
    all.max = {std::max(all.max.x, max.x), std::max(all.max.y, max.y), std::max(all.max.z, max.z)};
  }
  // Without this, the highest ground would lie exactly on the upper limit of the grid, where
  // rasterizing clips.
  all.max.y += 1;
  return all;
}

namespace {
// Recast's objects come from its own allocator, so each is paired with its own free function
// instead of `delete`.
template <class T> using Held = std::unique_ptr<T, void (*)(T*)>;

// The steps from boxes to polygons. Each needs the result of the one before.
struct MeshMaker {
  rcContext context{false};
  Held<rcHeightfield> field{rcAllocHeightfield(), rcFreeHeightField};
  Held<rcCompactHeightfield> open{rcAllocCompactHeightfield(), rcFreeCompactHeightfield};
  Held<rcContourSet> outlines{rcAllocContourSet(), rcFreeContourSet};
  Held<rcPolyMesh> polygons{rcAllocPolyMesh(), rcFreePolyMesh};

  // Lays only the tops of the boxes. Their area is given as walkable outright, so the slope of a
  // ground isn't tested.
  bool layGround(const std::vector<Volume>& grounds) {
    const Bounds all = boundsOfAll(grounds);
    // A ground 60 units long keeps cells of 0.15 (400 of them). One of 180 units gets 180 / 600 =
    // 0.3.
    const float cell = std::max({cellWidth, all.size().x / mostCells, all.size().z / mostCells});
    int width = 0, depth = 0;
    rcCalcGridSize(&all.min.x, &all.max.x, cell, &width, &depth);
    if (!rcCreateHeightfield(&context, *field, width, depth, &all.min.x, &all.max.x, cell, cellHeight)) return false;
    for (const Volume& ground : grounds) {
      const std::array<Vec3, 8> at = cornersOf(ground);
      // Corners 2, 3, 6 and 7 have bit 1 set, so they form the top. The triangles 2-3-7 and 2-6-7
      // share its diagonal.
      for (const size_t side : {3, 6}) rcRasterizeTriangle(&context, &at[2].x, &at[side].x, &at[7].x, RC_WALKABLE_AREA, *field, climb);
    }
    return rcBuildCompactHeightfield(&context, headroom, climb, *field, *open);
  }

  // Marks a wall as unwalkable. Laid as triangles, it would leave a walkable island inside. It is widened a little, so that a thin wall
  // can't fall between two cells.
  void bar(Volume wall) {
    // Marking tests the centres of cells. With cells of 0.15, even a wall without thickness
    // becomes 2 * 0.0825 = 0.165 wide, which is more than the distance between two centres.
    wall.half += Vec3(open->cs, 0, open->cs) * 0.55f;
    const std::array<Vec3, 8> at = cornersOf(wall);
    // The bottom corners in order around the box. In the order 0, 1, 4, 5 the outline would cross
    // itself.
    const Vec3 outline[] = {at[0], at[1], at[5], at[4]};
    const Bounds bounds = wall.bounds();
    // Starts one headroom below the wall, so that ground under a low wall is barred too: with its
    // bottom at 0.8, ground at 0 is barred; at 1.5 it stays open.
    rcMarkConvexPolyArea(&context, &outline[0].x, 4, bounds.min.y - headroom * cellHeight, bounds.max.y, RC_NULL_AREA, *open);
  }

  // Shrinking has to come first, as the regions and contours follow the area that is left. The
  // radius becomes whole cells: 0.3 / 0.15 = 2. A mesh without polygons counts as failure.
  bool outline() {
    return rcErodeWalkableArea(&context, int(std::lround(NavMesh::bodyRadius / open->cs)), *open) &&
           rcBuildRegionsMonotone(&context, *open, 0, 4, 400) && rcBuildContours(&context, *open, 1.1f, 0, *outlines) &&
           rcBuildPolyMesh(&context, *outlines, DT_VERTS_PER_POLYGON, *polygons) && polygons->npolys > 0;
  }

  bool fill(dtNavMesh& mesh) const {
    // Recast leaves the flags at 0, and Detour's filter skips polygons without a flag.
    std::fill_n(polygons->flags, polygons->npolys, 1);
    dtNavMeshCreateParams made{};
    made.verts = polygons->verts;
    made.vertCount = polygons->nverts;
    made.polys = polygons->polys;
    made.polyCount = polygons->npolys;
    made.nvp = polygons->nvp;
    made.polyAreas = polygons->areas;
    made.polyFlags = polygons->flags;
    made.cs = polygons->cs;
    made.ch = polygons->ch;
    made.walkableHeight = headroom * cellHeight;
    made.walkableClimb = climb * cellHeight;
    made.walkableRadius = NavMesh::bodyRadius;
    std::copy_n(polygons->bmin, 3, made.bmin);
    std::copy_n(polygons->bmax, 3, made.bmax);
    unsigned char* data = nullptr;
    int size = 0;
    // DT_TILE_FREE_DATA hands `data` over to the mesh, which frees it along with the tile.
    return dtCreateNavMeshData(&made, &data, &size) && dtStatusSucceed(mesh.init(data, size, DT_TILE_FREE_DATA));
  }
};
}  // namespace

NavMesh::NavMesh(const std::vector<Volume>& grounds, const std::vector<Volume>& walls) : mesh(std::make_unique<dtNavMesh>()) {
  MeshMaker maker;
  const std::vector<Volume> near = withinReach(grounds);
  if (near.empty() || !maker.layGround(near)) return;
  // `bar` works on the compact field that `layGround` builds, and `outline` must follow it to keep
  // the body's distance from the walls.
  for (const Volume& wall : withinReach(walls)) maker.bar(wall);
  if (!maker.outline() || !maker.fill(*mesh)) return;
  query = std::make_unique<dtNavMeshQuery>();
  // The query keeps a plain pointer to the mesh. `mesh` is declared first, so it is destroyed
  // last. A search uses at most 2048 nodes.
  query->init(mesh.get(), 2048);
}

// Defined here because the Detour classes are incomplete in the header.
NavMesh::~NavMesh() = default;

static const dtQueryFilter anyPolygon;

// Rounds a point, as processors differ in the last digits of the library's results. Otherwise the same fight could run differently.
static Vec3 settled(Vec3 point) {
  // The step is 1/256: 1.2345 * 256 = 316.03 becomes 316, which gives 1.234375.
  return {std::round(point.x * 256) / 256, std::round(point.y * 256) / 256, std::round(point.z * 256) / 256};
}

NavMesh::Spot NavMesh::spot(Vec3 to, Vec3 reach) const {
  Spot found;
  if (query) query->findNearestPoly(&to.x, &reach.x, &anyPolygon, &found.polygon, &found.point.x);
  found.point = settled(found.point);
  const Vec3 off = found.point - to;
  // Detour selects polygons by their bounding boxes, so the point it finds can lie outside
  // `reach`. A `polygon` of 0 means that nothing was found.
  return std::abs(off.x) <= reach.x && std::abs(off.y) <= reach.y && std::abs(off.z) <= reach.z ? found : Spot();
}

std::optional<Vec3> NavMesh::nearest(Vec3 to, Vec3 reach) const {
  const Spot found = spot(to, reach);
  return found.polygon ? std::optional(found.point) : std::nullopt;
}

NavPath NavMesh::path(Vec3 from, Vec3 to, Vec3 reach) const {
  const Spot start = spot(from, reach);
  Spot end = spot(to, reach);
  if (!start.polygon || !end.polygon) return {};
  constexpr int mostPolygons = 256, mostCorners = 32;
  dtPolyRef corridor[mostPolygons];
  int length = 0;
  query->findPath(start.polygon, end.polygon, &start.point.x, &end.point.x, &anyPolygon, corridor, &length, mostPolygons);
  if (!length) return {};
  // If the goal can't be reached, the corridor ends at the polygon nearest to it. The path then
  // ends at that polygon's closest point to `to`.
  const bool whole = corridor[length - 1] == end.polygon;
  if (!whole) query->closestPointOnPoly(corridor[length - 1], &to.x, &end.point.x, nullptr);

  Vec3 corners[mostCorners];
  int count = 0;
  query->findStraightPath(&start.point.x, &end.point.x, corridor, length, &corners[0].x, nullptr, nullptr, &count, mostCorners);
  NavPath found{whole ? PathStatus::complete : PathStatus::partial, {corners, corners + count}};
  // Keeps both ends in the list even if they coincide, as callers count on a start and an end.
  if (count < 2) found.corners = {start.point, end.point};
  for (Vec3& corner : found.corners) corner = settled(corner);
  return found;
}

/*
 * Reads warp points and camera walls from the names of tagged markers, then keeps the camera
 * within the walls. InitWarpPoint must run first, since it fills the tables that the other methods
 * read. A room has one outer wall, which decides whether the room applies to a position, and inner
 * walls, of which the active ones limit the camera. CheckCameraByWall also remembers the last room
 * and wall, so its result depends on the calls before it.
 */
#include "battle/manager/CameraRooms.h"

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "services/ConstUtility.h"

using Objects = std::vector<Ref<SceneObject>>;

// Returns a number from a marker's name, such as "cw_1_0". line: 1 for the number after the first underscore. -1: there is none.
static int numberIn(const Ref<SceneObject>& marker, std::string_view prefix, size_t line = 1) {
  // With the prefix "wpp", "wpp_3" gives 3, while "wpc_3" gives -1.
  if (!marker->name.starts_with(prefix)) return -1;
  const std::vector<std::string> parts = splitAll(marker->name, "_");
  return line < parts.size() ? as<int>(parts[line], -1) : -1;
}

// Parents come before their children. This order fixes the positions of the inner walls, which
// CheckCameraByWall remembers by index.
static void addAllBelow(const Ref<SceneObject>& object, Objects& all) {
  all.push_back(object);
  for (SceneObject* child : object->children()) addAllBelow(child, all);
}

void CameraRooms::InitWarpPoint() {
  warpDic.clear();
  // The player's points must be in the table before the camera markers are matched to them. For a
  // repeated index, the first marker stays.
  for (const Ref<SceneObject>& marker : loop.findAllTagged(ConstUtility::TagPlayerInitializeTr))
    if (const int index = numberIn(marker, "wpp"); index >= 0 && !warpDic.emplace(index, Warp{marker, nullptr}).second)
      logWarning("已存在相同主角跳跃点:" + marker->name);

  const Objects cameraMarkers = loop.findAllTagged(ConstUtility::TagCameraInitializeTr);
  for (const Ref<SceneObject>& marker : cameraMarkers) {
    const int index = numberIn(marker, "wpc");
    if (index < 0) continue;
    if (!warpDic.contains(index)) logWarning("未找到匹配主角跳跃点:" + marker->name);
    else if (warpDic[index].camera) logWarning("已存在相同相机跳跃点:" + marker->name);
    else warpDic[index].camera = marker;
  }
  ReadCameraWalls(cameraMarkers);
}

void CameraRooms::ReadCameraWalls(const Objects& cameraMarkers) {
  cameraRooms.clear();
  // The root is the first "cw" marker without a number. Only walls at or below it count; without a
  // root there are no rooms.
  const auto root =
      std::ranges::find_if(cameraMarkers, [](const auto& marker) { return marker->name.starts_with("cw") && numberIn(marker, "cw") < 0; });
  if (root == cameraMarkers.end()) return;
  Objects walls;
  addAllBelow(*root, walls);
  for (const Ref<SceneObject>& outer : walls) {
    const int index = numberIn(outer, "cw");
    // Lets only outer walls through: "cw_1" opens room 1, while "cw_1_0" has a second number and
    // is collected below as one of its inner walls.
    if (index < 0 || numberIn(outer, "cw", 2) >= 0) continue;
    if (std::ranges::count(cameraRooms, index, &Room::index)) {
      logWarning("已存在相同相机限制外圈:" + outer->name);
      continue;
    }
    Room& room = cameraRooms.emplace_back(Room{index, outer, {}});
    for (const Ref<SceneObject>& inner : walls)
      if (numberIn(inner, "cw") == index && numberIn(inner, "cw", 2) >= 0) room.inWalls.push_back(inner);
  }
}

// A point counts only when both of its markers were found. The pointer leads into warpDic and is
// valid until InitWarpPoint runs again.
const CameraRooms::Warp* CameraRooms::warp(int index) const {
  const auto found = warpDic.find(index);
  return found != warpDic.end() && found->second.player && found->second.camera ? &found->second : nullptr;
}

// --- walls: each is a slab from -0.5 to 0.5 along its own x

static Vec3 inWall(const Ref<SceneObject>& wall, Vec3 position) { return wall->world().inverse(position); }
// Only the wall's own x counts; its y and z set no limit.
static bool holds(const Ref<SceneObject>& wall, Vec3 position) { return wall && std::abs(inWall(wall, position).x) < 0.5f; }
static bool stands(const Ref<SceneObject>& wall) { return wall && wall->active(); }

bool CameraRooms::CheckCameraOutWall(Vec3 pos) const {
  return std::ranges::any_of(cameraRooms, [&](const Room& room) { return holds(room.outWall, pos); });
}

bool CameraRooms::CheckCameraByWall(Vec3 oldPos, Vec3& newPos, bool& changeWall, bool& lockActorPos, Vec3 anchor) {
  changeWall = false;
  lockActorPos = true;
  for (const Room& room : cameraRooms) {
    // Uses the first active inner wall. Rooms without one are passed over.
    const auto wall = std::ranges::find_if(room.inWalls, stands);
    if (!holds(room.outWall, anchor) || wall == room.inWalls.end()) continue;
    const int index = int(wall - room.inWalls.begin());
    // A change is reported only within the same room; entering another room just stores the new
    // indices.
    changeWall = outWallIndex == room.index && inWallIndex >= 0 && inWallIndex != index;
    outWallIndex = room.index;
    inWallIndex = index;

    const Vec3 wanted = inWall(*wall, newPos);
    const float from = inWall(*wall, oldPos).x, to = wanted.x, ahead = inWall(*wall, anchor).x - to;
    const bool inside = std::abs(to) <= 0.5f;
    const bool movesOutward = from * to > 0 && to * (to - from) > 0;
    // Arrived means within 0.1 of the anchor along the wall's x, and not moving closer to it.
    const bool hasArrived = ahead * ahead <= 0.01f && (to - from) * ahead <= 0;
    lockActorPos = movesOutward && !hasArrived && !inside && !changeWall;
    // Holds the camera at the edge. Going from 0.6 to 0.8 with the anchor at 1 is outward and
    // still 0.2 short of it, so x becomes 0.5. The step's sign picks the side.
    if (lockActorPos) newPos = (*wall)->world() * Vec3(std::copysign(0.5f, to - from), wanted.y, wanted.z);
    return from * to == 0 || inside;
  }
  return true;
}

bool CameraRooms::IsInAreaLimitPosition(Vec3& position) const {
  for (const Room& room : cameraRooms) {
    if (!holds(room.outWall, position)) continue;
    for (const Ref<SceneObject>& wall : room.inWalls) {
      // Inactive walls give a zero position, which passes the check below.
      const Vec3 at = stands(wall) ? inWall(wall, position) : Vec3();
      if (std::abs(at.x) <= 0.5f) continue;
      // x is divided by the length over x and y, so it ends at 0.5 at most: x 3 and y 4 give 0.5 *
      // 3 / 5 = 0.3. The first wall that is exceeded ends the search.
      position = wall->world() * Vec3(0.5f * at.x / at.xy().length(), at.y, at.z);
      return false;
    }
  }
  return true;
}

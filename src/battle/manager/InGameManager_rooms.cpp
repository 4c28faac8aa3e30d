// A scene larger than the screen: warp points, and the walls of the rooms that the camera stays in.
//   "wpp_2", "wpc_2"   where warp 2 puts player and camera        "cw_1", "cw_1_0"   below "cw": room 1, and an inner wall of it
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/neighbours.h"
#include "services/ConstUtility.h"

// Reads numbered markers out of the scene and serves two things from them: paired player and
// camera places for warps, and wall slabs that keep the camera within a room. InitWarpPoint must
// run first, since it fills warpDic and passes the camera markers on to ReadCameraWalls, which
// fills cameraRooms. The warp and wall checks then work from these two tables. Between calls, the
// camera check also remembers the room and inner wall it last used, to notice a change of wall.
int InGameManager_Base::CheckTransNumber(std::string_view name, std::string_view str, int index, char sign) {
  if (str.empty() || !name.starts_with(str)) return -1;
  // "cw_1_0" splits into "cw", "1" and "0", so index 1 gives 1 and index 2 gives 0. Plain "cw" has
  // no part 1 and gives -1, which callers take as "no number".
  const std::vector<std::string> parts = splitAll(name, std::string(1, sign));
  return size_t(index) < parts.size() ? as<int>(parts[size_t(index)], -1) : -1;
}

static int numberIn(const Ref<SceneObject>& marker, std::string_view prefix, int index = 1) {
  return InGameManager_Base::CheckTransNumber(marker->name, prefix, index, '_');
}

static void addAllBelow(const Ref<SceneObject>& object, SceneObjects& all) {
  all.push_back(object);
  for (SceneObject* child : object->children()) addAllBelow(child, all);
}

// Player markers are read before camera markers, because a camera is accepted only for a warp that
// already has a player place. For a repeated number the first marker stays and the later one is
// logged.
void InGameManager_Base::InitWarpPoint() {
  warpDic.clear();
  for (const Ref<SceneObject>& marker : loop.findAllTagged(ConstUtility::TagPlayerInitializeTr))
    if (const int index = numberIn(marker, "wpp"); index >= 0 && !warpDic.emplace(index, Warp{marker, nullptr}).second)
      logWarning("已存在相同主角跳跃点:" + marker->name);

  const SceneObjects cameraMarkers = loop.findAllTagged(ConstUtility::TagCameraInitializeTr);
  for (const Ref<SceneObject>& marker : cameraMarkers) {
    const int index = numberIn(marker, "wpc");
    if (index < 0) continue;
    // The contains test must come first: warpDic[index] on an unknown number would insert an empty
    // warp.
    if (!warpDic.contains(index)) logWarning("未找到匹配主角跳跃点:" + marker->name);
    else if (warpDic[index].camera) logWarning("已存在相同相机跳跃点:" + marker->name);
    else warpDic[index].camera = marker;
  }
  ReadCameraWalls(cameraMarkers);
}

void InGameManager_Base::ReadCameraWalls(const SceneObjects& cameraMarkers) {
  cameraRooms.clear();
  // The root is the first marker whose name starts with "cw" but carries no number. Without one
  // there are no rooms, and the wall checks find nothing to limit.
  const auto root =
      std::ranges::find_if(cameraMarkers, [](const auto& marker) { return marker->name.starts_with("cw") && numberIn(marker, "cw") < 0; });
  if (root == cameraMarkers.end()) return;
  SceneObjects walls;
  addAllBelow(*root, walls);
  for (const Ref<SceneObject>& outer : walls) {
    const int index = numberIn(outer, "cw");
    // Outer walls have a first number and no second: "cw_1" passes here, while "cw_1_0" is left
    // for the inner loop below.
    if (index < 0 || numberIn(outer, "cw", 2) >= 0) continue;
    if (std::ranges::count(cameraRooms, index, &Room::index)) {
      logWarning("已存在相同相机限制外圈:" + outer->name);
      continue;
    }
    // Inner walls are stored in the order of the scene tree, not by their second number, and
    // inWallIndex is a position in this list.
    Room& room = cameraRooms.emplace_back(Room{index, outer, {}});
    for (const Ref<SceneObject>& inner : walls)
      if (numberIn(inner, "cw") == index && numberIn(inner, "cw", 2) >= 0) room.inWalls.push_back(inner);
  }
}

// --- warping

bool InGameManager_Base::SetWarpPoint(int index) {
  if (!warpDic.contains(index) || !warpDic[index].player || !warpDic[index].camera) return false;
  run(SetWarpPointProcess(index));
  return true;
}

// The move waits for the end of the frame in which the black transition began, and the main UI
// returns only when the transition is over.
Routine InGameManager_Base::SetWarpPointProcess(int index) {
  hud().ActiveMainUI(false);
  hud().PlayBlackTransition();
  co_await frame(Phase::end);
  SetPlayerAndCameraPosRot(warpDic[index].player, warpDic[index].camera);
  while (hud().IsPlayingBlackTransition()) co_await frame();
  hud().ActiveMainUI(true);
}

// --- walls: each is a slab from -0.5 to 0.5 along its own x

static Vec3 inWall(const Ref<SceneObject>& wall, Vec3 position) { return wall->world().inverse(position); }
// Only the wall's own x is compared, so the slab has no limit along y and z. The edge itself, at
// exactly 0.5, does not count as held.
static bool holds(const Ref<SceneObject>& wall, Vec3 position) { return wall && std::abs(inWall(wall, position).x) < 0.5f; }
static bool stands(const Ref<SceneObject>& wall) { return wall && wall->active(); }

bool InGameManager_Base::CheckCameraOutWall(Vec3 pos) const {
  return std::ranges::any_of(cameraRooms, [&](const Room& room) { return holds(room.outWall, pos); });
}

// The first room that holds the anchor and has an active inner wall decides everything. If there
// is none, newPos stays as it was, lockActorPos stays true and the result is true.
bool InGameManager_Base::CheckCameraByWall(Vec3 oldPos, Vec3& newPos, bool& changeWall, bool& lockActorPos, Vec3 anchor) {
  changeWall = false;
  lockActorPos = true;
  for (const Room& room : cameraRooms) {
    const auto wall = std::ranges::find_if(room.inWalls, stands);
    if (!holds(room.outWall, anchor) || wall == room.inWalls.end()) continue;
    const int index = int(wall - room.inWalls.begin());
    // A change is reported only within the same room: going from room 1 to room 2 just updates the
    // two remembered indices.
    changeWall = outWallIndex == room.index && inWallIndex >= 0 && inWallIndex != index;
    outWallIndex = room.index;
    inWallIndex = index;

    const Vec3 wanted = inWall(*wall, newPos);
    const float from = inWall(*wall, oldPos).x, to = wanted.x, ahead = inWall(*wall, anchor).x - to;
    const bool inside = std::abs(to) <= 0.5f;
    // Outward means staying on the same side of the wall's centre while getting farther from it.
    // From 0.4 to 0.7, both products are positive (0.28 and 0.21), so the move is outward.
    const bool movesOutward = from * to > 0 && to * (to - from) > 0;
    // The camera has arrived when it ends within 0.1 of the anchor and the anchor does not lie
    // farther on in the direction of the move.
    const bool hasArrived = ahead * ahead <= 0.01f && (to - from) * ahead <= 0;
    lockActorPos = movesOutward && !hasArrived && !inside && !changeWall;
    // Puts the camera back on the edge it was crossing: a wanted x of 0.7 becomes 0.5, while y and
    // z in the wall's space are kept.
    if (lockActorPos) newPos = (*wall)->world() * Vec3(std::copysign(0.5f, to - from), wanted.y, wanted.z);
    // The result judges the wanted position, not the corrected one, so the move from 0.4 to 0.7
    // gives false even after newPos was pulled back to the edge.
    return from * to == 0 || inside;
  }
  return true;
}

bool InGameManager_Base::IsInAreaLimitPosition(Vec3& position) const {
  for (const Room& room : cameraRooms) {
    if (!holds(room.outWall, position)) continue;
    for (const Ref<SceneObject>& wall : room.inWalls) {
      // An inactive wall is given x 0 and so passes the test below without limiting anything.
      const Vec3 at = stands(wall) ? inWall(wall, position) : Vec3();
      if (std::abs(at.x) <= 0.5f) continue;
      // Dividing by the length in x and y pulls x to within 0.5 of the centre: x 0.8 with y 0.6
      // has length 1 and becomes 0.4, and with y 0 it becomes 0.5.
      position = wall->world() * Vec3(0.5f * at.x / at.xy().length(), at.y, at.z);
      return false;
    }
  }
  return true;
}

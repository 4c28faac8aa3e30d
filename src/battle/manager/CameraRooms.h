// Rooms of a scene larger than the screen: warp points, and walls that keep the camera in a room. Markers in the scene:
//   "wpp_2", "wpc_2"   where warp 2 puts the player and the camera
//   "cw_1", "cw_1_0"   room 1 and one of its inner walls, both below "cw"
#pragma once
#include <map>

#include "engine/scene/scene.h"

class CameraRooms {
 public:
  struct Warp {
    Ref<SceneObject> player, camera;
  };
  void InitWarpPoint();  // reads the scene's markers
  const Warp* warp(int index) const;
  bool hasWalls() const { return !cameraRooms.empty(); }
  Ref<SceneObject> way;  // an open door that the player hasn't gone through yet

  bool CheckCameraOutWall(Vec3 pos) const;
  bool CheckCameraByWall(Vec3 oldPos, Vec3& newPos, bool& changeWall, bool& lockActorPos, Vec3 anchor);
  bool IsInAreaLimitPosition(Vec3& position) const;

 private:
  struct Room {
    int index;
    Ref<SceneObject> outWall;
    std::vector<Ref<SceneObject>> inWalls;
  };
  void ReadCameraWalls(const std::vector<Ref<SceneObject>>& cameraMarkers);

  std::map<int, Warp> warpDic;
  std::vector<Room> cameraRooms;
  int outWallIndex = -1, inWallIndex = -1;
};

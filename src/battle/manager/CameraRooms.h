// A scene larger than the screen: warp points, and the walls of the rooms that the camera stays in.
//   "wpp_2", "wpc_2"   where warp 2 puts player and camera        "cw_1", "cw_1_0"   below "cw": room 1, and an inner wall of it
#pragma once
#include <map>

#include "engine/scene/scene.h"

class CameraRooms {
 public:
  struct Warp {
    Ref<SceneObject> player, camera;
  };
  void InitWarpPoint();  // out of the scene's markers
  const Warp* warp(int index) const;
  bool hasWalls() const { return !cameraRooms.empty(); }
  Ref<SceneObject> way;  // an open door, through which he hasn't gone yet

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

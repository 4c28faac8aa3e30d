// Puts the player and the camera at the scene's markers.
#include <numbers>

#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/neighbours.h"
#include "battle/units/kinds.h"

// Puts the player and the camera at pairs of scene markers, at the start of a battle and at a
// warp. A warp is checked first, then a coroutine moves everyone behind a black screen: hero and
// camera, then companions, small map and camera target. CameraInitializeTr always names the camera
// marker of the current room, because the next warp measures its shift from it.
static void pointCamera(InGameCameraManager& camera, const SceneObject& from, const SceneObject& at) {
  constexpr float degrees = 180 / std::numbers::pi_v<float>;
  const Vec3 way = at.position() - from.position();
  camera.object().setPosition(from.position());
  // The yaw is measured from the z axis towards x: a target straight along z gives 0 degrees, one
  // straight along x gives 90.
  camera.orbitRig->userSetting.cameraEulerAngles.y = std::atan2(way.x, way.z) * degrees;
  camera.orbitRig->UpdateTransformTargetPosRot();
}

void InGameManager_Base::InitCameraPosition() {
  // Set before the checks, so the flag goes up even when a marker or the camera manager is missing
  // and nothing is placed.
  isDoInitCameraPosition = true;
  if (!InGameCameraManager::IsValid() || !initializeInfo.CameraInitializeTr || !initializeInfo.PlayerInitializeTr) return;
  InGameCameraManager& camera = *InGameCameraManager::I();
  pointCamera(camera, *initializeInfo.CameraInitializeTr, *initializeInfo.PlayerInitializeTr);
  camera.SetCameraTarget(initializeInfo.PlayerInitializeTr);
  camera.FrameForceToCameraAnchor();
  camera.orbitRig->Set2DModeOriginalData();
  camera.orbitRig->is2DMode = rooms.hasWalls();
}

void InGameManager_Base::SnapCamera() {
  OrbitRig& rig = *InGameCameraManager::I()->orbitRig;
  rig.frameForceToCameraAnchorFrameCount = 2;
  rig.FrameForceToCameraAnchor(true);
  // Runs the rig's late update by hand with a tiny time step, so the camera is in place now and
  // not a frame later.
  rig.RigLateUpdate(0.001f);
}

void InGameManager_Base::PlacePlayer(const SceneObject& marker) {
  player->SetPositionAndRotation(marker.position(), marker.world().rotation);
  player->object().send("UpdateModelViewScale");
}

bool InGameManager_Base::SetPlayerAndCameraPosRot(const Ref<SceneObject>& playerTr, const Ref<SceneObject>& cameraTr) {
  // Everything is tested before anything moves, so a false result leaves player and camera where
  // they were.
  if (!playerTr || !cameraTr || !player) return false;
  InGameCameraManager& camera = *InGameCameraManager::I();
  camera.ResetCameraCinematic();
  PlacePlayer(*playerTr);
  pointCamera(camera, *cameraTr, *playerTr);
  camera.SetCameraTarget(Ref<Character>(player));
  SnapCamera();
  camera.orbitRig->Set2DModeOriginalData();
  return true;
}

// --- warps

bool InGameManager_Base::SetWarpPoint(int index) {
  if (!rooms.warp(index)) return false;
  run(SetWarpPointProcess(index));
  return true;
}

// Moves the player to another room, together with all companions, the camera and the view of the small map.
void InGameManager_Base::EnterRoom(const CameraRooms::Warp& to) {
  const Vec3 door = to.player->position();
  // Must be taken before CameraInitializeTr is replaced below. Going from a camera marker at x 10
  // to one at x 40 gives 30, and the small map's anchor moves by the same 30.
  const float shift = to.camera->position().x - initializeInfo.CameraInitializeTr->position().x;
  SetPlayerAndCameraPosRot(to.player, to.camera);
  rooms.way = nullptr;
  float behind = 0;
  Characters company = units.mine.fighters;
  // A unit that stands in two of these lists is placed twice and keeps the later place.
  for (const Characters& more : {units.mine.called, units.mine.summoned}) std::ranges::copy(more, std::back_inserter(company));
  for (const Ref<Character>& unit : company) {
    if (!unit || unit == player || unit->IsDied || unit->isFixed()) continue;
    behind += .7f;
    // Companions line up behind the door in two rows: the first stands at x -0.7 and z -0.6 from
    // it, the second at x -1.4 and z +0.6.
    unit->SetPosition(door - Vec3(behind, 0, std::fmod(behind, 1.4f) > .1f ? .6f : -.6f));
    unit->ResetAI();
  }
  player->ResetAI();
  if (const Ref<SceneObject> map = loop.findTagged("MiniAnchor")) map->setPosition(map->position() + Vec3(shift, 0, 0));
  initializeInfo.CameraInitializeTr = to.camera;
  const Ref<SceneObject> target = initializeInfo.cameraTarget();
  // Only x follows the door; the camera target keeps its own height and depth.
  target->setPosition({door.x, target->position().y, target->position().z});
  InGameCameraManager::I()->SetCameraTarget(target);
  SnapCamera();
  InGameCameraManager::I()->SetCameraMoveTarget(target);
}

Routine InGameManager_Base::SetWarpPointProcess(int index) {
  hud().ActiveMainUI(false);
  hud().PlayBlackTransition();
  co_await frame(Phase::end);
  // The warp is looked up again instead of being kept across the wait, and the hero is tested too,
  // since either may have gone by the end of the frame. If so, the transition still runs out and
  // the UI comes back.
  if (const CameraRooms::Warp* to = rooms.warp(index); to && player) EnterRoom(*to);
  while (hud().IsPlayingBlackTransition()) co_await frame();
  hud().ActiveMainUI(true);
}

// The player and the camera at the markers of the scene.
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/session/neighbours.h"
#include "battle/units/kinds.h"

static void pointCamera(InGameCameraManager& camera, const SceneObject& from, const SceneObject& at) {
  constexpr float degrees = 180 / std::numbers::pi_v<float>;
  const Vec3 way = at.position() - from.position();
  camera.object().setPosition(from.position());
  camera.orbitRig->userSetting.cameraEulerAngles.y = std::atan2(way.x, way.z) * degrees;
  camera.orbitRig->UpdateTransformTargetPosRot();
}

void InGameManager_Base::InitCameraPosition() {
  isDoInitCameraPosition = true;
  if (!InGameCameraManager::IsValid() || !initializeInfo.CameraInitializeTr || !initializeInfo.PlayerInitializeTr) return;
  InGameCameraManager& camera = *InGameCameraManager::I();
  pointCamera(camera, *initializeInfo.CameraInitializeTr, *initializeInfo.PlayerInitializeTr);
  camera.SetCameraTarget(initializeInfo.PlayerInitializeTr);
  camera.FrameForceToCameraAnchor();
  camera.orbitRig->Set2DModeOriginalData();
}

void InGameManager_Base::SnapCamera() {
  OrbitRig& rig = *InGameCameraManager::I()->orbitRig;
  rig.frameForceToCameraAnchorFrameCount = 2;
  rig.FrameForceToCameraAnchor(true);
  rig.RigLateUpdate(0.001f);
}

void InGameManager_Base::PlacePlayer(const SceneObject& marker) {
  player->SetPositionAndRotation(marker.position(), marker.world().rotation);
  player->object().send("UpdateModelViewScale");
}

bool InGameManager_Base::SetPlayerAndCameraPosRot(const Ref<SceneObject>& playerTr, const Ref<SceneObject>& cameraTr) {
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

// --- warping

bool InGameManager_Base::SetWarpPoint(int index) {
  if (!rooms.warp(index)) return false;
  run(SetWarpPointProcess(index));
  return true;
}

Routine InGameManager_Base::SetWarpPointProcess(int index) {
  hud().ActiveMainUI(false);
  hud().PlayBlackTransition();
  co_await frame(Phase::end);
  if (const CameraRooms::Warp* to = rooms.warp(index)) SetPlayerAndCameraPosRot(to->player, to->camera);
  while (hud().IsPlayingBlackTransition()) co_await frame();
  hud().ActiveMainUI(true);
}

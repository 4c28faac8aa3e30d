// The markers that a scene's author has put for the player, the camera and the middle of each stage.
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/objects/TagArea.h"
#include "battle/session/GameInfo.h"
#include "battle/units/kinds.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "services/ConstUtility.h"

Ref<SceneObject> InGameManager_Base::InitializeInfo::cameraTarget() {
  if (!m_cameraTarget && PlayerInitializeTr) {
    m_cameraTarget = create("cameraTarget");
    m_cameraTarget->setWorld(PlayerInitializeTr->world());
  }
  return m_cameraTarget;
}

// --- finding them

static int stageOfMarker(const Ref<SceneObject>& marker) {
  const size_t line = marker->name.rfind('_');
  if (line == std::string::npos) return -1;
  return line == 0 ? 0 : as<int>(marker->name.substr(line + 1));
}

void InGameManager_Base::SortInitializeTr(SceneObjects& markers) { std::ranges::stable_sort(markers, {}, stageOfMarker); }

SceneObjects InGameManager_Base::GetInitializeTr(SceneObjects markers, std::string_view type) {
  const auto wanted = [type](const Ref<SceneObject>& marker) { return marker->name.starts_with(type); };
  if (std::ranges::any_of(markers, wanted)) std::erase_if(markers, std::not_fn(wanted));
  SortInitializeTr(markers);
  return markers;
}

// Larger cars need more room.
std::string InGameManager_Base::GetOPITrName() {
  if (!GameInfo::isLoadFight() || !loadedPlayer()) return "OPITr";
  const int lv = loadedPlayer()->lv;
  if (const Ref<User_pet> opponent = GameInfo::descriptor().enemyUserTowerBuilding) {
    const int own = CarSizeLv(lv), other = CarSizeLv(opponent->lv);
    return own == 1 || (own == 2 && other == 1) ? "OPITr_1" : format("OPITr_{0}_{1}", own, other);
  }
  if (lv < 1 || lv > 25) return "OPITr_6";
  return "OPITr_" + text(lv <= 10 ? CarSizeLv(lv) : (lv + 4) / 5);
}

void InGameManager_Base::AppendNewMarkers() {
  const auto append = [this](std::string_view tag, std::string_view prefix, SceneObjects& seen, SceneObjects& chosen) {
    SceneObjects fresh = loop.findAllTagged(tag);
    const SceneObjects known = std::exchange(seen, fresh);
    std::erase_if(fresh, [&](const Ref<SceneObject>& marker) { return std::ranges::count(known, marker); });
    for (const Ref<SceneObject>& marker : GetInitializeTr(fresh, prefix)) chosen.push_back(marker);
  };
  append(ConstUtility::TagPlayerInitializeTr, GetOPITrName(), initializeInfo.processPTrs, initializeInfo.PlayerInitializeTrs);
  append(ConstUtility::TagCameraInitializeTr, "OCITr", initializeInfo.processCTrs, initializeInfo.CameraInitializeTrs);
  if (initializeInfo.PlayerInitializeTrs.empty()) logError("Error On Cannot Find PlayerInitialize Transform");
  if (initializeInfo.CameraInitializeTrs.empty()) logError("Error On Cannot Find CameraInitialize Transform");
}

void InGameManager_Base::GetSceneInfo(bool nextScene) {
  InitializeInfo& info = initializeInfo;
  if (nextScene) ++info.currentIndex;
  const size_t stage = size_t(info.currentIndex);
  if (info.battleSceneCenterTrs.empty())
    info.battleSceneCenterTrs = GetInitializeTr(loop.findAllTagged("BattleSceneCenter"), "BattleSceneCenter");
  if (info.battleSceneCenterTrs.empty()) logError("Error On Cannot Find battleSceneCenter Transform");
  if (stage >= info.PlayerInitializeTrs.size()) AppendNewMarkers();

  const auto at = [](const SceneObjects& markers, size_t index) { return index < markers.size() ? markers[index] : nullptr; };
  info.PlayerInitializeTr = at(info.PlayerInitializeTrs, stage);
  info.CameraInitializeTr = at(info.CameraInitializeTrs, stage);
  info.battleSceneCenterTr = at(info.battleSceneCenterTrs, stage);
  info.battleSceneArea.clear();
  if (info.battleSceneCenterTr) info.battleSceneCenterTr->parent()->allBelow(info.battleSceneArea, false);

  const Ref<SceneObject> first = at(info.PlayerInitializeTrs, 0);
  if (first && rooBg && !nextScene) rooBg->local.position = {first->local.position.x, rooBg->local.position.y, 0};
  SetMainCameraSize(first);
}

bool InGameManager_Base::IsInBattleArea(const std::set<int>& area) {
  if (initializeInfo.battleSceneArea.empty()) return area.empty();
  return std::ranges::any_of(initializeInfo.battleSceneArea,
                             [&](const Ref<TagArea>& marker) { return marker && area.contains(marker->area); });
}

// --- the camera on them

// The marker's first child is named after the size.
static float cameraSizeAt(const Ref<SceneObject>& marker) {
  constexpr float usual = 4.5f;
  if (!marker) return usual;
  const auto child = std::ranges::find_if(marker->children(), &SceneObject::active);
  return child == marker->children().end() ? usual : as<float>((*child)->name, usual);
}

void InGameManager_Base::SetMainCameraSize(const Ref<SceneObject>& father) {
  if (!InGameCameraManager::IsValid()) return;
  OrbitRig& rig = *InGameCameraManager::I()->orbitRig;
  const float size = cameraSizeAt(father);
  rig.camera->size = size;
  for (CameraSettingProperty* setting : {&rig.originalSetting, &rig.userSetting, &rig.currentSetting, &rig.targetSetting})
    setting->fieldOfView = size;
}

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

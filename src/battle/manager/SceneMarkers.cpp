/*
 * Keeps lists of scene markers in which the index is the stage of the battle. GetSceneInfo()
 * advances the stage if asked, has AppendNewMarkers() search the scene when the player's list is
 * too short, and then sets the current markers and the tag areas. IsInBattleArea() answers from
 * those areas, and cameraTarget() needs the player's marker, so both depend on an earlier
 * GetSceneInfo().
 */
#include "battle/manager/SceneMarkers.h"

#include <functional>

#include "battle/camera/InGameCameraManager.h"
#include "battle/objects/TagArea.h"
#include "battle/session/GameInfo.h"
#include "data/heroes/User_pet.h"
#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "services/ConstUtility.h"

// Created at the first call that finds a player's marker; until then the result is null. Later
// stages don't move an existing target.
Ref<SceneObject> SceneMarkers::cameraTarget() {
  if (!m_cameraTarget && PlayerInitializeTr) {
    m_cameraTarget = create("cameraTarget");
    m_cameraTarget->setWorld(PlayerInitializeTr->world());
  }
  return m_cameraTarget;
}

// --- searching for markers

static int stageOfMarker(const Ref<SceneObject>& marker) {
  // The stage is the number after the last underscore: "OPITr_2_3" gives 3. Names without an
  // underscore get -1 and so sort first.
  const size_t line = marker->name.rfind('_');
  if (line == std::string::npos) return -1;
  return line == 0 ? 0 : as<int>(marker->name.substr(line + 1));
}

SceneObjects SceneMarkers::GetInitializeTr(SceneObjects markers, std::string_view type) {
  const auto wanted = [type](const Ref<SceneObject>& marker) { return marker->name.starts_with(type); };
  // Filters only if something matches, since otherwise nothing would be left. From A_2, B_1 and
  // A_1, type "A" gives A_1, A_2, while type "C" gives B_1, A_1, A_2. Markers with equal numbers
  // keep their order.
  if (std::ranges::any_of(markers, wanted)) std::erase_if(markers, std::not_fn(wanted));
  std::ranges::stable_sort(markers, {}, stageOfMarker);
  return markers;
}

static int CarSizeLv(int lv) { return lv <= 1 ? 1 : lv <= 10 ? 2 : 3; }

// Returns the name of the player's marker. It depends on the levels of the player and of the enemy's car, as larger cars need more room.
static std::string GetOPITrName() {
  if (!GameInfo::isLoadFight() || !loadedPlayer()) return "OPITr";
  const int lv = loadedPlayer()->lv;
  if (const Ref<User_pet> opponent = GameInfo::descriptor().enemyUserTowerBuilding) {
    // Levels 12 and 5 are sizes 3 and 2, which gives "OPITr_3_2". A player of size 1, or of size 2
    // against size 1, shares "OPITr_1".
    const int own = CarSizeLv(lv), other = CarSizeLv(opponent->lv);
    return own == 1 || (own == 2 && other == 1) ? "OPITr_1" : format("OPITr_{0}_{1}", own, other);
  }
  if (lv < 1 || lv > 25) return "OPITr_6";
  // Levels 1, 2 to 10, 11 to 15, 16 to 20 and 21 to 25 give 1 to 5: level 16 is (16 + 4) / 5 = 4.
  return "OPITr_" + text(lv <= 10 ? CarSizeLv(lv) : (lv + 4) / 5);
}

void SceneMarkers::AppendNewMarkers() {
  const auto append = [](std::string_view tag, std::string_view prefix, SceneObjects& seen, SceneObjects& chosen) {
    SceneObjects fresh = loop.findAllTagged(tag);
    // `seen` gets the full search result before the known markers are erased from `fresh`. If it
    // got just the new ones, the older markers would count as new in the next search and be
    // appended twice.
    const SceneObjects known = std::exchange(seen, fresh);
    std::erase_if(fresh, [&](const Ref<SceneObject>& marker) { return std::ranges::count(known, marker); });
    for (const Ref<SceneObject>& marker : GetInitializeTr(fresh, prefix)) chosen.push_back(marker);
  };
  append(ConstUtility::TagPlayerInitializeTr, GetOPITrName(), processPTrs, PlayerInitializeTrs);
  append(ConstUtility::TagCameraInitializeTr, "OCITr", processCTrs, CameraInitializeTrs);
  if (PlayerInitializeTrs.empty()) logError("Error On Cannot Find PlayerInitialize Transform");
  if (CameraInitializeTrs.empty()) logError("Error On Cannot Find CameraInitialize Transform");
}

// The size is the name of the marker's first active child.
static float cameraSizeAt(const Ref<SceneObject>& marker) {
  constexpr float usual = 4.5f;
  if (!marker) return usual;
  const auto child = std::ranges::find_if(marker->children(), &SceneObject::active);
  return child == marker->children().end() ? usual : as<float>((*child)->name, usual);
}

static void SetMainCameraSize(const Ref<SceneObject>& father) {
  if (InGameCameraManager::IsValid()) InGameCameraManager::I()->orbitRig->SetSize(cameraSizeAt(father));
}

void SceneMarkers::GetSceneInfo(bool nextScene) {
  if (nextScene) ++currentIndex;
  const size_t stage = size_t(currentIndex);
  if (battleSceneCenterTrs.empty()) battleSceneCenterTrs = GetInitializeTr(loop.findAllTagged("BattleSceneCenter"), "BattleSceneCenter");
  if (battleSceneCenterTrs.empty()) logError("Error On Cannot Find battleSceneCenter Transform");
  // The player's list alone decides about a search for both kinds. With two markers known, stages
  // 0 and 1 need none, and stage 2 starts one.
  if (stage >= PlayerInitializeTrs.size()) AppendNewMarkers();

  // Gives null past the end of a list, so a stage without a marker doesn't keep that of the stage
  // before.
  const auto at = [](const SceneObjects& markers, size_t index) { return index < markers.size() ? markers[index] : nullptr; };
  PlayerInitializeTr = at(PlayerInitializeTrs, stage);
  CameraInitializeTr = at(CameraInitializeTrs, stage);
  battleSceneCenterTr = at(battleSceneCenterTrs, stage);
  battleSceneArea.clear();
  if (battleSceneCenterTr) battleSceneCenterTr->parent()->allBelow(battleSceneArea, false);

  const Ref<SceneObject> first = at(PlayerInitializeTrs, 0);
  // Takes x from the first stage's marker, keeps the painting's own y and sets z to 0. Moving on
  // to a next stage leaves the painting where it is.
  if (first && rooBg && !nextScene) rooBg->local.position = {first->local.position.x, rooBg->local.position.y, 0};
  SetMainCameraSize(first);
}

bool SceneMarkers::IsInBattleArea(const std::set<int>& area) const {
  // A stage without areas matches just an empty set. With areas 1 and 3, the set {3, 5} matches,
  // but {2} and the empty set don't.
  if (battleSceneArea.empty()) return area.empty();
  return std::ranges::any_of(battleSceneArea, [&](const Ref<TagArea>& marker) { return marker && area.contains(marker->area); });
}

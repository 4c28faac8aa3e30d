// The steps in which a battle is loaded. The modes' loading states put them together.
#pragma once
#include "assets/LoadManager.h"
#include "battle/objects/dataPools.h"

class FightDataVo;
class GetPreLoadData;
class InGameManager_Base;
class SmartSpawnScript;

namespace BattleUtility {
using Spawners = std::vector<Ref<SmartSpawnScript>>;
using Slice = AsyncUploadTimeSlice*;

// --- the loading screen; its bar goes from 0 to 100
float LoadProgress();
void GlideProgress(float to, float seconds);
void CloseLoadUI();

// --- bundles: they stay until the battle closes. Names that the game has no bundle for are passed over; one that can't be had throws.
Routine LoadBattleAssetBundle(BundleNames request, float startProgress = 0, float endProgress = 0);
Ref<SceneObject> GetTemplate(const std::string& bundle, const std::string& name);  // null: there is none
void AddRolePath(const Ref<FightDataVo>& frv, BundleNames& list);                  // and what his skills need
void ResolveBuffData(const Ref<FightDataVo>& frv, BundleNames& list, bool passiveBuffs);
std::string GetAudioPath(const std::string& name);            // the bundle of what a fighter says
std::string GetMoveInGameActionAsset(std::string_view data);  // the bundle in "x:bundle|asset?y"

// --- the stage
Ref<SceneObject> GetBattleData(const std::string& battleData);  // its template
std::string GetBattleScene(const std::string& battleScene, const Ref<SceneObject>& battleData);
Routine LoadBattalScene(std::string scene, float endProgress);
void InitIngameUI(const std::string& ui_Battle, const std::string& ui_Pause);
void InitCameraOrbi();
void InitDialogueManager();
Ref<SceneObject> CreateBattleData(const Ref<SceneObject>& original);  // without a template: the one that stands in the scene
void InitCanamerData(InGameManager_Base& owner, const std::string& cameraSettingPath);

// --- spawners and their units
struct SpawnRange {
  int start = -1, end = -1;  // of spawn indices; below 0: open
  bool holds(int index) const { return index >= start && (end < 0 || index < end); }
};
void ApplyBattleJson(const Spawners& spawns, const Json& waves, bool checkLastSpawn, SpawnRange range = {});
Routine LoadBattleJsonDataAndBundle(Spawners spawns, std::string battleJsonData, bool checkLastSpawn, SpawnRange range = {});
Routine PrecessSpawnsData(Spawners* spawns, Callback<SmartSpawnScript&> fill, Slice slice, SpawnRange range = {});  // drops the empty ones
Ref<GetPreLoadData> GetPreloadData(const Spawners& spawns, SceneObject& battleData);
Routine PreloadBattleEenemy(Ref<GetPreLoadData> plan, BundleNames* request, Slice slice, int maxCount);
Routine PreloadSpawnsInfos(Ref<SmartSpawnScript> spawner, BundleNames* request, Slice slice);
Routine OpenFirstSpawnAndSpawn();

// --- banners: over when whoever shows them says so
Routine ShowGameInfo();
Routine ShowGameStart();
}  // namespace BattleUtility

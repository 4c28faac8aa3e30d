// The steps of loading a battle. The modes' loading states combine them.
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

// --- bundles. They stay loaded until the battle closes. Unknown names are ignored; a bundle that can't be loaded throws.
Routine LoadBattleAssetBundle(BundleNames request, float startProgress = 0, float endProgress = 0);
Ref<SceneObject> GetTemplate(const std::string& bundle, const std::string& name);  // null: there is none
void AddRolePath(const Ref<FightDataVo>& frv, BundleNames& list);                  // adds the fighter's bundles, and those of the skills
void ResolveBuffData(const Ref<FightDataVo>& frv, BundleNames& list, bool passiveBuffs);
std::string GetAudioPath(const std::string& name);            // the bundle with a fighter's voice
std::string GetMoveInGameActionAsset(std::string_view data);  // the bundle in "x:bundle|asset?y"

// --- the stage
Ref<SceneObject> GetBattleData(const std::string& battleData);  // returns its template
std::string GetBattleScene(const std::string& battleScene, const Ref<SceneObject>& battleData);
Routine LoadBattalScene(std::string scene, float endProgress);
void InitIngameUI(const std::string& ui_Battle, const std::string& ui_Pause);
void InitCameraOrbi();
void InitDialogueManager();
Ref<SceneObject> CreateBattleData(const Ref<SceneObject>& original);  // null: returns the battle data that is in the scene
void InitCanamerData(InGameManager_Base& owner, const std::string& cameraSettingPath);

// --- spawners and their units
struct SpawnRange {
  int start = -1, end = -1;  // from start up to, but without, end; below 0: no limit
  bool holds(int index) const { return index >= start && (end < 0 || index < end); }
};
void ApplyBattleJson(const Spawners& spawns, const Json& waves, bool checkLastSpawn, SpawnRange range = {});
Routine LoadBattleJsonDataAndBundle(Spawners spawns, std::string battleJsonData, bool checkLastSpawn, SpawnRange range = {});
Routine PrecessSpawnsData(Spawners* spawns, Callback<SmartSpawnScript&> fill, Slice slice, SpawnRange range = {});  // drops empty spawners
Ref<GetPreLoadData> GetPreloadData(const Spawners& spawns, SceneObject& battleData);
Routine PreloadBattleEenemy(Ref<GetPreLoadData> plan, BundleNames* request, Slice slice, int maxCount);
Routine PreloadSpawnsInfos(Ref<SmartSpawnScript> spawner, BundleNames* request, Slice slice);
Routine OpenFirstSpawnAndSpawn();

// --- banners. Each routine ends when the HUD reports that its banner is over.
Routine ShowGameInfo();
Routine ShowGameStart();
}  // namespace BattleUtility

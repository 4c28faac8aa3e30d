/*
 * Takes a battle from its descriptor to a running fight, as one long routine that OnEnter starts.
 * LoadAsset fixes the order: load bundles and scene, set up the stage, fill the spawners and load
 * what they need, create the units, place the first ones, then play the opening. The steps hand
 * their results on in members: battleDataObjPrefab becomes battleDataObj, whose spawners fill
 * spawns, while requestList gathers bundle names until the next load takes them. Derived modes may
 * replace a step, but must leave these members ready for the next one.
 */
#include "battle/loading/State_InGame_Initialize_Base.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/loading/InGameBackgroundSound.h"
#include "battle/loading/PreloadPlan.h"
#include "battle/manager/SpawnManager.h"
#include "battle/objects/FightDataVo.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/session/fighters.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/GetPreLoadData.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "data/fights/Base_enemy.h"
#include "engine/core/log.h"
#include "framework/TimeManager.h"
#include "platform/Port_PointLog.h"
#include "stage/effects/EffectManager.h"
#include "stage/sound/InGameSoundManager.h"
#include "stage/sound/SoundManager.h"
#include "ui/views/shell.h"

constexpr const char* cameraSettings = "battle/camerasetting";

// Only starts the routine. Loading goes on over later frames, after this has returned.
void State_InGame_Initialize_Base::OnEnter() {
  State::OnEnter();
  GameInfo::run(LoadAsset());
}

Routine State_InGame_Initialize_Base::LoadAsset() {
  co_await LoadStage();
  // The bar creeps towards 99 while the next steps run. The last bit is left to PlaceFirstUnits,
  // which waits for 100.
  BattleUtility::GlideProgress(99, 2);
  // Clears the plan of the last battle, so it has to come before the steps that create units and
  // count their needs.
  BattleUtility::InitPreLoad();
  SetUpStage();
  if (slice.waite()) co_await frame();
  co_await ProcessBattleData();
  co_await MakeUnits();
  co_await PlaceFirstUnits();
  co_await Open();
}

// --- the stage

Routine State_InGame_Initialize_Base::LoadStage() {
  EffectManager::CreateInstance(true);
  Owner->GetBundleRequestAsset(requestList);
  requestList.push_back("battle/background/" + lower(GameInfo::descriptor().battleBg));
  requestList.push_back(cameraSettings);
  // An id that isn't in the table is skipped, so it requests no bundle.
  for (const int id : listOf<int>(GameInfo::descriptor().newEnemysTip))
    if (const Ref<Base_enemy> enemy = Base_enemy::table.find(id)) requestList.push_back("battle/newenemytip/" + lower(enemy->urlSwf));
  // The exchange leaves requestList empty. ProcessBattleData fills it again later, and these names
  // must not be requested twice.
  co_await BattleUtility::LoadBattleAssetBundle(std::exchange(requestList, {}), BattleUtility::LoadProgress(), 20);

  battleDataObjPrefab = BattleUtility::GetBattleData(GameInfo::descriptor().battleData);
  // Needs the prefab from the line above, since the battle data can name the scene if the
  // descriptor doesn't.
  Owner->currentSceneName = BattleUtility::GetBattleScene(GameInfo::descriptor().battleScene, battleDataObjPrefab);
  co_await BattleUtility::LoadBattalScene(Owner->currentSceneName, 40);
}

// Puts the battle's picture into the scene and tells the camera about the painted layers. Without
// a Plane nothing happens at all. Without a picture in the bundles, the one that is already in the
// scene stays.
void State_InGame_Initialize_Base::ShowBackground() const {
  const Ref<SceneObject> plane = loop.find("root/rootBg/Plane");
  if (!plane) return;
  Owner->initializeInfo.rooBg = plane->parent();
  const Ref<SceneObject> picture =
      BattleUtility::GetTemplate("battle/background/" + lower(GameInfo::descriptor().battleBg), GameInfo::descriptor().battleBg);
  if (GameInfo::descriptor().battleBg.empty()) logError("nobody says where this is fought: " + GameInfo::descriptor().name);
  Ref<SceneObject> shown = plane->child("Picture");
  if (picture) {
    destroy(shown);
    shown = instantiate(picture, plane);
    // Other code finds the painting by this name, including the loop below.
    shown->name = "Picture";
  }
  InGameCameraManager& camera = *InGameCameraManager::I();
  camera.paintings.clear();
  // Goes over all layers beside the plane, not just the plane itself, and takes those with a child
  // "Picture".
  for (const SceneObject* each : plane->parent()->children())
    if (const Ref<SceneObject> painting = each->child("Picture")) camera.paintings.push_back(painting->get<Visible>());
  if (const Ref<SceneObject> edge = plane->child("Scene_PointRight")) camera.laneEdge = edge->position().x;
}

void State_InGame_Initialize_Base::SetUpStage() {
  BattleUtility::InitIngameUI(GameInfo::descriptor().ui_Battle, GameInfo::descriptor().ui_Pause);
  BattleUtility::InitCameraOrbi();
  ShowBackground();
  Owner->shields.CleanClean();
  for (const bool isMyCar : {true, false}) hud().ActiveBuffHpInfo(isMyCar, false, 0);
  battleDataObj = BattleUtility::CreateBattleData(battleDataObjPrefab);
  // Reached only if there is neither a prefab nor a spawner in the scene, see CreateBattleData.
  // Without battle data there would be nobody to fight.
  if (!battleDataObj) throw std::runtime_error("there is no battle data " + GameInfo::descriptor().battleData);
  // These same spawners are used twice: SpawnManager gets them here, and ProcessBattleData fills
  // them with fighters later.
  spawns = battleDataObj->allBelow<SmartSpawnScript>(false);
  SpawnManager::CreateInstance(false)->AddAllSmartSpawnScript(spawns);
  Owner->InitBattle();
  Owner->InitMyAndOpBuffObject();
  BattleUtility::InitCanamerData(*Owner, cameraSettings);
  drops().SpawnBox();
}

// --- the units

Routine State_InGame_Initialize_Base::ProcessBattleData() {
  co_await LoadBattleJsonDataAndBundle();
  // The member is virtual, so a mode that overrides PrecessSpawnsData has its own version called
  // for each spawner.
  const Callback<SmartSpawnScript&> fill{this, &State_InGame_Initialize_Base::PrecessSpawnsData};
  co_await BattleUtility::PrecessSpawnsData(&spawns, fill, &slice);

  const Ref<GetPreLoadData> plan = GetPreloadData();
  // The totals have to be read before ClearPreData below.
  drops().SetMobsDrop(plan->totalEnemy);
  GameInfo::descriptor().InitGold(SpawnManager::I()->TotalEnemyTypeDic);
  co_await PreloadBattleEenemy(plan);
  plan->ClearPreData();
  // Like PreloadBattleEenemy above, this gets requestList, so that the names from both go out in
  // the single load that follows.
  co_await BattleUtility::PreloadSpawnsInfos(SpawnManager::I()->GetSideSpawn(true), &requestList, &slice);
  co_await BattleUtility::LoadBattleAssetBundle(std::exchange(requestList, {}));
}

Routine State_InGame_Initialize_Base::LoadBattleJsonDataAndBundle() {
  return BattleUtility::LoadBattleJsonDataAndBundle(spawns, GameInfo::descriptor().jsonData, true);
}

Ref<GetPreLoadData> State_InGame_Initialize_Base::GetPreloadData() { return BattleUtility::GetPreloadData(spawns, *battleDataObj); }

Routine State_InGame_Initialize_Base::PreloadBattleEenemy(Ref<GetPreLoadData> plan) {
  return BattleUtility::PreloadBattleEenemy(std::move(plan), &requestList, &slice, 999);
}

void State_InGame_Initialize_Base::PrecessSpawnsData(SmartSpawnScript& spawn) {
  const bool own = spawn.isFriend;
  // Name and side must agree: a friendly spawner called "Op" is left alone, as are all spawners
  // with other names.
  if (spawn.object().name != (own ? "My" : "Op")) return;
  if (own) ProcessSiegeCarSpawn(spawn, GameInfo::mine().car, GameInfo::mine().crew, IdolsOf(true));
  else ProcessSiegeCarSpawn(spawn, GameInfo::theirs().car, GameInfo::theirs().crew, IdolsOf(false));
}

Fighters State_InGame_Initialize_Base::IdolsOf(bool ownSide) const { return ownSide ? GameInfo::mine().idols : GameInfo::theirs().idols; }

void State_InGame_Initialize_Base::ProcessSiegeCarSpawn(SmartSpawnScript& spawn, const Ref<FightDataVo>& car, const Fighters& crew,
                                                        const Fighters& idols) {
  if (!spawn.runningFormationData) return;
  // Takes the old list away, because claim builds the new one while it searches the old. An entry
  // that nobody claims is thereby gone from the spawner.
  const std::vector<Ref<FormationData>> entries = std::exchange(spawn.runningFormationData->DataList, {});
  const auto claim = [&](const Ref<FightDataVo>& fighter, int station) {
    // Finds the first entry that isn't valid yet. Claiming marks it valid, so the next fighter
    // gets the next one. With four free entries, a wagon and five crew, the wagon and the first
    // three of the crew get a place, and idols get none. A null fighter uses up no entry.
    const auto free = std::ranges::find(entries, false, &FormationData::isvalid);
    if (!fighter || free == entries.end()) return;
    FormationData& entry = **free;
    entry.isvalid = true;
    entry.mIndex = station;
    entry.mId = fighter->eid;
    entry.mData = fighter;
    spawn.runningFormationData->DataList.push_back(*free);
  };
  // The wagon has station -1, which sets it apart from the crew, who keep their own pos.
  if (spawn.isSiege) claim(car, -1);
  for (const Ref<FightDataVo>& fighter : spawn.isSiege ? crew : LeaveCar(crew)) claim(fighter, fighter->pos);
  if (!spawn.isSiege) return;
  for (const Ref<FightDataVo>& idol : idols) claim(idol, idolStation);
}

Routine State_InGame_Initialize_Base::MakeUnits() {
  BattleUtility::StartProcessPreLoad();
  while (!BattleUtility::doPreLoadEnd) co_await frame();
  // A copy of the list, as frames pass inside the loop and the manager's own list may change
  // meanwhile.
  const Spawners all = SpawnManager::I()->spawners();
  for (const Ref<SmartSpawnScript>& spawner : all) {
    if (spawner) spawner->PreloadSpawnItem();
    if (slice.waite()) co_await frame();
  }
  co_await Owner->SpawnTower(&slice);
}

// Waits for everything that depends on the device's speed, then places the first units. So the same dice give the same fight.
Routine State_InGame_Initialize_Base::PlaceFirstUnits() {
  BattleUtility::GlideProgress(100, 0.1f);
  // Limits the wait for the bar, so a stuck bar can't hold up the battle. Without a bar
  // LoadProgress is 100 and there is no wait.
  const Patience patience(5, "its loading screen");
  while (BattleUtility::LoadProgress() < 100 && patience.lasts()) co_await frame();
  while (InGameManager_Base::isInLoadPlot_00) co_await frame();
  Owner->clock.isPlacingUnits = true;
  // The clock is rewound only after the last wait above, whose number of frames differs between
  // devices. Done earlier, the fight would start at a different time on each run.
  TimeManager::RewindFixedTime();
  loop.alignSteps();
  hud().ActiveMainUI(false, 2);
  co_await BattleUtility::OpenFirstSpawnAndSpawn();
  show(Owner->units.mine.car(), false);
  show(Owner->units.theirs.car(), false);
}

// --- the opening

void State_InGame_Initialize_Base::StartMusicAndBattle() const {
  PlayMusic();
  if (const auto own = battleDataObj->get<InGameBackgroundSound>()) own->SetClip(GameInfo::descriptor().Music());
  Owner->OnStartBattle();
}

void State_InGame_Initialize_Base::PlayMusic() const {
  const std::string music = GameInfo::descriptor().Music();
  // Has to be set before the event is sent, since the event names only a type and not the clip.
  InGameSoundManager::I()->bgSound = music.empty() ? Owner->defaultBgAudioClip : music;
  SoundManager::SendPlayBGSoundEvent("BGSType_Battle");
}

static void logTaughtFight() {
  const int lv = GameInfo::descriptor().battleLv;
  if (isTeach() && GameInfo::kind().as<FightStartCommon>() && (lv == 1 || lv == 2))
    Port_PointLog::ToApiPointLogSocket(lv == 1 ? 2020 : 2120, -1);
}

Routine State_InGame_Initialize_Base::Open() {
  // Both callbacks close the loading screen, so it goes away even if only one of them is called.
  const Callback<> plotStarts{this, [] { BattleUtility::CloseLoadUI(); }};
  const Callback<> plotsEnd{this, [] {
                              BattleUtility::CloseLoadUI();
                              hud().ActiveMainUI(false);
                            }};
  co_await Owner->StartWaitPlayPlot(plotStarts, plotsEnd, true);
  co_await BattleUtility::ShowGameInfo();
  hud().ShowNewEnemyTip();
  StartMusicAndBattle();
  while (!Owner->isReadyStart) co_await frame();
  logTaughtFight();
  if (Owner->isReadyStartShowUI()) hud().ActiveMainUI(true, 2);
}

/*
 * Runs the normal fight, introduces the hero and carries a running battle over into another scene.
 * The scene change is one routine, started on entering its state: it fades to black, raises the
 * load screen, opens the new scene beside the old, moves the surviving objects, unloads the old
 * scene, and sets camera and player. FightHub::config is shared with the fighters, and holds the
 * gauges and locks that these states change.
 */
#include "battle/manager/states.h"

#include <memory>
#include "battle/loading/LoadScreen.h"

#include "assets/LoadProgressUI.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/loading/loading.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/TagManager.h"
#include "battle/session/Patience.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/kinds.h"
#include "engine/scene/pool.h"
#include "framework/TimeManager.h"
#include "services/ConstUtility.h"

// --- the fight

void State_InGame_NormalBattle::OnEnter() {
  State::OnEnter();
  // The exchange returns the old value, false only on the first entry. Coming back from another
  // state therefore doesn't reset the AI of units that are already fighting.
  if (std::exchange(firstEnter, true)) return;
  Owner->ReactiveDatas();
  Owner->units.ResetAllAI();
  for (const Ref<SmartSpawnScript>& spawner : SpawnManager::I()->spawners()) spawner->OpenAutoResetSpawnItemAI();
  for (const Ref<Character>& tower : Owner->units.towers)
    if (tower) tower->ResetAI();
}

void State_InGame_NormalBattle::OnFixedUpdate() {
  State::OnFixedUpdate();
  if (TimeManager::GamePause() || !FightHub::config) return;
  GlobalInfo& shared = *FightHub::config;
  // publicGaugeAdd is a gain per second. With a value of 2 and a fixed step of 0.02, both sides
  // get 0.04 in each step, and nothing while the game is paused.
  const float gain = shared.publicGaugeAdd * loop.fixedStep;
  shared.SetMyPublicGauge(shared.myPublicGauge + gain);
  shared.SetOpPublicGauge(shared.opPublicGauge + gain);
}

// --- the introduction

void State_InGame_PlayerMoveToIntro::OnEnter() {
  State::OnEnter();
  introduce(true);
}

void State_InGame_PlayerMoveToIntro::OnExit() {
  State::OnExit();
  introduce(false);
}

// The HUD gets the opposite of the frame and the name, so leaving the state undoes exactly what
// entering it did.
void State_InGame_PlayerMoveToIntro::introduce(bool on) const {
  showCinemaFrame(Owner->player, on);
  showMainUI(Owner->player, !on);
  showIntroduction(Owner->player, on);
}

// --- another scene

static void lockFighters(bool on) { FightHub::config->lockInputs = FightHub::config->lockMovements = on; }

void State_InGame_LoadNewScene::OnEnter() {
  State::OnEnter();
  lockFighters(false);
  run(LoadAsset());
}

void State_InGame_LoadNewScene::OnExit() {
  State::OnExit();
  lockFighters(true);
}

Routine State_InGame_LoadNewScene::fadeThroughBlack(bool staysDark, Callback<> whenDark) {
  const auto fade = make<Object>();
  // The flag is shared with the callback, so it outlives whichever of the two ends first: the
  // fade, or this routine once its patience is over.
  const auto dark = std::make_shared<bool>(false);
  plots().play("M_Fade(out,0.5,#000000,,,true)", {fade.get(), [dark] { *dark = true; }});
  const Patience patience(5, "a fade");
  while (!*dark && patience.lasts()) co_await frame();
  // Reached when the screen is dark or when patience runs out, so a fade that never reports back
  // can't hold up the scene change.
  whenDark();
  plots().play(format("M_Fade(in,1,#000000,,,{0})", staysDark ? "true" : "false"));
}

// The load screen is closed by the second fade's whenDark, so it goes while black covers it. These
// steps also run when ChangeScene gave up: the picture comes back and OnComplete is called either
// way.
Routine State_InGame_LoadNewScene::LoadAsset() {
  const Callback<> nothing, closeScreen{this, [] { BattleUtility::CloseLoadUI(); }};
  co_await fadeThroughBlack(true, nothing);
  co_await LoadScreen::RaiseLoadUI();
  co_await ChangeScene();
  BattleUtility::GlideProgress(100, 0);
  plots().message("Level " + newScene + " Load");
  co_await fadeThroughBlack(false, closeScreen);
  co_await seconds(0.4);
  // OnComplete is emptied before it is called. It runs once for each change, and a handler may set
  // a new one without losing it.
  std::exchange(OnComplete, {})();
  hud().ForgetArrowCharacter();
}

// The strings are taken by value, because the routine still needs them after its first wait. A
// bundle that fails is reported here and not thrown on; ChangeScene notices it by the missing
// scene.
static Routine openBesideTheOld(std::string bundle, std::string scene) {
  const BundleNames request(1, bundle);
  try {
    co_await BattleUtility::LoadBattleAssetBundle(request, 0, 50);
  } catch (...) {
    co_return report("changing a battle's scene");
  }
  const Ref<SceneLoading> loading = LoadManager::LoadBundleLevelAsync(bundle, scene, true);
  while (loading && !loading->isDone) co_await frame();
}

// If the new scene can't be loaded, the battle stays in the old one.
Routine State_InGame_LoadNewScene::ChangeScene() {
  const std::string bundle = "battle/scenes/" + lower(newScene);
  if (!newScene.empty()) co_await openBesideTheOld(bundle, newScene);
  // Looks at the scenes that are really open, so one test covers a failed bundle and a level that
  // didn't open. Nothing of the old battle has been touched up to here.
  if (!std::ranges::count(scenes.open(), newScene)) co_return logError(format("Load Scene Error {0}:::{1}", bundle, newScene));

  // The order matters from here on. Enemies go first so that they aren't moved along, and the
  // objects move before the unload, which takes whatever is still in the old scene.
  DestroyEnemy();
  const std::string lastScene = std::exchange(Owner->currentSceneName, newScene);
  scenes.activate(newScene);
  ProcessSceneObject(lastScene, newScene);
  scenes.unload(lastScene);
  co_await frame();
  SetPlayerPosition();
}

// Moves everything to the new scene, except the old scenery.
void State_InGame_LoadNewScene::ProcessSceneObject(const std::string& lastScene, const std::string& currentScene) {
  // Both scenes must have a root of their name at this point, because the result of the search is
  // used directly.
  const auto rootOf = [](const std::string& scene) { return *std::ranges::find(loop.roots(), scene, &SceneObject::name); };
  // Walks over a copy, as setParent takes objects out of the list of children.
  for (SceneObject* object : std::vector(rootOf(lastScene)->children()))
    if (object->name != lastScene && object->name != "root") object->setParent(rootOf(currentScene), true);
}

void State_InGame_LoadNewScene::DestroyEnemy() {
  const Ref<SpawnPool> pool = SpawnPool::named(ConstUtility::POOLENEMYPOOL);
  // The marks are copied, so units that drop out of the tag lists on despawning don't disturb the
  // loop. Obstacles without a Character skip DespawnAI and go straight back to the pool.
  for (const StageObjectTag side : {StageObjectTag::OpponentObstacles, StageObjectTag::Opponent})
    for (const Ref<TagMark>& mark : TagMarks(TagManager::I()->GetTargets(side))) {
      if (!mark) continue;
      if (const Ref<Character> unit = mark->object().get<Character>()) unit->DespawnAI();
      pool->Despawn(&mark->object());
    }
}

// The places are read anew, now that the new scene is active. The camera is set up even without a
// player or a start place; only the rest needs both. The current move is ended before the player
// is placed, so that it doesn't go on at the new spot.
void State_InGame_LoadNewScene::SetPlayerPosition() const {
  Owner->initializeInfo.GetSceneInfo(true);
  InGameCameraManager& camera = *InGameCameraManager::I();
  camera.ResetCameraCinematic();
  Owner->InitCameraPosition();
  if (!Owner->player || !Owner->initializeInfo.PlayerInitializeTr) return;
  Owner->player->KillCurrentMove();
  Owner->PlacePlayer(*Owner->initializeInfo.PlayerInitializeTr);
  camera.SetCameraTarget(Ref<Character>(Owner->player));
  camera.orbitRig->FrameForceToCameraAnchor(true);
}

// Starts and closes battles.
#include "battle/session/GameInfo.h"
#include "battle/loading/LoadScreen.h"
#include "engine/core/answer.h"

#include "assets/LoadProgressUI.h"
#include "battle/hits/damage.h"
#include "battle/hits/moves.h"
#include "battle/loading/LoadProgressUI_1V1.h"
#include "battle/loading/PreLoadAssetManager.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/moves/FightHub.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/dice.h"
#include "battle/session/FightMission.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/Character.h"
#include "data/OpenFunc.h"
#include "data/ViewSys.h"
#include "data/stages/Port_copy.h"
#include "engine/scene/pool.h"
#include "framework/ApplicationManager.h"
#include "framework/DataPort.h"
#include "framework/EventSystemManager.h"
#include "framework/FixedMirrorManager.h"
#include "framework/TimeManager.h"
#include "framework/Util.h"
#include "net/ports.h"
#include "services/ConstUtility.h"
#include "services/Language.h"
#include "shell/MainController.h"
#include "ui/badges/Port_RedMessageV2.h"

// At most one battle is present, from an accepted start until forgetBattle; a null present means
// that none is running. The empty battle is a stand-by for code that calls battle() in between.
static Ref<Battle> present, emptyBattle;  // each owns the routines that run for it

bool GameInfo::isLoadFight() { return bool(present); }

// Always gives a usable object. Whatever is stored in the empty battle is lost when the next start
// drops it.
Battle& GameInfo::battle() {
  if (present) return *present;
  if (!emptyBattle) emptyBattle = make<Battle>();
  return *emptyBattle;
}

// --- starting

static Routine failingLoudly(Routine step) {
  try {
    co_await std::move(step);
  } catch (...) {
    report("loading a battle");
    GameInfo::LoadFailed();
  }
}

// The routine belongs to whichever battle is current at this call, so present must be set before a
// loading routine is started. An exception in it ends in LoadFailed.
void GameInfo::run(Routine routine) { loop.routines.start(&battle(), failingLoudly(std::move(routine))); }

// The descriptor is taken by value: the coroutine's frame then owns a reference that stays valid
// after the caller has returned.
static Routine loadBehindScreen(Ref<FightStartTypeBase> data, double showFirst) {
  if (showFirst > 0) co_await seconds(showFirst);
  co_await LoadScreen::RaiseLoadUI();
  data->LoadBattleScene();
}

// False means that a battle is already present or the descriptor refuses; nothing has been started
// then. True means only that loading has begun, since a later failure is reported by LoadFailed.
bool GameInfo::LoadBattleScene(const Ref<FightStartTypeBase>& data, double showFirst) {
  if (present) return false;
  if (const std::string why = data->refusal(); !why.empty()) {
    ViewSys(why);
    return false;
  }
  tellPort("Port_TitleRecevie.Close");
  battleBegins();
  // Must be read before the exchange on the next line empties nextSeed. A given seed thus serves
  // one battle, and the one after it draws a random seed.
  hasSeed = nextSeed.has_value();
  Dice::seed(std::exchange(nextSeed, {}).value_or(uint32_t(chance()())));
  emptyBattle = nullptr;
  present = make<Battle>(data);
  run(loadBehindScreen(data, showFirst));
  return true;
}

// --- closing

static void remove(const Ref<SceneObject>& object) {
  show(object, false);
  destroy(object);
}

static void despawnAll(std::string_view poolName) {
  if (const Ref<SpawnPool> pool = SpawnPool::named(poolName, false)) pool->DespawnAll();
}

static void removeSpawners() {
  if (!SpawnManager::IsValid()) return;
  const Ref<SpawnManager> spawns = SpawnManager::I();
  remove(spawns->GetSpawnRootTrans());
  remove(&spawns->object());
}

static void clearTheField() {
  FightHub::EndGame();
  closeResult();
  if (InGameDataStatsManager::IsValid()) remove(&InGameDataStatsManager::I()->object());
  if (InGameManager_Base::IsValid()) {
    InGameManager_Base::I()->CleanPlayer();
    remove(&InGameManager_Base::I()->object());
  }
  despawnAll(ConstUtility::POOLENEMYPOOL);
  PreLoadAssetManager::CreateInstance(true)->ClearPreloadRoleAndEffect();
  despawnAll(ConstUtility::POOLINGAMEPOOL);
  remove(hud().hudObject());
  if (FixedMirrorManager::IsValid()) FixedMirrorManager::I()->ResetFixedMirror();
  removeSpawners();
}

static void dropLoadingScreen() {
  // The shared pointer is emptied before the screen is closed, so code reached from destroy or
  // Cancel no longer finds the old screen.
  const Ref<LoadProgressUI> screen = std::exchange(LoadScreen::loadProgressUI, nullptr);
  LoadScreen::loadProgressInfo = nullptr;
  if (cast<LoadProgressUI_1V1>(screen)) destroy(&screen->object());
  else if (screen) screen->Cancel();
}

static void forgetBattle() {
  InGameManager_Base::isInLoadPlot_00 = false;
  FightMission::Destroy();
  // The descriptor is reached through present, so its Destroy has to run before present is
  // released.
  present->descriptor().Destroy();
  present = nullptr;
  dropLoadingScreen();
}

static const Answer dotsRestInBattle{::isLoadFight, &GameInfo::isLoadFight};

// Resets the time step. A battle's step also limits the length of a frame, which would show the town in slow motion on a slow phone.
static void takeTownsPace() {
  ApplicationManager::SetApplicationTime();
  TimeManager::UpdateRealTimeScale();
}

// A logout removes the scenes and bundles, so it closes the battle, too.
static const AtReentry leaveBattle{[] {
  // Passing true leaves out the return to the main scene, which a logout doesn't want. It also
  // leaves out takeTownsPace, hence the separate call below.
  if (GameInfo::isLoadFight()) GameInfo::CloseBattleScene(true);
  takeTownsPace();
  FightStartType::fightStartTypeLast = nullptr;
}};

// The game speed is reset even if no battle is present; everything after that needs one. With
// isReFight the main scene isn't loaded and the group of battle assets isn't unloaded here.
void GameInfo::CloseBattleScene(bool isReFight) {
  TimeManager::GameSpeed(1);
  if (!present) return;
  TimeManager::GamePause(false);
  clearTheField();
  // Taken before forgetBattle lets go of the battle; the local reference keeps the target alive
  // until the main scene is loaded. Without a target, the view name is empty.
  const Ref<FightReturnVo> back = outcome().back ? outcome().back : make<FightReturnVo>();
  forgetBattle();
  if (!isReFight) {
    takeTownsPace();
    MainController::loadMainSceneF(back->viewName, back->data, InCityType::FIGHT);
    EventSystemManager::Clear();
    LoadManager::UnloadAssetBundleGroup(std::string(ConstUtility::BUNDLEKEY_BATTLEASSET));
  }
  LoadManager::UnloadAllEmptyGroupAssetBundle({});
}

void GameInfo::LoadFailed() {
  CloseBattleScene();
  ViewSys(say("Battle/loadFailed"));
}

// --- auto battle

int GameInfo::AutoFightCid() {
  constexpr int autoFight = 452, byStage = 4;
  const Ref<Base_openFunc> row = OpenFunc::GetBaseListTypeID(autoFight);
  // Gives -1 if there is no row or if the feature opens by something other than a stage.
  return row && row->openType == byStage ? row->mid : -1;
}

bool GameInfo::IsOpenAutoFight(bool hasEqual) {
  const int cid = AutoFightCid();
  const Ref<User_copy> last = cid == -1 ? nullptr : port<Port_copy>()->getLastCopy(Base_copy::TYPE_MAIN, false);
  // With a required stage of 105, a last stage of 105 is enough only if hasEqual is set, while 106
  // is enough either way. No required stage or no last stage means closed.
  return last && (hasEqual ? last->copyID >= cid : last->copyID > cid);
}

// The manager's states, its set-up, and the start of the fight.
#include "battle/manager/InGameManager_Base.h"

#include "battle/buffs/BuffManager.h"
#include "battle/loading/State_InGame_Initialize_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/states.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/TagManager.h"
#include "battle/records/MoveInfo.h"
#include "battle/results/FightEndManager.h"
#include "battle/session/FightStartPve.h"
#include "battle/session/GameInfo.h"
#include "battle/session/Patience.h"
#include "battle/session/neighbours.h"
#include "battle/units/SiegeCar.h"
#include "framework/DelayActionManager.h"
#include "framework/EventSystemManager.h"
#include "framework/FixedMirrorManager.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"
#include "stage/camera/settings.h"
#include "stage/effects/EffectManager.h"
#include "stage/sound/InGameSoundManager.h"
#include "stage/sound/SoundManager.h"
#include "ui/views/shell.h"

DESCRIBE("KillBarkSetting", KillBarkSetting, void, killNumber);
DESCRIBE("M.Battle.InGameManager_Base", InGameManager_Base, void, defaultBgAudioClip, clock, lastKill, killBarkSetting, isReadyStart,
         isGameEnd, isInPlotStart_0, isInPlotEnd_0, FightFailureImmediate, SetWarpPoint);

void InGameManager_Base::onCreate() {
  if (CheckInstance()) keep(&object());
}

void InGameManager_Base::onUpdate() {
  // No state is current until Initialize has registered and entered one, hence the check.
  if (const auto state = m_StateManager.GetState(m_StateManager.CurrentStateNo)) state->OnUpdate();
}

void InGameManager_Base::onFixed() {
  if (!clock.isPlacingUnits) TimeManager::RewindFixedTime();
  // The clock goes first, so that the state's step works with the time of this step.
  GameTimeProcess();
  if (const auto state = m_StateManager.GetState(m_StateManager.CurrentStateNo)) state->OnFixedUpdate();
}

// Quitting in the middle of a fight counts as giving it up.
void InGameManager_Base::onQuit() { FightEndManager::GiveUp(); }

void InGameManager_Base::onDestroy() {
  RemoveFightHubEvent();
  BaseISingleton::onDestroy();
}

void InGameManager_Base::Initialize(State startState) {
  // States have to be registered before Change can enter one. AddLoadingState is virtual, so a
  // mode can put its own loading state under INITIALIZE.
  AddLoadingState();
  m_StateManager.AddState<State_InGame_NormalBattle>(State::INBATTLE, this);
  m_StateManager.AddState<State_InGame_PlayerMoveToIntro>(State::PlayerMoveToIntro, this);
  m_StateManager.Change(startState);
}

void InGameManager_Base::AddLoadingState() { m_StateManager.AddState<State_InGame_Initialize_Base>(State::INITIALIZE, this); }

// --- set-up

static Vec3 rightOfTheCamera() {
  const Ref<SceneObject> marker = InGameManager_Base::IsValid() ? InGameManager_Base::I()->initializeInfo.CameraInitializeTr : nullptr;
  return (marker ? marker->world().rotation : Quat()) * Vec3(1, 0, 0);
}

void InGameManager_Base::InitBattle() {
  clock.SetGameTime(GameInfo::descriptor().time);
  playSkill = true;
  isGameEnd = false;
  drops().Init(GameInfo::descriptor().dropMode, GameInfo::descriptor().mobsdrop);
  rooms.InitWarpPoint();
  SoundManager::CreateSoundManager();
  InGameSoundManager::CreateInstance(false);
  TagManager::CreateInstance(true);
  DelayActionManager::CreateInstance(true);
  FixedMirrorManager::CreateInstance(true);
  BuffManager::CreateInstance(true);
  SetApplicationTimeInfo();
  initializeInfo.GetSceneInfo(false);
  EventSystemManager::Clear();
  InitFightHubEvent();
  // Handed over as a function, so that the camera marker is looked up at the time of the call. The
  // function checks for the manager itself, because EffectManager may call it when no battle is
  // there.
  if (EffectManager::IsValid()) EffectManager::I()->effectForwardFun = rightOfTheCamera;
}

// No frame advances the fight by more than one step. On a slow device the fight runs slower, but with the same result.
void InGameManager_Base::SetApplicationTimeInfo() {
  screenState.frameRate = FightHub::config->fps;
  TimeManager::targetFixedFrameRate(FightHub::config->fixedFrame);
  TimeManager::UpdateMaximumDeltaTime();
}

// --- the start of the fight

Routine InGameManager_Base::StartBattle() {
  PrepareStart();
  co_await frame();
  UpdatePlayerUI();
  // The braces copy both lists, so a unit that joins or leaves during SetSkillCd doesn't upset the
  // loops.
  for (const Characters& side : {units.mine.fighters, units.theirs.fighters})
    for (const Ref<Character>& unit : side)
      if (unit) unit->SetSkillCd();
  co_await BringInCars();
  co_await OpenFight();
  AnnounceStart();
}

void InGameManager_Base::PrepareStart() {
  GameSetting::InitAudio();
  // While this is set, onFixed leaves out RewindFixedTime.
  clock.isPlacingUnits = true;
  if (!isDoInitCameraPosition) InitCameraPosition();
  clock.isCrazyTime = isAutoUsed = isSpeed3Used = isReadyStart = lastKill.doEndFixedMirror = false;
  tally.totalDamage = tally.heroesFallen = 0;
  isReadyStartShowUI(true);
  reactiveDisposable.clear();
  const Ref<InGameSoundManager> sound = InGameSoundManager::I();
  // Music that was chosen earlier wins over the default clip, and no event is sent for it here.
  // The method returns at this point, so steps that must always run belong above it.
  if (!sound->bgSound.empty()) return;
  sound->bgSound = defaultBgAudioClip;
  SoundManager::SendPlayBGSoundEvent("BGSType_Battle");
}

// True while the car's current move bears the name of its intro or appear move. A missing car, or
// one without a move, counts as having entered and doesn't hold up the start.
static bool isEntering(const Ref<SiegeCar>& car) {
  const Ref<MoveInfo> move = car ? car->currentMove() : nullptr;
  if (!move) return false;
  const Ref<MoveSetScript> moves = car->moveSetScript();
  return (moves->intro && moves->intro->moveName == move->moveName) || (moves->appear && moves->appear->moveName == move->moveName);
}

Routine InGameManager_Base::BringInCars() {
  for (const Ref<SiegeCar>& car : {units.mine.car(), units.theirs.car()}) {
    if (!car) continue;
    car->object().setActive(true);
    car->SetMoveAppearOrIntro();
  }
  // Both cars get their moves in the loop above before the wait, so they come in together. The
  // patience of 10 ends the wait even if a car never leaves its entry move, and the fight then
  // starts anyway.
  const Patience patience(10, "the cars' entry");
  while ((isEntering(units.mine.car()) || isEntering(units.theirs.car())) && patience.lasts()) co_await frame();
}

Routine InGameManager_Base::OpenFight() {
  const Ref<SpawnManager> spawns = SpawnManager::I();
  spawns->OpenAllSpawn();
  spawns->IsLastWaveUse(false);
  if (spawns->HasPlayableDirector()) {  // a cut-scene comes first, and shows the HUD itself
    co_await seconds(0.1);
    isReadyStart = true;
    isReadyStartShowUI(false);
  }
  // Only a loaded fight whose kind isn't PVE starts as PVP. When no fight was loaded, it counts as
  // PVE and kind() isn't asked.
  FightHub::StartFight(GameInfo::isLoadFight() && !GameInfo::kind().ISPVE() ? GameType::PVP : GameType::PVE);
  isInSubstitution = false;
  co_await frame();
  plots().wakeDialogueParents();
  hud().InitData();
  isReadyStart = true;
  // Comes after hud().InitData() and isReadyStart, so that the battle state finds both ready in
  // its first update.
  m_StateManager.Change(State::INBATTLE);
  SendBeasts();
  co_await frame();
}

bool InGameManager_Base::IsTeachingFight() const {
  const Ref<FightStartCommon> stage = GameInfo::kind().as<FightStartCommon>();
  // A stage that isn't a FightStartCommon is no teaching fight, even when isTeach() holds. Apart
  // from isTeach(), the stage whose id is AutoFightCid() counts as one.
  return stage && (isTeach() || stage->id == GameInfo::AutoFightCid());
}

void InGameManager_Base::AnnounceStart() {
  plots().message("OnGameStart");
  if (IsTeachingFight()) plots().message("IsInTeach");
  if (GameInfo::descriptor().showMission) hud().ShowMissions();
  AddCountBattleGameInfo();
  CheckGameRunBaseInfo();
  // The argument is atEnd, so false asks for the record of the start. It comes last, when the cars
  // have entered and the spawns are open.
  CheckGameRunInfo(false);
}

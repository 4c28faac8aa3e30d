/*
 * Runs wave after wave in one scene without leaving the fight. The first wave is loaded by the
 * INITIALIZE state; later ones are loaded by NextWave, which runs beside INBATTLE as a parallel
 * state. Each death is checked by OnCharacterDiedCheckGameEnd, which either ignores it, adds the
 * parallel state or ends the run. The loading state moves currentSpawnIndex on, swaps the battle
 * data, opens the new spawners and removes itself. The HUD reads the wave's name, number and
 * waiting time from the manager.
 */
#include "battle/modes/InGameManager_Endless.h"

#include "battle/hud/InGameUIManager.h"
#include "battle/loading/State_InGame_Initialize_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/manager/states.h"
#include "battle/objects/messages.h"
#include "battle/results/questions.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "battle/spawn/GetPreLoadData.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "data/stages/idle.h"
#include "engine/core/answer.h"
#include "framework/TimeManager.h"
#include "services/Language.h"
#include "ui/tips/TipPort.h"

DESCRIBE("M.Battle.InGameManager_Endless", InGameManager_Endless, InGameManager_Base, maxWave);

namespace {
using Phases = InGameManager_Base::State;
// To be used only while the current fight is an endless run, since the result of as is used
// unchecked.
FightStartEndless& endlessRun() { return *GameInfo::kind().as<FightStartEndless>(); }
Ref<InGameManager_Endless> endlessManager() { return cast<InGameManager_Endless>(battleManager()); }

// The index counts from 0 and the wave from 1, so index 4 is told as wave 5. Without an endless
// battle the answer is 0.
static const Answer tellsWave{endlessWave, [] { return endlessManager() ? endlessManager()->currentSpawnIndex() + 1 : 0; }};

// Marks no spawner as the last, because the manager decides when the run is over.
class WaveLoading : public State_InGame_Initialize_Base {
 protected:
  Routine LoadBattleJsonDataAndBundle() override {
    return BattleUtility::LoadBattleJsonDataAndBundle(spawns, GameInfo::descriptor().jsonData, false);
  }
};

class State_InGame_Initialize_Endless : public WaveLoading {
  Routine PreloadBattleEenemy(Ref<GetPreLoadData> plan) override {
    return BattleUtility::PreloadBattleEenemy(std::move(plan), &requestList, &slice, 1);
  }
};

// Loads the next wave while the fight goes on, and ends when the wave's spawners are open.
class State_InGame_EndlessNextWave : public WaveLoading {
  Routine LoadAsset() override {
    try {
      Advance();
      endlessManager()->waitsSince = loop.realTime;
      co_await LoadWave();
    } catch (...) {
      report("loading the next wave");
      // A wave that can't be loaded ends the run, because on an empty field no further death would
      // bring the next wave.
      Owner->WaitFightEndCheck(InGameManager_Base::EndCheck(nullptr, true, true, false));
    }
    // Done after success and failure alike. A waitsSince left over would keep the HUD's notice
    // coming, and a state left in place would make the manager ignore the deaths of enemies.
    endlessManager()->waitsSince = 0;
    Owner->m_StateManager.GetState(Phases::INBATTLE)->RemoveParallelState(this);
  }

  void Advance() const {
    InGameManager_Endless& battle = *endlessManager();
    battle.currentSpawnIndex(battle.currentSpawnIndex() + 1);
    // The index stays inside the rows because isLastWave stops the run first. With 10 rows, index
    // 9 is the last, and no wave is started after it.
    const Ref<Base_endless> row = endlessRun().base_endless[size_t(battle.currentSpawnIndex())];
    battle.currentWaveName(row->name);
    // Removes the battle data of the wave before. On the way to the second wave there is nothing
    // to remove, as the first wave's data isn't kept here.
    destroy(std::exchange(battle.currentNexWaveObj, nullptr));
    // A row without battleData fights with the data of the row before; its setting and enemies are
    // taken over in any case.
    if (!row->battleData.empty()) endlessRun().battleData = row->battleData;
    endlessRun().battleDataSetting = row->battleDataSetting;
    endlessRun().LoadEnemyJsonData(row->enemyData);
    PlayMusic();
  }

  // Needs Advance to have run, as the descriptor's battleData already names the new wave here.
  Routine LoadWave() {
    const BundleNames bundle(1, "battle/chapters/" + lower(GameInfo::descriptor().battleData));
    co_await BattleUtility::LoadBattleAssetBundle(bundle);
    const Ref<SceneObject> original = BattleUtility::GetBattleData(GameInfo::descriptor().battleData);
    if (!original) throw std::runtime_error("there is no battle data " + GameInfo::descriptor().battleData);
    // The manager keeps the object too, so that the next Advance or onDestroy can remove it after
    // this state is done.
    endlessManager()->currentNexWaveObj = battleDataObj = BattleUtility::CreateBattleData(original);
    spawns = battleDataObj->allBelow<SmartSpawnScript>(false);
    SpawnManager::I()->AddAllSmartSpawnScript(spawns);

    co_await ProcessBattleData();
    // The next wave is started by a death, so a wave with no spawners would never end. The throw
    // makes LoadAsset end the run.
    if (spawns.empty()) throw std::runtime_error("nobody comes in wave " + endlessManager()->currentWaveName());
    // The spawners open only after everything they need is loaded. If the run ended in the
    // meantime, they stay closed.
    for (const Ref<SmartSpawnScript>& spawner : spawns)
      if (spawner) spawner->isOpen = !Owner->isGameEnd;
    SpawnManager::I()->CleanTempHp();
  }

  Routine ProcessBattleData() override {
    co_await LoadBattleJsonDataAndBundle();
    const Callback<SmartSpawnScript&> fill{this, &State_InGame_EndlessNextWave::PrecessSpawnsData};
    co_await BattleUtility::PrecessSpawnsData(&spawns, fill, &slice);
    const Ref<GetPreLoadData> plan = GetPreloadData();
    co_await PreloadBattleEenemy(plan);
    plan->ClearPreData();
    // The list is emptied as it is handed over, since the same state object loads the later waves
    // and must not ask for these bundles again.
    co_await BattleUtility::LoadBattleAssetBundle(std::exchange(requestList, {}));
  }

  // Fills only the enemy's spawners, as the player's wagon is on the field already.
  void PrecessSpawnsData(SmartSpawnScript& spawn) override {
    if (!spawn.isFriend) WaveLoading::PrecessSpawnsData(spawn);
  }
};

// Shows the wave's name, and a clock that counts up.
class InGameUIManager_Endless : public InGameUIManager {
  void InitData() override {
    InGameUIManager::InitData();
    // Advance sets the name in the manager, and this subscription brings each new one to the HUD.
    if (endlessManager()) reactiveDisposable.add(endlessManager()->currentWaveName, {this, &InGameUIManager_Endless::SetTextLvName});
  }
  void SetTextLvName(const std::string& lvName) { setText(gameInfo.levelNameText, lvName); }

  // While a countdown runs, the usual clock shows it; the time counted up takes its place only
  // without one.
  void ShowGameTime() override {
    if (battleManager()->clock.GameCountDown > 0) return InGameUIManager::ShowGameTime();
    for (const GameRunningTimeInfo& clock : gameInfo.gameRunningTimeInfos) {
      setText(clock.gameRunningTimeText, clockText(battleManager()->clock.GameShowTime));
      show(clock.root, true);
    }
  }

  double toldAt = 0;
  void showWave() override {
    const Ref<InGameManager_Endless> battle = endlessManager();
    if (!battle) return;
    setText(gameInfo.waveText, say("Hud/wave", endlessWave(), battle->maxWave));
    // The notice waits until loading has taken a second, then repeats every five seconds at most.
    // If loading began at 100 and the last notice was long ago, it comes at 101 and again at 106.
    // Quick loads pass without a word.
    if (battle->waitsSince <= 0 || loop.realTime < std::max(battle->waitsSince + 1, toldAt + 5)) return;
    toldAt = loop.realTime;
    tip()->ViewSys(say("Hud/waveOnItsWay"));
  }
};
}  // namespace
DESCRIBE("M.Battle.InGameUIManager_Endless", InGameUIManager_Endless, InGameUIManager);

void InGameManager_Endless::Initialize(State startState) {
  m_StateManager.AddState<State_InGame_Initialize_Endless>(State::INITIALIZE, this);
  m_StateManager.AddState<State_InGame_NormalBattle>(State::INBATTLE, this);
  m_StateManager.AddState<State_InGame_EndlessNextWave>(State::NextWave, this);
  m_StateManager.Change(startState);
}

void InGameManager_Endless::onDestroy() {
  destroy(currentNexWaveObj);
  InGameManager_Base::onDestroy();
}

// The number of rows replaces the default of maxWave, on which isLastWave depends. The run's own
// name stands in for the wave's until Advance sets the first row name.
Routine InGameManager_Endless::StartBattle() {
  maxWave = int(endlessRun().base_endless.size());
  currentWaveName(endlessRun().name);
  return InGameManager_Base::StartBattle();
}

void InGameManager_Endless::OnCharacterDiedCheckGameEnd(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  const Ref<Character> dead = NoteDeath(death->died);
  if (!dead || isGameEnd) return;
  const bool own = isOwnSide(*dead);
  // A fallen wagon counts at once, on either side. Other units of the player's side never decide,
  // and another enemy does so only when all are dead and no more will spawn.
  if (!cast<SiegeCar>(dead) && (own || !AreAllEnemiesDead() || !SpawnManager::I()->IsSpawnEnd())) return;
  const Ref<AnyState> fight = m_StateManager.GetState(State::INBATTLE), nextWave = m_StateManager.GetState(State::NextWave);
  // While a wave is loading, the field may be empty and enemies' deaths would ask for yet another
  // wave. The player's wagon is exempt, as its fall ends the run at any moment.
  if (!own && fight->ExistParallelState(nextWave)) return;
  if (own || isLastWave()) WaitFightEndCheck(EndCheck(dead, own, false, death->sceneDestroy));
  else fight->AddParallelState(nextWave);
}

// Only the death that has ended the run is shown in slow motion. isGameEnd is true by then.
bool InGameManager_Endless::CheckFixedMirror(const Ref<BattleStageObject>& deadObj) {
  return isGameEnd && InGameManager_Base::CheckFixedMirror(deadObj);
}

Routine InGameManager_Endless::FightEndImmediate(Win, bool doClean) { return InGameManager_Base::FightEndImmediate(true, doClean); }

void InGameManager_Endless::ReStartBattle(Callback<> onStartLoad) {
  ReportAidsUsed({this, [this, onStartLoad] { RestartTheFight(0, onStartLoad); }});
}

void InGameManager_Endless::RestartTheFight(int, Callback<> onStartLoad) {
  TimeManager::GameSpeed(1);
  onStartLoad();
  CleanBattle();
  // A new start is made from the same rows, because Advance has overwritten the battle data and
  // enemies in the current one with those of later waves.
  BattleLaunch::NextFight(make<FightStartEndless>(endlessRun().type, endlessRun().base_endless));
}

// The battle's clock, a siege's overtime, the player's speed and auto settings, and the records of the run.
#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/manager/InGameDataStatsManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/moves/FightHub.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "battle/spawn/SmartSpawnScript.h"
#include "battle/units/SiegeCar.h"
#include "battle/units/kinds.h"
#include "engine/motion/tween.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"

void InGameManager_Base::SetGameTime(int countDown) {
  isTimeEnd = false;
  GameRunTime = GameShowTime = 0;
  if (countDown > 0) GameShowTime = GameCountDown = float(countDown);
}

float InGameManager_Base::GameTimeRemaining() const { return GameCountDown > 0 ? std::max(0.f, GameCountDown - GameRunTime) : -1; }
bool InGameManager_Base::isGamePause() const { return TimeManager::GamePause(); }
void InGameManager_Base::isGamePause(bool on) { TimeManager::GamePause(on); }

void InGameManager_Base::GameTimeProcess() {
  if (isGameEnd || isTimeEnd || !FightHub::gameRunning) return;
  GameRunTime += loop.fixedStep;
  if (GameCountDown <= 0) {
    GameShowTime = GameRunTime;
    return;
  }
  GameShowTime = GameTimeRemaining();
  if (GameShowTime <= 0) {
    isTimeEnd = disabledButton = true;
    WaitFightEndCheck(EndCheck(player, true, true, false));
  } else if (GameShowTime <= crazyTime && !isCrazyTime && HasOvertime()) {
    StartOvertime();
  }
}

// --- overtime

bool InGameManager_Base::HasOvertime() const { return bool(GameInfo::descriptor().enemyUserTowerBuilding); }

void InGameManager_Base::StartOvertime() {
  MoveToCar();
  hud().PlayCrazyTime(true);
  isCrazyTime = true;
  for (const Characters& side : {myCharacterList, opCharacterList})
    for (const Ref<Character>& unit : side) AddOvertimeBuffs(unit);
}

void InGameManager_Base::AddOvertimeBuffs(const Ref<Character>& unit) {
  if (!unit || cast<SiegeCar>(unit)) return;
  for (const int id : {90001, 90002}) AddSceneBuff(unit, id);
}

void InGameManager_Base::MoveToCar() {
  if (doEndFixedMirror) return;
  DriveCar(true);
  DriveCar(false);
}

void InGameManager_Base::DriveCar(bool isFriend) {
  const Ref<SiegeCar> car = isFriend ? currentMySiegeCar() : currentOpSiegeCar();
  if (!car) return;
  const float by = isFriend ? moveOffX : -moveOffX, from = car->position().x;
  (isFriend ? my_crazySiegeCarPosX : op_crazySiegeCarPosX) = from + by;
  car->SetMoveToMoing();
  car->controlsScript()->PlayMoving();
  const auto roll = [car](float x) {
    if (car->controlsScript()->isDead()) killTweens(car.get(), "overtime");
    else car->SetPosition({x, car->position().y, car->position().z});
  };
  tween(from, from + by, moveSpeed, {car.get(), roll}, {.id = "overtime"})->onComplete.add(this, [this, car, isFriend] {
    car->SetMoveToMoveEnd();
    car->controlsScript()->PlayMoveEnd();
    after(1, isFriend ? &InGameManager_Base::Invoke_SetMoving_MyCar : &InGameManager_Base::Invoke_SetMoving_OpCar);
  });
  for (const Ref<SmartSpawnScript>& spawn : SpawnManager::I()->spawners())
    if (SceneObject& place = spawn->object(); place.name.starts_with(isFriend ? "My" : "Op"))
      place.setPosition(place.position() + Vec3(by, 0, 0));
}

static void standStill(const Ref<SiegeCar>& car) {
  if (car) car->controlsScript()->isMoving = false;
}
void InGameManager_Base::Invoke_SetMoving_MyCar() { standStill(currentMySiegeCar()); }
void InGameManager_Base::Invoke_SetMoving_OpCar() { standStill(currentOpSiegeCar()); }

// --- the player's settings

void InGameManager_Base::ReactiveDatas() {
  reactiveDisposable.add(GameSetting::AutoAiModeReactive(), {this, [this](int mode) { ReactiveAutoAiMode(mode); }});
  reactiveDisposable.add(GameSetting::GameSpeedReactive(), {this, [this](float speed) { ReactiveGameSpeed(speed); }});
}

void InGameManager_Base::ReactiveAutoAiMode(int) {
  for (const Ref<Character>& unit : Characters(myCharacterList)) {
    if (!unit) continue;
    unit->currentAiName = GameSetting::AutoAiModeName();
    unit->OpenAutoAI(true);
    unit->ResetAI();
  }
}

void InGameManager_Base::ReactiveGameSpeed(float speed) { TimeManager::GameSpeed(speed); }

void InGameManager_Base::ResetAllAI() {
  ResetAI(myCharacterList);
  ResetAI(opCharacterList);
}

void InGameManager_Base::ResetAI(Characters characters) {
  for (const Ref<Character>& unit : characters) {
    if (!unit || !unit->isStopAi()) continue;
    if (unit->object().tag == "Friend" && unit->IsTag(StageObjectTag::PlayerController))
      unit->currentAiName = GameSetting::AutoAiModeName();
    if (unit->manualOpenAI) unit->ResetAI();
  }
}

// --- records

void InGameManager_Base::AddCountBattleGameInfo() {
  for (const Characters& units : {myCharacterList, myTowers})
    for (const Ref<Character>& unit : units) BattleUtility::AddGameDataStatistics(unit);
}

void InGameManager_Base::CheckGameRunBaseInfo() {
  if (const Ref<GameBattleInfo> record = InGameDataStatsManager::runRecord())
    for (const Characters& units : {myCharacterList, myTowers}) record->AddRoleBaseInfo(GameRunTime, units);
}

void InGameManager_Base::CheckGameRunInfo(bool atEnd) {
  const auto when = atEnd ? GameBattleInfo::DataType::End : GameBattleInfo::DataType::Start;
  if (const Ref<GameBattleInfo> record = InGameDataStatsManager::runRecord())
    for (const Characters& units : {myCharacterList, myTowers}) record->AddRoleInfo(when, GameRunTime, units);
}

Ref<CharacterBattleData> InGameManager_Base::GetBattleData(int id) const {
  const auto found = std::ranges::find_if(AllBattleData, [&](const auto& data) { return data->Id == id; });
  return found == AllBattleData.end() ? nullptr : *found;
}

int InGameManager_Base::GetBattleDataSameIdAmount(int id) const {
  return int(std::ranges::count_if(AllBattleData, [&](const auto& data) { return data->Id == id; }));
}

int InGameManager_Base::GetBattleDataSameIdDiedAmount(int id) const {
  return int(std::ranges::count_if(AllBattleData, [&](const auto& data) { return data->Id == id && data->isDied; }));
}

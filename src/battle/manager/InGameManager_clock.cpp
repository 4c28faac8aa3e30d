// The clock and overtime, the player's speed and auto settings, and the statistics.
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
#include "battle/units/aids.h"
#include "battle/units/kinds.h"
#include "engine/motion/tween.h"
#include "framework/GameSetting.h"
#include "framework/TimeManager.h"

// Runs the fight's clock and what hangs on it. GameTimeProcess moves the clock on by one fixed
// step; when time is up it asks for the end check, and late in a fight with an enemy user's tower
// building it starts overtime once. Auto mode and game speed are followed through subscriptions,
// so a change takes effect during the battle. The run record gets the player's fighters and towers
// with the current run time, and is left alone if there is none.
void InGameManager_Base::GameTimeProcess() {
  if (isGameEnd || clock.isTimeEnd || !FightHub::gameRunning || TimeManager::GamePause()) return;
  clock.advance(loop.fixedStep);
  // True at most once here, because the guard above returns on later calls as soon as isTimeEnd is
  // set.
  if (clock.isTimeEnd) {
    disabledButton = true;
    WaitFightEndCheck(EndCheck(player, true, true, false));
  } else if (clock.isLate() && !clock.isCrazyTime && HasOvertime()) {
    StartOvertime();
  }
}

// --- overtime

bool InGameManager_Base::HasOvertime() const { return bool(GameInfo::descriptor().enemyUserTowerBuilding); }

// Reaches the units that are in the field now. Units that spawn later get the same buffs in
// OnSpawnItem, which looks at isCrazyTime.
void InGameManager_Base::StartOvertime() {
  if (!lastKill.doEndFixedMirror) clock.MoveToCar(*this);
  hud().PlayCrazyTime(true);
  clock.isCrazyTime = true;
  for (const Characters& side : {units.mine.fighters, units.theirs.fighters})
    for (const Ref<Character>& unit : side) AddOvertimeBuffs(unit);
}

// Accepts null, since OnSpawnItem also passes spawned objects that have no Character. Cars get no
// overtime buffs.
void InGameManager_Base::AddOvertimeBuffs(const Ref<Character>& unit) {
  if (!unit || cast<SiegeCar>(unit)) return;
  for (const int id : {90001, 90002}) AddSceneBuff(unit, id);
}

// --- the player's settings

void InGameManager_Base::ReactiveDatas() {
  reactiveDisposable.add(GameSetting::AutoAiModeReactive(), {this, [this] { units.ReactiveAutoAiMode(); }});
  reactiveDisposable.add(GameSetting::GameSpeedReactive(), {this, [](float speed) { TimeManager::GameSpeed(speed); }});
}

// --- records

// Starts the statistics of the player's units: fighters, towers, the beast (`called` has no other unit yet) and, on foot, the squire. In
// fights between players, the opponent's fighters have statistics, too.
void InGameManager_Base::AddCountBattleGameInfo() {
  for (const Characters& group : {units.mine.fighters, units.towers, units.mine.called})
    for (const Ref<Character>& unit : group) BattleUtility::AddGameDataStatistics(unit);
  for (const Ref<Character>& unit : units.all)
    if (cast<AidPlayer>(unit)) BattleUtility::AddGameDataStatistics(unit);
  if (GameInfo::kind().ISPVP())
    for (const Ref<Character>& unit : units.theirs.fighters) BattleUtility::AddGameDataStatistics(unit);
}

void InGameManager_Base::CheckGameRunBaseInfo() {
  if (const Ref<GameBattleInfo> record = InGameDataStatsManager::runRecord())
    for (const Characters& group : {units.mine.fighters, units.towers}) record->AddRoleBaseInfo(clock.GameRunTime, group);
}

// The state at the end is written once: FightEndImmediate asks for it, and a record whose rolesEnd
// is already filled stays as it is.
void InGameManager_Base::CheckGameRunInfo(bool atEnd) {
  const auto when = atEnd ? GameBattleInfo::DataType::End : GameBattleInfo::DataType::Start;
  const Ref<GameBattleInfo> record = InGameDataStatsManager::runRecord();
  if (!record || (atEnd && !record->rolesEnd.empty())) return;
  for (const Characters& group : {units.mine.fighters, units.towers}) record->AddRoleInfo(when, clock.GameRunTime, group);
}

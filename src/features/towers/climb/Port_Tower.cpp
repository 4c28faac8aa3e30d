/*
 * Keeps the player's tower records, answers questions about floors and ranks from the tables, and
 * starts the battles. Server data arrives through Load, LoadTower and LoadTime. The next floor is
 * always the main record's layer plus one, and nextFight turns that floor into a battle. Both ways
 * into a battle ask the server first and build the fight from the record as it stands when the
 * reply comes.
 */
#include "features/towers/climb/Port_Tower.h"

#include <algorithm>

#include "battle/results/questions.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "features/missions/neighbours.h"
#include "framework/PortLine.h"

DESCRIBE("Port_Tower", Port_Tower, void, Load, LoadTower);
PORT(Port_Tower, {124, "user_copyActivity_tower", "Load"}, {125, "user_tower", "LoadTower"}).released();

static const Answer climbAnswers[]{
    {towerHasNextLayer, [] { return port<Port_Tower>()->HasNextLayer(); }},
    {towerNextFight, [] { port<Port_Tower>()->OnNextFight(); }},
};

void Port_Tower::Load(const Json& json) { queue.merge(json); }
void Port_Tower::LoadTower(const Json& json) { queueTower.merge(json); }

// A time that the reply lacks keeps its old value, so it stays at -1 until the server first sends
// it.
void Port_Tower::LoadTime(const Json& reply) {
  refreshTime = as<int>(reply["refreshTime"], refreshTime);
  awardTime = as<int>(reply["awardTime"], awardTime);
  dayreset = as<int>(reply["day_rest_time"], dayreset);
}

Ref<User_tower> Port_Tower::GetMainTower() const {
  for (const Ref<User_tower> record : queueTower)
    if (record->uid == loadedPlayer()->uid) return record;
  return nullptr;
}

// The first record is taken whatever its layer; a later one replaces it only with a layer above 0
// that is at least as high. Null if there are no records.
Ref<User_copyActTower> Port_Tower::getCurrLayer() const {
  Ref<User_copyActTower> highest;
  for (const Ref<User_copyActTower> record : queue)
    if (!highest || (record->layer > 0 && record->layer >= highest->layer)) highest = record;
  return highest;
}

// --- tables

Ref<Base_copyActivityTower> Port_Tower::layerRow(int layer) {
  return Base_copyActivityTower::table.first([&](const Base_copyActivityTower& row) { return row.layer == layer; });
}

// Takes the number of rows as the top floor, so floors have to be numbered from 1 without gaps.
Ref<Base_copyActivityTower> Port_Tower::BaseMaxTower() { return layerRow(int(Base_copyActivityTower::table.all().size())); }

std::vector<Ref<Base_towerRanking>> Port_Tower::ListBaseTowerRanking() {
  std::vector<Ref<Base_towerRanking>> tiers;
  for (const Ref<Base_towerRanking> tier : Base_towerRanking::table.all()) tiers.push_back(tier);
  std::ranges::sort(tiers, {}, [](const Ref<Base_towerRanking>& tier) { return tier->minRank; });
  return tiers;
}

Ref<Base_towerRanking> Port_Tower::tierOf(int rank) {
  return Base_towerRanking::table.first([&](const Base_towerRanking& tier) { return tier.minRank <= rank && rank <= tier.maxRank; });
}

// Steps down while the floor is in the same part as the next one. If floors 6 to 10 are one part
// and 7 are cleared, 8 is next, and the steps 7, 6, 5 end at 5. In the first part it goes down to
// 0. Above the top floor there is no next row, and all cleared floors count.
int Port_Tower::sweepTarget(int cleared) {
  const Ref<Base_copyActivityTower> next = layerRow(cleared + 1);
  while (next && cleared > 0 && layerRow(cleared)->part == next->part) --cleared;
  return cleared;
}

// --- battles

Ref<Base_copyActivityTower> Port_Tower::nextRow() const { return GetMainTower() ? layerRow(GetMainTower()->layer + 1) : nullptr; }

Ref<FightStartTower> Port_Tower::nextFight(const Json& reply) const {
  const Ref<Base_copyActivityTower> row = nextRow();
  if (!row) return nullptr;
  const std::string& survivors = GetMainTower()->fightpro;
  const auto fight = make<FightStartTower>();
  fight->ft = as<int>(reply["FT"]);
  fight->isBoss = row->isBoss;
  // If the record holds enemies in fightpro, the battle begins with them; otherwise with the
  // floor's full set.
  fight->LoadEnemyJsonData(survivors.empty() ? row->enemyData : survivors);
  fight->name = row->name;
  fight->conditionInfo = row->conditionInfo;
  fight->time = row->passTime;
  fight->battleLv = row->battleLv;
  fight->battleData = row->battleData;
  fight->battleDataSetting = row->battleDataSetting;
  return fight;
}

void Port_Tower::OnFight() {
  api(this, "Tower.StartFight", Json::members({}), [this](const Json& reply) {
    const Ref<FightStartTower> fight = nextFight(reply);
    if (!fight) return;
    fight->battleLv = 0;  // each enemy has its own level
    missions::saveTownPlace();
    GameInfo::LoadBattleScene(fight);
  });
}

void Port_Tower::OnNextFight() {
  // Tested before the request, so that no fight is started on the server when there is no floor
  // left to climb.
  if (!HasNextLayer()) return;
  api(this, "Tower.StartFight", Json::members({}), [this](const Json& reply) {
    const Ref<FightStartTower> fight = nextFight(reply);
    if (!fight) return;
    fight->followsLast = true;
    BattleLaunch::NextTower(fight);
  });
}

/*
 * Keeps the totals of a fight by remembering the hash codes of counted enemies. addEnemy registers
 * an enemy, noteDeath adds the life it lost, and noteGone strikes it off and counts the kill.
 * noteDeath must come before noteGone, or the lost life isn't added.
 */
#include "battle/manager/BattleTally.h"

#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"

// Call it once for each enemy: the totals grow with every call, while the set holds a hash code
// once.
void BattleTally::addEnemy(const Character& enemy) {
  countedEnemies.insert(enemy.hashCode());
  ++totalEnemyCount;
  totalEnemyHp += enemy.LifePoints();
}

void BattleTally::noteDeath(const BattleStageObject& died) {
  if (countedEnemies.contains(died.hashCode())) killEmenyHp += died.LifePoints() - died.currentLifePoints();
  if (died.characterInfo && died.characterInfo->characterBattleData) died.characterInfo->characterBattleData->SetDied();
}

// erase returns 1 or 0, so a second call, or a unit that was never counted, changes nothing.
void BattleTally::noteGone(const Character& unit) { killEnemyCount += int(countedEnemies.erase(unit.hashCode())); }
int BattleTally::countKill(const BattleStageObject& killer) { return ++killerDict[killer.hashCode()]; }

void BattleTally::clear() {
  AllBattleData.clear();
  countedEnemies.clear();
  totalEnemyCount = killEnemyCount = heroesFallen = 0;
  killEmenyHp = 0;
}

// Enemies can share an id; the first match is returned, or null.
Ref<CharacterBattleData> BattleTally::GetBattleData(int id) const {
  const auto found = std::ranges::find_if(AllBattleData, [&](const auto& data) { return data->Id == id; });
  return found == AllBattleData.end() ? nullptr : *found;
}

int BattleTally::GetBattleDataSameIdAmount(int id) const {
  return int(std::ranges::count_if(AllBattleData, [&](const auto& data) { return data->Id == id; }));
}

int BattleTally::GetBattleDataSameIdDiedAmount(int id) const {
  return int(std::ranges::count_if(AllBattleData, [&](const auto& data) { return data->Id == id && data->isDied; }));
}

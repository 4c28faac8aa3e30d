// Counts damage, enemies and kills in a fight.
#pragma once
#include <map>
#include <set>
#include <vector>

#include "engine/core/ref.h"

class BattleStageObject;
class Character;
class CharacterBattleData;

struct KillBarkSetting {
  int killNumber = 0;  // MESSAGEGAMEUIBARK is sent after every so many kills of a unit. Nothing answers it yet
};

class BattleTally {
 public:
  int totalDamage = 0;   // dealt by the player's side
  int heroesFallen = 0;  // heroes on foot who have died
  int totalEnemyCount = 0, killEnemyCount = 0;
  float totalEnemyHp = 0, killEmenyHp = 0;
  void addEnemy(const Character& enemy);
  void noteDeath(const BattleStageObject& died);
  void noteGone(const Character& unit);
  int countKill(const BattleStageObject& killer);  // returns the killer's kills so far
  void clear();                                    // keeps totalDamage, totalEnemyHp and killerDict

  std::vector<Ref<CharacterBattleData>> AllBattleData;  // one for each enemy
  Ref<CharacterBattleData> GetBattleData(int id) const;
  int GetBattleDataSameIdAmount(int id) const;
  int GetBattleDataSameIdDiedAmount(int id) const;

 private:
  std::map<int, int> killerDict;  // kills by the killer's hashCode()
  std::set<int> countedEnemies;   // hashCode() of each counted enemy that is still there
};

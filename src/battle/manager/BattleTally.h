// What is counted in a fight: damage, enemies, and who has killed how many.
#pragma once
#include <map>
#include <set>
#include <vector>

#include "engine/core/ref.h"

class BattleStageObject;
class Character;
class CharacterBattleData;

struct KillBarkSetting {
  int killNumber = 0;  // a bark at each so many
};

class BattleTally {
 public:
  int totalDamage = 0;   // dealt by the player's side
  int heroesFallen = 0;  // who walked beside the player's hero
  int totalEnemyCount = 0, killEnemyCount = 0;
  float totalEnemyHp = 0, killEmenyHp = 0;
  void addEnemy(const Character& enemy);
  void noteDeath(const BattleStageObject& died);
  void noteGone(const Character& unit);
  int countKill(const BattleStageObject& killer);  // his kills so far
  void clear();                                    // but for the damage, and the life that has come

  std::vector<Ref<CharacterBattleData>> AllBattleData;  // of the enemies
  Ref<CharacterBattleData> GetBattleData(int id) const;
  int GetBattleDataSameIdAmount(int id) const;
  int GetBattleDataSameIdDiedAmount(int id) const;

 private:
  std::map<int, int> killerDict;  // by the killer's object
  std::set<int> countedEnemies;   // the objects behind totalEnemyCount
};

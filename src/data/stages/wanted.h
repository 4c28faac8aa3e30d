// Wanted orders: the board of enemies to choose from, and the battle against the chosen ones.
#pragma once
#include "data/table.h"

// The fields whose names end with Data list the whole board: three rows separated by "|", with five orders each, separated by commas.
struct User_rewardorder : Object {
  int id = 0, uid = 0, resetNum = 0, buy_num = 0;
  std::string formation, awardData, statusData;
  std::string fightData;   // ids of Base_rewardorder_enemy
  std::string comdatData;  // recommended power
};

struct Base_rewardorder : Object {
  static inline const Table<Base_rewardorder> table{"base_rewardorder"};
  std::string type, val, info;
};

struct Base_rewardorder_enemy : Object {
  static inline const Table<Base_rewardorder_enemy> table{"base_rewardorder_enemy"};
  int id = 0, type = 0, quality = 0, num = 0, rate = 0;
  std::string eid, award, awardRange, award2, enemyData;
  Json enemyDataJson() const;  // its only wave: a list with one kind of enemy; null: no enemies
  std::string enemyDataJsonStr() const { return enemyData.empty() ? "" : enemyDataJson().dump(); }
};

struct Base_rewardorder_enemy_quality : Object {
  static inline const Table<Base_rewardorder_enemy_quality> table{"base_rewardorder_enemy_quality"};
  int quality = 0;
  std::string name, code_color;
  std::string GetNameWithColor() const { return format("<color={0}>{1}</color>", replaced(code_color, "0x", "#"), name); }
};

struct Base_rewardorder_fight : Object {
  static inline const Table<Base_rewardorder_fight> table{"base_rewardorder_fight"};
  int id = 0, lv = 0, quality = 0, fight = 0, fightFloat = 0, battleLv = 0, passTime = 0;
  std::string name, conditionInfo, battleDataSetting, battleData;
  std::string RandomBattleData() const;
};

// The orders that the player takes into one battle.
struct User_copyactivity_reward : Object {
  int id = 0, uid = 0;
  int enemyFight = 0;          // recommended power
  std::vector<int> indexList;  // their places on the board
  List<Base_rewardorder_fight> baseFightList;
  List<Base_rewardorder_enemy> baseEnemyList;
  Ref<Base_rewardorder_fight> battlefight() const { return baseFightList.empty() ? nullptr : baseFightList[0]; }
  std::string battleDataSetting() const;  // "A|1,B|2"
  std::string indexStr() const;
  Json enemyDataJson() const;  // waves by number, from "1"
  std::string enemyDataJsonStr() const { return enemyDataJson().dump(); }
};

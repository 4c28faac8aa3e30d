// The climbing tower: layer after layer, with wounds that don't heal by themselves.
#pragma once
#include "data/table.h"

struct Base_copyActivityTower : Object {
  static inline const Table<Base_copyActivityTower> table{"base_copyactivity_tower"};
  int id = 0, layer = 0, fightAdvice = 0, box = 0, passTime = 0, battleLv = 0, fightID = 0, openLv = 0;
  int part = 0;  // its chapter
  bool isBoss = false;
  std::string name, conditionInfo, bossName, first_award, awardShow, award, battleData, enemyData, battleDataSetting, openRide, sweep,
      halfway, settlement, scene;
  std::string intervalAward;  // award of a milestone
};

// Prices of healing a hero, reviving a hero, and using the mount again.
struct Base_tower : Object {
  static inline const Table<Base_tower> table{"base_tower"};
  int id = 0, name = 0, price = 0, pro = 0;
  static constexpr int ID_SPAR = 1, ID_REVIVE = 2, ID_RIDE = 3;
};

struct Base_towerRanking : Object {
  static inline const Table<Base_towerRanking> table{"base_tower_ranking"};
  int id = 0, minRank = 0, maxRank = 0, box = 0;
  std::string award, show, boxPic;
};

struct User_tower : Object {
  int id = 0, uid = 0, lv = 0, fight = 0, rank = 0, part = 0, layer = 0, max_layer = 0, num = 0, box = 0, oldpart = 0, passtime = 0,
      stay_part = 0, stay_layer = 0, stay_pass = 0;
  int isget = 0;      // 1: the ranking's box is collected
  int passlayer = 0;  // the highest layer passed
  bool ispass = false;
  std::string name;
  std::string fightpro;  // the enemies left from the last fight; empty: all enemies of the layer
};

struct User_copyActTower : Object {
  int id = 0, uid = 0, towerid = 0, layer = 0;
  bool isPass = false;
  std::string fightPro;
  Ref<Base_copyActivityTower> baseData() const { return Base_copyActivityTower::table.find(towerid); }
};

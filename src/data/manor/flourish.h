// The manor's trial, in which heroes fight with bought masks.
#pragma once
#include "data/columns.h"
#include "data/fights/Base_enemy.h"

// Holds the rows of the trial, with a few accessors that turn column text into usable values. A
// stage leads to its enemy through eid, and a mask gives its price and its bonus. The accessors
// work from the text at each call and keep nothing, so a changed column takes effect at once.
struct Base_flourish : Object {
  static inline const Table<Base_flourish> table{"base_flourish"};
  int id = 0, passTime = 0, needAction = 0, groups = 0;
  std::string name, conditionInfo, battleData, showPlot, enemyData, awards, settlement, eid;
  Ref<Base_enemy> enemy() const { return getEnemyBuyID(as<int>(eid)); }
  // Static, so that a caller with just an enemy's id needs no stage row.
  static Ref<Base_enemy> getEnemyBuyID(int id) { return Base_enemy::table.find(id); }
};

struct Base_flourish_fight : Object {
  static inline const Table<Base_flourish_fight> table{"base_flourish_fight"};
  int id = 0, fight = 0, battleLv = 0, up = 0;
  std::string battleDataSetting, battleDataSetting2;
};

struct Base_flourish_mask : Object {
  static inline const Table<Base_flourish_mask> table{"base_flourish_mask"};
  int id = 0, type = 0, weight = 0;
  std::string name, property, cost, groups;
  // Gives just the count in the cost entry; what is paid with has to be read from cost itself.
  int money() const { return countOfEntry(cost); }
  Property GetProp() const { return Property(property); }
};

struct Base_flourish_shop : Object {
  static inline const Table<Base_flourish_shop> table{"base_flourish_shop"};
  int id = 0, type = 0, min = 0, max = 0, price = 0, hot = 0, lv = 0, isShow = 0;
  std::string award, payType;
};

struct User_flourish : Object {
  int id = 0, uid = 0, reset = 0, buy_num = 0;
  std::string fight, recommend, mask, cost, status, pos, poindex;
};

// The bonus of all the player's masks.
struct User_flourish_mask : Object {
  int id = 0, uid = 0, hp = 0, pAtk = 0, pDef = 0, mAtk = 0, mDef = 0, crit = 0, tenacity = 0;
};

struct User_flourish_shop : Object {
  int id = 0, uid = 0;
  std::string goods, cost, status;
};

// The three towers that are climbed for equipment, and the shop that opens on the way.
#pragma once
#include "data/columns.h"
#include "data/heroes/FormationType.h"
#include "data/table.h"

FormationType equipTowerLineup(int type);

struct Base_equip_tower : Object {
  static inline const Table<Base_equip_tower> table{"base_equip_tower"};
  int id = 0, layers = 0, open_lv = 0, battleLv = 0, passTime = 0, fight_advice = 0, istop = 0;
  int type = 0;         // the tower, 1 to 3
  int large_layer = 0;  // its area
  int passIndex = 0;    // position in its area, from 1
  std::string name, conditionInfo, formationpos, eid, cost, award, extra_award, awards_show, battleData, enemyData, battleDataSetting,
      buffs_self, buffs_enemy, buffs_boss;
  FormationType GetFormationType() const { return equipTowerLineup(type); }
};

struct Base_equiptower_area : Object {
  static inline const Table<Base_equiptower_area> table{"base_equiptower_area"};
  int area = 0;
  std::string name;
};

struct Base_equipTower_Shop_Data : Object {
  int ind = 0;
  std::string item, cost;
  std::string discount;  // factor of the price; empty: none
};

// An offer of the shop, as the server sends it.
struct Base_equip_tower_shop : Object {
  int id = 0, type = 0, large_layer = 0, time = 0, pass_layer = 0, lost_num = 0;
  std::string info, items;
  List<Base_equipTower_Shop_Data> ListBaseEquipShopData() const;
};

struct User_equip_tower : Object {
  int id = 0, uid = 0, type = 0, layers = 0, dare_num = 0, ispass = 0;
  int challenge = 0;  // 1: the player is climbing this tower
  FormationType GetFormationType() const { return equipTowerLineup(type); }
};

struct User_equip_tower_num : Object {
  int id = 0, uid = 0, dare_num = 0, buy_num = 0;
  int num = 0;  // challenges left today
};

struct User_equip_tower_shop : Object {
  int id = 0, uid = 0, tsid = 0, end_time = 0, isopen = 0;
  std::string isbuy;
  std::vector<std::string> IsBuy() const { return split(isbuy); }
  bool IsBuyByIndex(int index) const { return pieceOf(isbuy, index) == "1"; }
};

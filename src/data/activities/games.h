// The small games among the plans: eggs, wheels, discs and puzzles.
#pragma once
#include <map>

#include "data/table.h"

struct Base_plan_egg : Object {
  int id = 0, days = 0, quality = 0, type = 0, pid = 0;
  std::string award1, award2, cost1, cost2;
};

struct Base_plan_egg_item : Object {
  static inline const Table<Base_plan_egg_item> table{"base_plan_egg_item"};
  int id = 0, type = 0, quality = 0;
  std::string name, info, price, source, urlPic;
};

struct User_plan_egg : Object {
  int id = 0, zoneid = 0, pid = 0, days = 0, uid = 0, ET = 0, num = 0;
};

struct User_plan_egg_item : Object {
  int id = 0, zoneid = 0, pid = 0, uid = 0, eid = 0, num = 0;
  Ref<Base_plan_egg_item> BaseData() const { return Base_plan_egg_item::table.find(eid); }
};

struct EggGameData : Object {
  int pid = 0;
  Ref<User_plan_egg> userData;
  List<Base_plan_egg> ListBaseData;
  std::map<int, int> costDic;  // by item id: how many of the item an egg of type 2 or 3 costs
  Records<User_plan_egg_item, &User_plan_egg_item::eid> listUserItem;

  void SetBaseData(const Json& eggs);  // eggs: the eggs of all plans. Keeps only this plan's eggs
  void SetUserData(const Json& data);
  void SetUserEggItem(const Json& item) { listUserItem.merge(item); }
  void ClearBaseData() { ListBaseData.clear(); }
  void Destroy();
};

struct UserEyeGameListData : Object {
  int id = 0, color = 0;
  bool isget = false;
  std::string award, icon_effect;
};

struct UserEyeGameData : Object {
  int refresh_total_num = 0, refresh_num = 0, st = 0, refresh_num_max = 0, et = 0, refresh_total_num_max = 0, pid = 0;
  int num = 0;  // draws left
  std::string name, refresh_award, refresh_total_award, info;
  std::vector<Ref<UserEyeGameListData>> listAwards;
};

struct User_TurntableAward : Object {
  int id = 0;
  std::string aw;
};

struct User_turntable : Object {
  int uid = 0, num = 0, type = 0, tr = 0;
  int64_t id = 0;
  std::string cost;  // price of a spin; empty or "ad": an advertisement
  std::vector<Ref<User_TurntableAward>> awards;
};

struct User_wheel_log : Object {
  int id = 0, pid = 0, uid = 0, type = 0, time = 0;
  std::string name, content;
};

struct Base_plan_betting : Object {
  int num = 0, cost = 0;
};

struct User_planBetting : Object {
  int id = 0, uid = 0, pid = 0, rounds = 0, free = 0;
  int num = 0;                     // new discs bought today
  std::vector<std::string> award;  // one for each cell, "gold:500|0|3": the award first, its quality last
  std::vector<std::string> area;   // the cells that the player has bet on
  int areaOld() const { return int(area.size()); }
};

// A piece of the puzzle.
struct Base_puzzle : Object {
  static inline const Table<Base_puzzle> table{"base_puzzle"};
  int id = 0, type = 0, allnum = 0;
  int sort = 0;  // its position, from 1
  std::string open, param, award;
  const std::string& info() const { return open; }
};

struct User_puzzle : Object {
  int id = 0, uid = 0, isGet = 0;
  std::vector<std::string> cur;
  std::vector<std::string> status;  // one for each piece; "1": its award can be collected
};

// The stages that open on certain days of the week, each in layers of difficulty.
#pragma once
#include "data/table.h"

struct Base_Copy_Daily : Object {
  static inline const Table<Base_Copy_Daily> table{"base_copy_daily"};
  int id = 0, sort = 0, show = 0, openfunKey = 0, cgid = 0;
  std::string name, weekInfo, code_mark, backgroundPic, eid, fightInfo;
  std::string week;  // "1,7": Monday and Sunday
};

struct Base_Copy_Daily_Fight : Object {
  static inline const Table<Base_Copy_Daily_Fight> table{"base_copy_daily_fight"};
  int id = 0, layer = 0, fightMode = 0, open_lv = 0, fight = 0, battleLv = 0, passTime = 0;
  int dcid = 0;  // id of its Base_Copy_Daily
  std::string layer_info, conditionInfo, awards, battleData, enemyData, battleDataSetting;
};

// A map that the player digs up cell by cell.
#pragma once
#include "data/table.h"

struct Base_dig_init : Object {
  static inline const Table<Base_dig_init> table{"base_dig_init"};
  int id = 0, mapMax = 0, digMaxNum = 0, passTime = 0;
  int idStart = 0;   // the cell at the mine's entrance, where the player begins
  int proUpMax = 0;  // most morale boosts against one guard
  float proUp = 0;
  std::string proUpCost, shovelAw, shovelCost, backgroundPic;
};

struct Base_dig_type : Object {
  static inline const Table<Base_dig_type> table{"base_dig_type"};
  int id = 0;
  std::string icon;
};

struct Base_dig_award_num : Object {
  static inline const Table<Base_dig_award_num> table{"base_dig_award_num"};
  int num = 0;
  std::string award;
};

struct User_dig : Object {
  int uid = 0, num = 0, map = 0;
  int idCur = 0;                   // the player's cell
  int free = 0;                    // free digs left
  int keyMap = 0;                  // 1: the map's key is found
  int enter4week = 0;              // 0: not visited this week
  std::vector<std::string> numAw;  // one for each box; "1": can be collected, "2": collected
  std::string KeyToString() const { return format("{0}_{1}_{2}_{3}_{4}", idCur, enter4week, num, map, uid); }
};

struct User_dig_map : Object {
  int uid = 0, sortId = 0;
  int state = 0;     // 0: covered, 1: dug, 2: emptied
  int type = 0;      // 1: rock, 2 to 4: guards, 5: the hatch to the next layer, 6 to 8: awards, 9: the way back to the first layer
  int content2 = 0;  // morale boosts bought
  std::string content;
  Json ContentJsonData;  // "aw": an award, "fd": a guard's line-up
  std::string bossName() const;
  void afterRead(const Json& from);
};

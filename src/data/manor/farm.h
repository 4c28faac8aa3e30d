// The farm, the friends who visit it, and its wishing well.
#pragma once
#include "data/table.h"

// Plain rows whose numbers start at 0 and texts empty. Base_farm and Base_wish are looked up
// through static tables of their own, while the other rows just hold the values of one player or
// friend.
struct Base_farm : Object {
  static inline const Table<Base_farm> table{"base_farm"};
  int id = 0, openLv = 0;
  std::string money;
};

struct User_farm : Object {
  int id = 0, uid = 0, farmid = 0;
  int seedid = 0;    // 0: the plot is empty
  int matureET = 0;  // when the crop is ripe
  std::string waterids;
};

struct Friend : Object {
  int uid = 0, lv = 0, vip = 0, roleId = 0;
  bool isWater = false, isFirstVisit = false;
  std::string name;
};

struct User_social_visit : Object {
  int id = 0, uid = 0, fid = 0, visitime = 0, type = 0;
  std::string name;
};

// The ranges are numbers, but need, award, ratio and speedup stay as column text that the reader
// has to parse.
struct Base_wish : Object {
  static inline const Table<Base_wish> table{"base_wish"};
  int id = 0, time = 0, goldmin = 0, goldmax = 0, sparmin = 0, sparmax = 0;
  std::string name, need, award, ratio, speedup;
};

struct User_wish : Object {
  int id = 0, uid = 0, wid = 0, wishET = 0;
};

// uid is text here, unlike in the other rows of the farm, so convert it before comparing it with
// theirs.
struct User_trade : Object {
  int cd = 0, time = 0, num = 0;
  std::string uid, players;
};

struct User_train : Object {
  int id = 0, pid = 0, intimacyLv = 0, isTraining = 0, startTime = 0, trainET = 0;
};

// The trials of famous heroes, one a day.
#pragma once
#include "data/table.h"

struct Base_copyactivity_famous : Object {
  static inline const Table<Base_copyactivity_famous> table{"base_copyactivity_famous"};
  int id = 0, pid = 0, num = 0;
  bool isshow = false;
  std::string type, cost, awardshow, settlement, battleData;
  float attack = 1;  // factor for the hero's attack
};

struct User_copyactivity_famous : Object {
  int id = 0, uid = 0, cid = 0;
  int num = 0;  // fights made
};

// A day of the schedule. It is today's if `days` is `nowday`.
struct User_copyactivity_famous_show : Object {
  int id = 0, zoneid = 0, days = 0, nowday = 0, cid = 0, st = 0, et = 0;
};

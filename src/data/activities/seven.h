// The carnival of seven days, with its tasks and offers.
#pragma once
#include "engine/core/describe.h"

// A tab of one day, with tasks or offers.
struct Base_seven : Object {
  int id = 0, days = 0, type = 0, pid = 0;
  int paging = 0;        // its place among the day's tabs
  bool istoday = false;  // its offers are sold only on this day
  std::string name, info;
  std::string property;  // one task or offer a line. An offer is price#old price#award#title#stock#limit
};

struct Base_seven_type : Object {
  int id = 0;
  std::string name, example;
};

struct User_seven : Object {
  int id = 0, uid = 0, type = 0, status = 0;
  int sid = 0;                    // id of its Base_seven
  std::vector<std::string> gets;  // the state of each award
  std::vector<std::string> sum;   // progress or, for offers, purchases
};

// Purchases of an offer by the whole realm.
struct User_sevenGamesShop : Object {
  int id = 0, days = 0, sid = 0, cur = 0;
};

struct User_plan_seven_box : Object {
  int id = 0, uid = 0, pid = 0, num = 0;
  std::string gets;
};

struct User_sevenDay : Object {
  int numLogin = 0, day = 0, seventimeLogin = 0;
  std::string uid;
  std::vector<std::string> state;
};

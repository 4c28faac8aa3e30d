// The carnival of seven days, with its tasks and offers.
#pragma once
#include "engine/core/describe.h"

struct Base_seven : Object {
  int id = 0, days = 0, type = 0, pid = 0;
  int paging = 0;        // the tab that lists it
  bool istoday = false;  // sold only on its own day
  std::string name, info;
  std::string property;  // the offers, one a line: price#old price#award#title#stock#limit#picture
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

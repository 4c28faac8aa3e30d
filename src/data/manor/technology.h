// The research of the manor's library.
#pragma once
#include "data/table.h"

struct Base_homeland_technology : Object {
  static inline const Table<Base_homeland_technology> table{"base_homeland_technology"};
  int id = 0, propertyType = 0;
  int open_star = 0;  // its tier
  int open_cid = 0;   // the stage that opens it
  int buffId = 0;     // the buff that it gives in battles
  std::string info, property, property_growth, picUrl, name;
};

struct Base_homeland_technology_lv : Object {
  static inline const Table<Base_homeland_technology_lv> table{"base_homeland_technology_lv"};
  int id = 0, tid = 0, lv = 0, star = 0;
  std::string cost;  // price of the next level
};

struct Base_homeland_technology_star : Object {
  static inline const Table<Base_homeland_technology_star> table{"base_homeland_technology_star"};
  int id = 0, star = 0, open_lv = 0;
};

struct User_homeland_technology : Object {
  int id = 0, uid = 0, tid = 0, lv = 0;
};

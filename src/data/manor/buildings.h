// The manor's buildings and their production.
#pragma once
#include "data/memo.h"
#include "data/table.h"

struct Base_homeland : Object {
  static inline const Table<Base_homeland> table{"base_homeland"};
  int id = 0, type = 0, max_lv = 0, open_userlv = 0, ishow = 0;
  std::string name, info;
  std::string open_lv;  // "3|5": building 3 must have level 5; "0": always open
};

struct Base_homeland_lv : Object {
  static inline const Table<Base_homeland_lv> table{"base_homeland_lv"};
  int id = 0, hid = 0, lv = 0;
  std::string property, urlPic, urlSwf, onhook_award;
  std::string upgrade;  // levels of other buildings that the next level needs: "3|5,4|2"
  std::string cost;     // price of the next level, in gold and materials. The statue hall's rows have their own level's price
  std::string cost2;    // the other price for the same level, in rubies; "ad": by watching an advertisement
  static Ref<Base_homeland_lv> of(int hid, int lv);
  const Json& propertyData() const {  // "goldMax", "goldRate", "timeOut", ...
    return values([&] { return columnDocument(property); });
  }

 private:
  Memo<Json> values;
};

struct Base_homeland_init : Object {
  static inline const Table<Base_homeland_init> table{"base_homeland_init"};
  int id = 0;
  std::string technology_reset_cost;
};

struct Base_homeland_explore : Object {
  static inline const Table<Base_homeland_explore> table{"base_homeland_explore"};
  int id = 0, num = 0;
  std::string cost;
};

struct Base_homeland_onhook_award : Object {
  static inline const Table<Base_homeland_onhook_award> table{"base_homeland_onhook_award"};
  int id = 0, lv = 0, time = 0;
  std::string award;
};

struct User_homeland : Object {
  int id = 0, uid = 0, lv = 0;
  int hid = 0;               // the building
  int64_t upgrade_time = 0;  // when the upgrade ends
};

struct User_homeland_hall : Object {
  int id = 0, uid = 0, hid = 0, rate = 0, harvest_time = 0, total_food = 0, total_factor = 0, quick_reward = 0;
  int total = 0;    // gold to add to what the hall has earned since harvest_time
  int be_lock = 0;  // the player who holds the manor; 0: nobody
  std::string onhook_award;
};

// The server can send the next two records inside a list.
struct User_homeland_goldore : Object {
  int id = 0, uid = 0, hid = 0, harvest_time = 0, change_time = 0, total = 0;
  void afterRead(const Json& from) {
    if (from.isArray()) fill(*this, from[0]);
  }
};

struct User_homeland_warehouse : Object {
  int id = 0, uid = 0, total_gold = 0;
  void afterRead(const Json& from) {
    if (from.isArray()) fill(*this, from[0]);
  }
};

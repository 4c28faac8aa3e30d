/*
 * Lists the fields of the manor's table rows and player records by name, and finds the row for one
 * level of a building.
 */
#include "data/manor/buildings.h"

DESCRIBE("base_homeland", Base_homeland, void, id, name, type, max_lv, open_lv, open_userlv, info, ishow);
DESCRIBE("base_homeland_lv", Base_homeland_lv, void, id, hid, lv, upgrade, cost, cost2, property, urlPic, urlSwf, onhook_award);
DESCRIBE("base_homeland_init", Base_homeland_init, void, id, technology_reset_cost);
DESCRIBE("base_homeland_explore", Base_homeland_explore, void, id, num, cost);
DESCRIBE("base_homeland_onhook_award", Base_homeland_onhook_award, void, id, lv, time, award);
DESCRIBE("User_homeland", User_homeland, void, id, uid, hid, lv, upgrade_time);
DESCRIBE("User_homeland_hall", User_homeland_hall, void, id, uid, hid, rate, harvest_time, total, be_lock, total_food, total_factor,
         quick_reward, onhook_award);
DESCRIBE("User_homeland_goldore", User_homeland_goldore, void, id, uid, hid, harvest_time, change_time, total);
DESCRIBE("User_homeland_warehouse", User_homeland_warehouse, void, id, uid, total_gold);

// Both numbers must match exactly. The result is null if the table has no such level, for example
// when asking for the one after the highest.
Ref<Base_homeland_lv> Base_homeland_lv::of(int hid, int lv) {
  return table.first([&](const Base_homeland_lv& row) { return row.hid == hid && row.lv == lv; });
}

/*
 * Lists the columns of the small games' records and gathers the state of the egg game. SetBaseData
 * picks one plan's eggs out of all and derives the item prices from them, while SetUserData keeps
 * the player's record beside them. The choice goes by pid, so pid has to be set before
 * SetBaseData.
 */
#include "data/activities/games.h"

#include "data/columns.h"

// The second part wins if there is one: "2:150" gives 150, as does a plain 150.
static bool asPrice(int& field, const Json& from) {  // "2:150" or 150
  const std::vector<std::string> parts = split(as<std::string>(from), ':');
  return !parts.empty() && read(parts[parts.size() > 1 ? 1 : 0], field);
}

DESCRIBE("Base_plan_egg", Base_plan_egg, void, id, days, quality, type, award1, award2, cost1, cost2, pid);
DESCRIBE("base_plan_egg_item", Base_plan_egg_item, void, id, name, type, quality, info, price, source, urlPic);
DESCRIBE("User_plan_egg", User_plan_egg, void, id, zoneid, pid, days, uid, ET, num);
DESCRIBE("User_plan_egg_item", User_plan_egg_item, void, id, zoneid, pid, uid, eid, num);
DESCRIBE("EggGameData", EggGameData, void, pid);
DESCRIBE("UserEyeGameListData", UserEyeGameListData, void, id, color, award, icon_effect, isget);
DESCRIBE("UserEyeGameData", UserEyeGameData, void, refresh_total_num, name, refresh_award, refresh_num, st, refresh_total_award,
         refresh_num_max, et, refresh_total_num_max, info, pid, num, (listAwards, "list"));
DESCRIBE("User_TurntableAward", User_TurntableAward, void, id, aw);
DESCRIBE("User_turntable", User_turntable, void, id, uid, num, type, tr, cost, awards);
DESCRIBE("User_wheel_log", User_wheel_log, void, id, pid, uid, name, type, time, content);
DESCRIBE("Base_plan_betting", Base_plan_betting, void, num, (cost, asPrice));
DESCRIBE("User_planBetting", User_planBetting, void, id, uid, pid, award, area, rounds, free, num);
DESCRIBE("base_puzzle", Base_puzzle, void, id, type, open, param, allnum, award, sort);
DESCRIBE("User_puzzle", User_puzzle, void, id, uid, status, isGet, cur);

void EggGameData::SetBaseData(const Json& eggs) {
  ClearBaseData();
  // ClearBaseData empties only the list of eggs, so the prices derived from the previous list are
  // dropped here.
  costDic.clear();
  for (const Json& each : eggs.items()) {
    if (each["pid"] != pid) continue;
    const Ref<Base_plan_egg> egg = makeFrom<Base_plan_egg>(each);
    ListBaseData.add(egg);
    if (egg->type != 2 && egg->type != 3) continue;
    // emplace keeps the first count for an item: if one egg costs 1 of item 7 and a later egg 10,
    // the price stays 1.
    for (const std::string& entry : split(egg->cost1))
      if (const int item = numberOf(kindOfEntry(entry), 1, '_')) costDic.emplace(item, countOfEntry(entry));
  }
}

void EggGameData::SetUserData(const Json& data) {
  // The record is created once and then refilled in place, so holders of the Ref see the new
  // values.
  if (!userData) userData = make<User_plan_egg>();
  fill(*userData, data);
}

void EggGameData::Destroy() {
  userData = nullptr;
  ClearBaseData();
}

/*
 * Finds rows of the VIP tables and reads a privilege by the name of its column. A purchase type
 * goes to `columnOfCost`, whose result can be given to `privilege` on the row from `ofLevel` or
 * `ofPlayer`. The names in the descriptions are therefore also lookup keys, and the strings in
 * `columnOfCost` must match them exactly.
 */
#include "data/player/vip.h"

#include "data/player/UserPort.h"
#include "engine/core/log.h"

// `privilege` sees just the fields listed here, so a new column needs both its field in the struct
// and its name in this list.
DESCRIBE("base_vip", Base_vip, void, id, lv, needspar, goldenTotal, buyPhyT, addRingT, resetEliteT, generalstore_times, shopTimes,
         guildTimes, huntTimes, teamTimes, equipTimes, fsTimes, raidsMaxNum, friendLimit, signNum, flowerNum, flowerNum9, skillTimes,
         wh_restTimes, tower_hpnum, tower_revivalnum, melting_num, ladder_num, team_num, wanted_num, compete_num, headoff, highLv, conNum,
         touch, buyHeadOff, pigClean, chestTime, skillMaxTime, crapsNum, manitoNum, raidsMonster, soulSP, soulMax, thumbs, goldBoxOpen,
         openlimit, equip_tower, equip_tower_buy, equip_tower_dare, dramaMisNum, experience_ore, hunt, hunt_buy, experience_buy_1,
         experience_buy_2, experience_buy_3, homeland_num, homeland_buynum, fight_praise_num, lv_praise_num, wanted_buy_num,
         compete_buy_num, forgsoul_copydaily_num, forgsoul_copydaily_buynum, immortal_copydaily_num, immortal_copydaily_buynum,
         pet_copydaily_num, pet_copydaily_buynum, gold_copydaily_num, gold_copydaily_buynum, refining_copydaily_num,
         refining_copydaily_buynum, heart_num, homeland_hallaward_num, homeland_help_num, dart_haul_num, dart_buy_haul_num, dart_robber_num,
         dart_buy_robber_num);
DESCRIBE("base_vip_power", Base_vip_power, void, id, lv, info, award, award2, gift, origprice, price);
DESCRIBE("User_vip", User_vip, void, id, uid, isGet, buy_gift, dailyGet, dailystatus);

Ref<Base_vip> Base_vip::ofLevel(int lv) {
  return table.first([&](const Base_vip& row) { return row.lv == lv; });
}

// Before the player is loaded this gives the row of level 0, or null if the table has none.
Ref<Base_vip> Base_vip::ofPlayer() { return ofLevel(loadedPlayer() ? loadedPlayer()->vip : 0); }

std::string_view Base_vip::columnOfCost(int type) {
  // Type 12 gives "equip_tower_buy". A type not listed, such as 21, gives an empty name; test for
  // it before calling `privilege`, which would log an error and return 0.
  static constexpr std::pair<int, std::string_view> columns[] = {{8, "experience_buy_1"},           {9, "experience_buy_2"},
                                                                 {10, "experience_buy_3"},          {11, "hunt_buy"},
                                                                 {12, "equip_tower_buy"},           {13, "wanted_buy_num"},
                                                                 {14, "compete_buy_num"},           {15, "ladder_num"},
                                                                 {16, "forgsoul_copydaily_buynum"}, {17, "immortal_copydaily_buynum"},
                                                                 {18, "pet_copydaily_buynum"},      {19, "gold_copydaily_buynum"},
                                                                 {20, "refining_copydaily_buynum"}, {23, "dart_buy_haul_num"},
                                                                 {24, "dart_buy_robber_num"}};
  for (const auto& [kind, column] : columns)
    if (kind == type) return column;
  return {};
}

int Base_vip::privilege(std::string_view column) const {
  const Member* member = Described<Base_vip>::type->member(column);
  // The field is known only at run time, so its value is written out through the field's kind and
  // then read back as int.
  if (member) return as<int>(member->kind->write(*member->kind, member->in(this)));
  logError("base_vip has no column " + std::string(column));
  // With 0 for both rows, `GetVipNextNum` sees no gain in an unknown column and returns none.
  return 0;
}

// The privileges and awards of each VIP level.
#pragma once
#include "data/table.h"

// Most fields say how often the player can do or buy something in a day.
struct Base_vip : Object {
  static inline const Table<Base_vip> table{"base_vip"};
  int id = 0, lv = 0, goldenTotal = 0, buyPhyT = 0, addRingT = 0, resetEliteT = 0, generalstore_times = 0, shopTimes = 0, guildTimes = 0,
      huntTimes = 0, teamTimes = 0, equipTimes = 0, fsTimes = 0, raidsMaxNum = 0, friendLimit = 0, signNum = 0, flowerNum = 0,
      flowerNum9 = 0, skillTimes = 0, wh_restTimes = 0, tower_hpnum = 0, tower_revivalnum = 0, melting_num = 0, ladder_num = 0,
      team_num = 0, wanted_num = 0, compete_num = 0, headoff = 0, highLv = 0, conNum = 0, touch = 0, buyHeadOff = 0, pigClean = 0,
      chestTime = 0, skillMaxTime = 0, crapsNum = 0, manitoNum = 0, soulSP = 0, soulMax = 0, thumbs = 0, goldBoxOpen = 0, openlimit = 0,
      equip_tower = 0, equip_tower_buy = 0, equip_tower_dare = 0, dramaMisNum = 0, experience_ore = 0, hunt = 0, hunt_buy = 0,
      experience_buy_1 = 0, experience_buy_2 = 0, experience_buy_3 = 0, homeland_num = 0, homeland_buynum = 0, fight_praise_num = 0,
      lv_praise_num = 0, wanted_buy_num = 0, compete_buy_num = 0, forgsoul_copydaily_num = 0, forgsoul_copydaily_buynum = 0,
      immortal_copydaily_num = 0, immortal_copydaily_buynum = 0, pet_copydaily_num = 0, pet_copydaily_buynum = 0, gold_copydaily_num = 0,
      gold_copydaily_buynum = 0, refining_copydaily_num = 0, refining_copydaily_buynum = 0, heart_num = 0, homeland_hallaward_num = 0,
      homeland_help_num = 0, dart_haul_num = 0, dart_buy_haul_num = 0, dart_robber_num = 0, dart_buy_robber_num = 0;
  int needspar = 0;  // rubies that the player must have bought
  std::string raidsMonster;
  static Ref<Base_vip> ofLevel(int lv);
  static Ref<Base_vip> ofPlayer();
  static std::string_view columnOfCost(int type);  // the column that limits purchases of this type in Base_cost_get; empty: none
  int privilege(std::string_view column) const;
};

struct Base_vip_power : Object {
  static inline const Table<Base_vip_power> table{"base_vip_power"};
  int id = 0, lv = 0;
  std::string gift, origprice, price;
  std::string info;    // one privilege a line
  std::string award;   // paid once
  std::string award2;  // paid daily
  bool offersGift() const { return !gift.empty() && !origprice.empty() && !price.empty(); }
};

struct User_vip : Object {
  int uid = 0;
  int64_t id = 0;
  bool dailyGet = false;
  std::string dailystatus;
  std::vector<std::string> isGet;     // one for each level; "0": its award can be collected
  std::vector<std::string> buy_gift;  // one for each level; "1": its gift was bought
};

// The guild's dice game, and the worship of its five strongest members.
#pragma once
#include "data/items/User_dress.h"

class User_pet;

struct Base_guild_craps : Object {
  static inline const Table<Base_guild_craps> table{"base_guild_craps"};
  std::string type, value, info;
  static std::string valueOf(std::string_view type);  // type: "CRAPS_TIMES", "EXTRA_COST"
};

struct User_gameGuess : Object {
  int win = 0, serialWin = 0, awardMax = 0, awardToday = 0;
  int num = 0;       // throws made
  int extraNum = 0;  // throws bought
  std::string award, name;
  int GetLeastCount() const;     // throws left
  int GetVipLeastCount() const;  // throws that can still be bought
};

struct Base_guild_manito : Object {
  static inline const Table<Base_guild_manito> table{"base_guild_manito"};
  std::string type, value;
  static std::string valueOf(std::string_view type);  // type: "SPAR_COST", "GOLD_COST", "GOLD_AWARD", "SPAR_AWARD", "RANK_AWARD"
};

struct User_guild_manito : Object {
  int gid = 0, uid = 0, fight = 0, fight_show = 0, extraNum = 0;
  int num = 0;  // how often this player has worshipped today
  int64_t datetime = 0;
  std::string name;
  std::vector<std::string> manitoRole;
  Ref<User_pet> user_pet;  // the member's leader, who is shown on a pedestal
  List<User_dress> dress;
  List<User_dress> user_dress() const;  // worn dresses
  void afterRead(const Json& from);
};

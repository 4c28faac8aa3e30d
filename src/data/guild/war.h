// The war of guilds over cities.
#pragma once
#include "data/table.h"

// A city to fight for.
struct Base_guild_fight : Object {
  static inline const Table<Base_guild_fight> table{"base_guild_fight"};
  int id = 0, openSort = 0, open_time = 0, day_time = 0, readytime_tip = 0, clearing_time = 0, type = 0, room = 0, seize = 0, win = 0,
      lose = 0;
  int readytime = 0;  // seconds to get ready before the fighting
  std::string awards, name, scene;
};

struct Base_guild_fight_award : Object {
  static inline const Table<Base_guild_fight_award> table{"base_guild_fight_award"};
  int minlv = 0, maxlv = 0;
  std::string award;
};

struct User_guild_fight_period : Object {
  int id = 0, fight_stime = 0, fight_etime = 0, prize_time = 0, status = 0, city = 0, bout = 0;
  enum Phase { over = 0, coming = 2, ready, fighting, prizes };
  Ref<Base_guild_fight> currGuildFight() const { return Base_guild_fight::table.find(city); }
  int readyTime() const { return fight_stime - (currGuildFight() ? currGuildFight()->readytime : 600); }
  int readyTimeTip() const { return fight_stime - (currGuildFight() ? currGuildFight()->readytime_tip : 300); }
  Phase statusTime() const;
};

struct User_guild_fight_ranking : Object {
  int id = 0, gid = 0, rank = 0, period = 0, point = 0, win = 0, total = 0;
  std::string name;
};

// A guild's result in a city.
struct User_guild_fight_city : Object {
  int id = 0, period = 0, gid = 0, city = 0, point = 0, win = 0, total = 0, iconID = 0, iconBorder = 0, iconBG = 0;
  int bout = 0;  // the bout in which this record last changed
  std::string name;
};

// A player's result in the war.
struct User_guild_fight : Object {
  int id = 0, uid = 0, gid = 0, period = 0, point = 0, win = 0, total = 0;
};

struct User_guild_fight_record : Object {
  int id = 0, period = 0, type = 0, uid1 = 0, gid1 = 0, uid2 = 0, gid2 = 0, win = 0, datetime = 0;
};

// Lists have an entry for each player.
struct User_guild_fight_room : Object {
  int id = 0, gid = 0, city = 0, datetime = 0, status = 0;
  std::string room_id;
  std::vector<std::string> uids, roleids, icons, lvs, names, fights;
};

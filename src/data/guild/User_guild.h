// A guild, its members and its daily life.
#pragma once
#include "data/guild/science.h"
#include "engine/core/question.h"

// A level of the guild.
struct Base_guild : Object {
  static inline const Table<Base_guild> table{"base_guild"};
  int lv = 0, elders = 0, open = 0, todayExp = 0;
  int exp = 0;  // experience for the next level; 0: this is the last
  int max = 0;  // most members
};

// A picture for emblems.
struct Base_guildIcon : Object {
  static inline const Table<Base_guildIcon> table{"base_guild_icon"};
  int id = 0;
  std::string urlPic;
};

// An activity, and how many times a day it is counted for a member. type: "Sign", "Science", "Guess", "Worship", "Boss"
struct Base_guild_active : Object {
  static inline const Table<Base_guild_active> table{"base_guild_active"};
  int id = 0, sort = 0, num = 0;
  std::string name, type;
};

// An entry on the board in the guild hall.
struct Base_guild_activity : Object {
  static inline const Table<Base_guild_activity> table{"base_guild_activity"};
  int id = 0, isshow = 0;
  std::string viewName, title, info, img;
};

// Costs and awards have a part for each way to give, separated by "|".
struct Base_guild_devote : Object {
  static inline const Table<Base_guild_devote> table{"base_guild_devote"};
  int id = 0, num = 0;
  std::string cost, award;
};

struct Base_guild_exchange_card : Object {
  static inline const Table<Base_guild_exchange_card> table{"base_guild_exchange_card"};
  int id = 0, lv = 0, quality = 0, num = 0, cooling_time = 0;
};

struct Base_guild_init : Object {
  static inline const Table<Base_guild_init> table{"base_guild_init"};
  int time4managerImpeach = 0, time4memberImpeach = 0;
  std::string costRename;
};

// `cost` and `signAward` have two parts, separated by "|": the common sign-in and the sumptuous one.
struct Base_guild_sign : Object {
  static inline const Table<Base_guild_sign> table{"base_guild_sign"};
  int id = 0;
  std::string cost, signAward, award;
  std::string signNum;  // the guild's sign-ins that each box needs; `award` has the boxes' contents
};

struct Base_guild_town : Object {
  static inline const Table<Base_guild_town> table{"base_guild_town"};
  int id_openfunc = 0, open = 0;
  int id = 0;  // 1 hall, 2 donations, 3 research, 4 shop, 5 bosses, 6 statue
  std::string name;
};

struct User_guild : Object {
  int id = 0, createuid = 0, lv = 0, exp = 0, todayExp = 0, iconid = 0, border = 0, bg = 0, funds = 0, num = 0, lvclaim = 0, fightclaim = 0,
      carpsUid = 0, carpsAward = 0, signNum = 0, hurt = 0, enemy = 0, win = 0, fail = 0, allwin = 0, fightrank = 0, statue_quality = 0,
      devote = 0, manitoTime = 0;
  bool enemytype = false, newicon = false, autoAdmit = false;
  std::string name, note, innote, sexp, sname, leadername, bosshp;
  std::string slv;        // the levels of its sciences, from id 1
  std::string embrave;    // ids of the members who have inspired the fight against the boss
  std::string bossblood;  // life that each boss has left, in per cent
  bool hasInspired(int uid) const;
  const List<User_guild_science>& ListGuildScience() const;
  Ref<User_guild_science> GetUserGuildScience(int sid) const;
  Ref<User_guild_science> GetUserGuildScience(GuildScienceType type) const { return GetUserGuildScience(int(type)); }
  std::pair<int, int> GetScienceData(int index) const;  // level and experience
  int GetAwardInfo(int id) const;                       // 1: an award for damage to this boss can be collected
  void UpdateData() { sciences.drop(); }
  void afterRead(const Json& from);

 private:
  Memo<List<User_guild_science>> sciences;
};

extern Question<Ref<User_guild>()> ownGuild;  // null: no guild

struct User_guild_member : Object {
  int id = 0, gid = 0, uid = 0, lv = 0, avatar = 0, weekDevote = 0, devote = 0, todayDevote = 0, timeLogin = 0, exitTime = 0, signTime = 0,
      timeJoin = 0, num = 0, fight = 0, devotenum = 0, splvMain = 0, donate_sum = 0;
  int duty = 0;  // 0 member, 1 elder, 2 leader
  std::string name, signAward, thumbs, score;
  std::string splv;                 // levels of the member's own sciences
  std::vector<std::string> active;  // how often the member has done each activity of Base_guild_active today
  int LoginDay() const;             // whole days since the last login
  double scoreShow() const;
};

struct User_guild_apply : Object {
  int gid = 0, uid = 0, time = 0;
};

struct User_guild_log : Object {
  int id = 0, zoneid = 0, gid = 0, time = 0, type = 0;
  std::string info;
};

// The bosses that a guild fights together, one after another.
#pragma once
#include <map>

#include "data/table.h"
#include "engine/core/question.h"

struct Base_guild_boss : Object {
  static inline const Table<Base_guild_boss> table{"base_guild_boss"};
  int id = 0, hp = 0, fid = 0, battleLv = 0, passTime = 0, count = 0, cost = 0;
  int sort = 0;  // its position, from 0
  std::string name, conditionInfo, battleData, enemyData, battleDataSetting, backgroundPic = "scene_05", award, info;
  std::string pid;         // the enemy that is shown
  std::string blood;       // the damage that each award needs, in per cent of the boss's life
  std::string bloodaward;  // the awards, separated by "|"
};

// The prize for the ranks from s to e.
struct Base_guild_boss_prize : Object {
  static inline const Table<Base_guild_boss_prize> table{"base_guild_boss_prize"};
  int id = 0, o = 0, s = 0, e = 0, type = 0, isShow = 0;
  std::string name, award, info;
  static inline const Table<Base_guild_boss_prize> rankTable{"base_prize_rank"};  // type 1: for guilds, 2: for members
};

enum class GuildBossAward { ahead, waiting, taken };

// The player's damage to the bosses, or a line of a ranking.
struct User_guild_boss : Object {
  int gid = 0, uid = 0, lv = 0, fight = 0, vip = 0, rank = 0, iconid = 0, bg = 0, border = 0, roleId = 0, dressid = 0, avatar = 0;
  int num = 0;       // challenges left
  int hitBoss = -1;  // 0: can be reminded to fight, 1: has been reminded, -1: neither
  int64_t countFirst = 0;
  int64_t count = 0;  // damage dealt
  std::string name, gname, bossaward;
  std::string challenge;             // ids of the champions: heroes who add damage if they are in the line-up
  std::vector<std::string> bossnum;  // "1" for each boss that the player has hit
  std::map<int, int> countDicNum;    // damage by boss, from 1
  bool ISHitBoss(int index) const { return index >= 0 && size_t(index) < bossnum.size() && as<int>(bossnum[size_t(index)]) == 1; }
  int GetBossHit(int sort) const { return countDicNum.contains(sort + 1) ? countDicNum.at(sort + 1) : 0; }
  std::vector<GuildBossAward> awardStates(const Base_guild_boss& boss, std::string_view bossblood) const;
  void afterRead(const Json& from);
};

extern Question<Ref<User_guild_boss>()> ownGuildBoss;

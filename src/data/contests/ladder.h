// The three ladders of the arena: the plain one by rank, the high one by score, the super one with two teams.
#pragma once
#include "data/columns.h"
#include "data/table.h"

struct Base_ladder : Object {
  static inline const Table<Base_ladder> table{"base_ladder"};
  int id = 0, passTime = 0;
  std::string battleData, countMax, cost;
};

// A division; the better one has the smaller id.
struct Base_ladder_rank : Object {
  static inline const Table<Base_ladder_rank> table{"base_ladder_rank"};
  int id = 0;
  std::string name, urlpic, limitRank;
  int HighNum() const { return split(limitRank).size() > 1 ? numberOf(limitRank, 0) : 0; }  // its best rank
  int LowNum() const { return numberOf(limitRank, 1); }
  static Ref<Base_ladder_rank> ofRank(int rank);  // the last division if none fits
};

struct Base_ladder_awards : Object {
  static inline const Table<Base_ladder_awards> table{"base_ladder_awards"};
  int limitUp = 0, limitDown = 0;
  std::string pk, count, day, phase;
  static Ref<Base_ladder_awards> ofRank(int rank);
};

struct User_ladder : Object {
  int rank = 0, addCount = 0, buyCount = 0, addCountPrice = 0, oldMaxRank = 0;
  int count = 0;         // challenges left
  int two_matches = 0;   // two_matches2, but at most 1
  int two_matches2 = 0;  // 2: the next fight is a lesson
  static constexpr int MAX_PLAYER = 4;
  std::vector<Json> players;  // the opponents on offer
  void remove() { players.clear(); }
  static bool isLowPowerPlayer(int index);
  static bool hasEnteranceLadder();  // false at the first call only
  void afterRead(const Json& from);
};

// A tier of the high ladder.
struct Base_ladder_high : Object {
  static inline const Table<Base_ladder_high> table{"base_ladder_high"};
  int level = 0, WinRewardTerm = 0, GameRewardTerm = 0;
  std::string messagetime, title, WinReward, GameReward, SeasonReward, battleData, ScenePic, WinRewardPic, GameRewardPic;
  std::string CRange;  // its lowest and highest score
};

// The high ladder's season, from the server.
struct Base_ladder_high_add : Object {
  int id = 0, fightTime = 0, MaxChallengesNumber = 0, SeasonReset = 0, GameResetTime = 0, SeasonResetTime = 0, SeasonRewardTerm = 0;
  std::string BubbleTxt;
};

struct User_ladder_high : Object {
  int zoneid = 0, zoneid2 = 0, challengesNumber = 0, uid = 0, lv = 0, vip = 0, gametimes = 0, wintimes = 0, allWins = 0, battleBreak = 0,
      rank = 0;
  int highCount = 0;  // score
  int highLv = 0;     // tier
  std::string name, winReward, gameReward, seasonReward;
  std::string battlelog;  // fights, separated by "|": level, head, name, power, time, change of score, result
  bool dayAwardWaits() const { return !gameReward.empty() || !winReward.empty(); }
  bool seasonAwardWaits() const { return !seasonReward.empty() && seasonReward != "SeasonReceive"; }
};

struct User_ladder_high_rank : Object {
  int ranking = 0, uid = 0, zoneid = 0, lv = 0, highLv = 0;
  double fight = 0, highCount = 0;
  std::string name;
};

struct Base_LadderSuper_Lv : Object {
  static inline const Table<Base_LadderSuper_Lv> table{"base_supersport_lv"};
  int id = 0, point = 0;
  std::string name, awardsLv, awardsDaily, awardsSeason;
};

struct Base_LadderSuper_Awards : Object {
  static inline const Table<Base_LadderSuper_Awards> table{"base_supersport_awards"};
  int id = 0, lv = 0, rankMin = 0;
  std::string rankMax, awards;
};

struct Base_LadderSuper_Mission : Object {
  static inline const Table<Base_LadderSuper_Mission> table{"base_supersport_mission"};
  int id = 0, type = 0, num = 0;
  std::string awards;
};

struct User_LadderSuper_LevelAward : Object {
  int lv = 0;
  int lvAw = 0;  // the level of the next award to collect
};

struct User_LadderSuper_Mission : Object {
  int max = 0, cur = 0, mid = 0;
  int status = 0;  // 0: under way, 1: award ready, 2: collected
  std::string name;
};

// The player's season of ranked matches.
#pragma once
#include "data/table.h"

struct User_matching : Object {
  int uid = 0, zoneid = 0, history_victory = 0, victoryTimes = 0, showScore = 0, battleBreak = 0, seasontime = 0, IsProtect = 0;
  int consVictory = 0;  // wins in a row
  int matchLv = 0;      // lvId of the tier
  int seasonReset = 0;  // when the season ends
  std::string seasonReward, seasonWinReward;
};

// A tier of the ranked matches.
struct Base_matching : Object {
  static inline const Table<Base_matching> table{"base_matching"};
  int Lv = 0, showCount = 0, IsProtect = 0, winGetCount = 0, lossCutCount = 0, realCount = 0, lvId = 0;
  std::string LvName, winReward, lossReward, winTimesReward, seasonReward;
};

struct Base_matching_add : Object {
  static inline const Table<Base_matching_add> table{"base_matching_add"};
  int winCount = 0, fightTime = 0, seasonReset = 0, seasonResetTime = 0;
};

// The bonus for several wins in a row.
struct Base_matching_consVitory : Object {
  static inline const Table<Base_matching_consVitory> table{"base_matching_consVitory"};
  int cons = 0, addCount = 0;
};

struct Base_compete_room : Object {
  static inline const Table<Base_compete_room> table{"base_compete_room"};
  int id = 0, type = 0, open_lv = 0, expTeam = 0;
  std::string name, scene, preview_img, map_img, sort, price, conditions, expHero, gold;
};

struct User_competition : Object {
  int count = 0, score = 0, rank = 0, time = 0, winCount = 0, failCount = 0, lastRank = 0, addCount = 0, isNew = 0;
  std::string uid, challenge, missionPrizeFlag;
};

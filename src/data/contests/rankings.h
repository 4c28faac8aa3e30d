// The leaderboards: their news, milestones and prizes.
#pragma once
#include "data/columns.h"
#include "data/table.h"

struct Base_ranking_note : Object {
  static inline const Table<Base_ranking_note> table{"base_ranking_note"};
  int id = 0, type = 0;
  std::string info;  // placeholders such as {#1} are replaced by the values, in order
  std::string GetInfo(const std::vector<std::string>& values) const;
  std::string GetInfo(const Json& values) { return filled = GetInfo(listOf<std::string>(values)); }
  const std::string& GetUIInfo() const { return filled; }  // the result of the latest GetInfo(Json)

 private:
  std::string filled;
};

struct Base_ranking_init : Object {
  int eachEndlessTime = 0;
  int eachCid = 0;  // stages from one milestone to the next
  std::string award;
};

// The first player to reach a milestone.
struct User_ranking_arm : Object {
  int id = 0, pro2 = 0, avatar = 0;
  int pro1 = 0;  // the stage; for endless battles the mode, and pro2 is the wave
  int got = 0;   // 1: the logged-in player has collected its award
  std::string name;
};

struct Base_newrank : Object {
  static inline const Table<Base_newrank> table{"base_newrank"};
  int id = 0, type = 0;
  std::string award;
};

struct Base_newrank_award : Object {
  static inline const Table<Base_newrank_award> table{"base_newrank_award"};
  int id = 0, type = 0, index = 0;
  std::string awards, info_rank;
};

struct User_newRank : Object {
  int id = 0, uid = 0, datetime = 0;
  std::string type, status;
  int GetStatus(int list) const { return numberOf(status, list); }  // 0: the prize can be collected
};

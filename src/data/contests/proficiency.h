// A player's experience with each career, gained in ranked matches.
#pragma once
#include "data/table.h"

struct Base_pk_match_exp : Object {
  static inline const Table<Base_pk_match_exp> table{"base_pk_match_exp", "lv"};
  int lv = 0;
  int exp = 0;  // total at which the level begins
  std::string pic;
};

// `win`, `totalnum` and `exp` have an entry for each career: "1:250,2:0".
struct User_pk_match : Object {
  int id = 0, uid = 0;
  std::string win, totalnum, exp;
  int GetWin(int career) const;
  int GetTotalNum(int career) const;
  int GetExp(int career) const;
  Ref<Base_pk_match_exp> CurrBaseByCareer(int career) const;

  struct ExpInfo {
    int lv = 0, cur = 0, max = 0;  // cur: gained in this level; max: the total at which it ends
  };
  static ExpInfo GetExpInfo(int cur);
};

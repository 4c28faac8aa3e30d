// A trial in the hub, open on certain days and at certain hours.
#pragma once
#include "data/table.h"

struct Base_exercise : Object {
  static inline const Table<Base_exercise> table{"base_exercise", "sort"};
  int id = 0, sort = 0, show = 0, sign_red = 0;
  std::string name, endtime, info, info2, url, showType;
  std::string week;       // days: 1 is Monday, 7 Sunday
  std::string starttime;  // "9.05,14.30"; endtime has the end of each
  std::string jump;       // the view that it opens
  static List<Base_exercise> baseList() { return table.all(); }
  static int weekDay(int day) { return day == 0 ? 7 : day; }  // turns 0 (Sunday) into 7
  std::string URL() const { return "ExerciseList_" + url; }
  bool isOpenWeek() const;
  bool isOpenTime() const;
  bool isOpen(bool isTip) const;
  bool isRunning() const { return isOpen(false) && isOpenTime() && isOpenWeek(); }

  enum { highLadder = 3, rankedMatches = 7, sideStories = 11 };  // values of sign_red
  static Ref<Base_exercise> withDot(int sign) {
    return table.first([sign](const Base_exercise& row) { return row.sign_red == sign; });
  }
};

/*
 * Works out whether a trial can be entered at this moment, and answers that question for other
 * code through exerciseOpen. isOpen first looks for an unmet lock on the trial's view; only
 * without one do hours and weekday count. With the tip flag set, a refusal can also tell the
 * player why.
 */
#include "data/contests/Base_exercise.h"

#include <cmath>

#include "data/GameConfig.h"
#include "data/OpenFunc.h"
#include "data/ViewSys.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "services/Language.h"
#include "services/Singleton.h"

DESCRIBE("base_exercise", Base_exercise, void, id, name, sort, week, starttime, endtime, info, info2, show, url, jump, showType, sign_red);

// Returns whether all trials that this view belongs to are open, and the hub as well.
static bool exercisesOpen(const std::string& viewName, bool isOpenTip) {
  static const std::string hub = "NetBattleEntrance";
  // Searches for a trial that refuses, so an empty view name, or a view without trials, counts as
  // open.
  return !Base_exercise::table.first([&](const Base_exercise& entry) {
    if (viewName.empty() || entry.jump != viewName) return false;
    return (viewName != hub && !OpenFunc::IsOpen(hub, isOpenTip, false)) || !entry.isOpen(isOpenTip);
  });
}
static const Answer answersExercises{exerciseOpen, exercisesOpen};

bool Base_exercise::isOpenWeek() const {
  constexpr int thursday = 4;  // 1 January 1970 was a Thursday
  // Day 3 after the epoch was a Sunday: (3 + 4) % 7 is 0, which weekDay turns into the 7 that week
  // uses.
  const int today = weekDay(int((secondsOnGameClock() / 86400 + thursday) % 7));
  return show == 1 && week.find(text(today)) != std::string::npos;
}

bool Base_exercise::isOpenTime() const {
  if (show != 1) return false;
  const int minute = secondOfDay() / 60, now = minute / 60 * 100 + minute % 60;  // 14:05 is 1405
  const std::vector<double> starts = listOf<double>(starttime), ends = listOf<double>(endtime);
  for (size_t i = 0; i < std::min(starts.size(), ends.size()); ++i) {
    // Rounds, because 9.05 * 100 may not come out as exactly 905 in floating point, and cutting it
    // off could lose a minute.
    const int64_t from = std::lround(starts[i] * 100), to = std::lround(ends[i] * 100);
    // Both ends are inclusive. A window such as 22.00 to 2.00 runs past midnight: 2330 passes the
    // first test, 100 the second. Equal ends are open all day.
    if (from < to ? from <= now && now <= to : now >= from || now <= to) return true;
  }
  return false;
}

bool Base_exercise::isOpen(bool isTip) const {
  constexpr int byLevel = 1, byStage = 4, grey = 2;
  const auto lock = OpenFunc::baseList.first([&](const Base_openFunc& row) { return !jump.empty() && row.viewName == jump; });
  if (lock && lock->BeforStatus() == grey && !OpenFunc::IsOpen(lock->typeID)) {
    if (lock->openType == byStage) return stageOpens(lock->mid, isTip);
    if (lock->openType != byLevel) return port<UserPort>()->IsMissionOpenFun(lock->openType, lock->mid, isTip);
    if (isTip) ViewSys(say("Open/atLevelTold", lock->lv));
    return false;
  }
  const bool open = !jump.empty() && isOpenTime() && isOpenWeek();
  if (!open && isTip) ViewSys(say("Open/notAtThisHour"));
  return open;
}

/*
 * Lists the columns of the sign-in records and answers questions about the days of a calendar. The
 * states stay in their text form and are split on demand; only the three counts are stored, and
 * afterRead derives them.
 */
#include "data/activities/sign.h"

#include <algorithm>

#include "data/columns.h"

DESCRIBE("base_sign", Base_sign, void, id, name, day, month, type, prize, property);
DESCRIBE("base_sign_price", Base_sign_price, void, id, num, spar);
DESCRIBE("User_sign", User_sign, void, id, uid, statusWeek, weekTime, statusDays, statusMonth, signNum, addUpStatus, daysTime, todaytime);
DESCRIBE("User_sign_week", User_sign_week, void, id, uid, statu, day, seven_statu, seven_day);

void User_sign::afterRead(const Json&) {
  const auto onTheDay = [](const std::string& state) { return state != "0" && state != "3"; };
  // State 3 counts as signed in the month but not here: states 1, 3, 0 give 1 for a week and 2 for
  // a month.
  weekSignNum = int(std::ranges::count_if(weekStatus(), onTheDay));
  daysSignNum = int(std::ranges::count_if(daysStatus(), onTheDay));
  mthSignNum = int(std::ranges::count_if(mthStatus(), [](const std::string& state) { return state != "0"; }));
}

int User_sign::GetStatusWeekBuyDay(int day) const { return as<int>(pieceOf(statusWeek, day - 1), -1); }
int User_sign::GetStatusDaysBuyDay(int day) const { return as<int>(pieceOf(statusDays, day - 1), -1); }
int User_sign::GetStatusDaysBuyMth(int day) const { return numberOf(statusMonth, day - 1); }

// Looks for the first 3 among the first mthSignNum days, so afterRead must have counted them. With
// states 1, 3, 0 the index 1 is below the count 2: true. Without a 3 the index equals the size,
// which the minimum never exceeds: false.
bool User_sign::GetHasBuLingBuyMth() const {
  const std::vector<std::string> days = mthStatus();
  return std::ranges::find(days, "3") - days.begin() < std::min<ptrdiff_t>(mthSignNum, std::ssize(days));
}

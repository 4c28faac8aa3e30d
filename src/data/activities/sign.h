// The sign-in calendars of a week, of seven days and of a month.
#pragma once
#include "data/table.h"

struct Base_sign : Object {
  static inline const Table<Base_sign> table{"base_sign", "day"};
  int id = 0, day = 0, month = 0;
  int type = 0;  // 0: week, 1: seven days, 3: monthly box, 4: day that counts twice
  std::string name, prize, property;
  static inline const Table<Base_sign> monthTable{"base_sign_month"};
};

// The price of making up for a missed day, for the num-th time in a month.
struct Base_sign_price : Object {
  static inline const Table<Base_sign_price> table{"base_sign_price"};
  int id = 0, num = 0, spar = 0;
};

// States of a day: 0 not signed, 3 the second half of a doubled prize waits, all others signed. Dates are numbers such as 20240501.
struct User_sign : Object {
  int id = 0, uid = 0, weekTime = 0, daysTime = 0, todaytime = 0, weekSignNum = 0, daysSignNum = 0, mthSignNum = 0;
  int signNum = 0;  // missed days made up for this month
  std::string statusWeek, statusDays, statusMonth;
  std::vector<std::string> addUpStatus;  // one for each monthly box; "0": not collected
  std::vector<std::string> weekStatus() const { return split(statusWeek); }
  std::vector<std::string> daysStatus() const { return split(statusDays); }
  std::vector<std::string> mthStatus() const { return split(statusMonth); }
  int GetStatusWeekBuyDay(int day) const;  // the first day is 1; -1: no such day
  int GetStatusDaysBuyDay(int day) const;
  int GetStatusDaysBuyMth(int day) const;  // 0: no such day
  bool GetHasBuLingBuyMth() const;         // the second half of a doubled prize waits
  void afterRead(const Json&);
};

struct User_sign_week : Object {
  int id = 0, uid = 0, statu = 0, day = 0, seven_statu = 0, seven_day = 0;
};

// Signing in: by the week, the day and the month.
#pragma once
#include "data/table.h"

struct Base_sign : Object {
  static inline const Table<Base_sign> table{"base_sign", "day"};
  int id = 0, day = 0, month = 0;
  int type = 0;  // 0 of the week, 1 of the days, 3 a box of the month, 4 a day that counts twice
  std::string name, prize, property;
  static inline const Table<Base_sign> monthTable{"base_sign_month"};
};

// The price of making up for a day, the num-th time.
struct Base_sign_price : Object {
  static inline const Table<Base_sign_price> table{"base_sign_price"};
  int id = 0, num = 0, spar = 0;
};

// A day's state is 0 not signed, 3 made up for, anything else signed. Dates are numbers like 20240501.
struct User_sign : Object {
  int id = 0, uid = 0, weekTime = 0, daysTime = 0, todaytime = 0, weekSignNum = 0, daysSignNum = 0, mthSignNum = 0;
  int signNum = 0;  // days that he has made up for
  std::string statusWeek, statusDays, statusMonth;
  std::vector<std::string> addUpStatus;  // for each box of the month, "0": not taken
  std::vector<std::string> weekStatus() const { return split(statusWeek); }
  std::vector<std::string> daysStatus() const { return split(statusDays); }
  std::vector<std::string> mthStatus() const { return split(statusMonth); }
  int GetStatusWeekBuyDay(int day) const;  // days from 1; -1 outside the list
  int GetStatusDaysBuyDay(int day) const;
  int GetStatusDaysBuyMth(int day) const;  // 0 outside the list
  bool GetHasBuLingBuyMth() const;         // he has made up for a day
  void afterRead(const Json&);
};

struct User_sign_week : Object {
  int id = 0, uid = 0, statu = 0, day = 0, seven_statu = 0, seven_day = 0;
};

// The player's sign-in calendars. Port_SignWeek has the two of the sign-in page, Port_sign all others.
#pragma once
#include "data/activities/sign.h"
#include "framework/port.h"

namespace sign {

int todayNumber();  // the server's date, such as 20240501

class Port_sign : public Port {
 public:
  enum { week, days, monthBox = 3, doubleDay };  // Base_sign::type
  Ref<User_sign> data;                           // null until the server has sent it
  Event<> onValueChanged;
  void Load(const Json& record);

  static List<Base_sign> BaseListBuyType(int type) {
    return Base_sign::table.where([type](const Base_sign& row) { return row.type == type; });
  }
  static bool dayDouble(int day);
  static int IsHaveItem(int type, std::string_view award);  // index of the first row of that type with this award; -1: none
  bool RedPoint() const;                                    // whether the monthly sign-in has a red dot
  bool HasSignBuyServerOrDay(int type) const;
  bool HasSignBuyMth() const;
  bool HasSignBuyWeekDay() const;
};

class Port_SignWeek : public Port {
 public:
  Ref<User_sign_week> userSign;
  Event<> ChangeValue;
  void SetData(const Json& record);
  bool IsSignToday() const { return userSign && (userSign->statu == 1 || userSign->seven_statu == 1); }
  int GetSignType() const { return userSign && userSign->seven_statu == 1 ? 0 : 1; }
  bool sevenDaysDone() const { return userSign && userSign->seven_statu == 2 && userSign->seven_day > 6; }
};

}  // namespace sign

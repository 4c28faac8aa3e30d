/*
 * Keeps the sign-in records that the server sends and works out from them whether something can be
 * collected. Load() and SetData() store a record first and then raise the change event, so
 * listeners read the new values. The queries for red dots combine the record with the rows of
 * Base_sign, and answer false while there is no record.
 */
#include "features/sign/ports.h"

#include "data/OpenFunc.h"
#include "data/activities/Port_Activity.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"
#include "ui/screens.h"

namespace sign {

DESCRIBE("Port_sign", Port_sign, void, Load);
PORT(Port_sign, {81, "user_sign", "Load"});
DESCRIBE("Port_SignWeek", Port_SignWeek, void, SetData);
PORT(Port_SignWeek, {82, "user_sign_week", "SetData"});

int todayNumber() {
  const DateTime now = Func::GetTime(Singleton::curServerTime());
  // With the year first, a later date is a larger number, even across a new year: 20231231 <
  // 20240101.
  return now.year * 10000 + now.month * 100 + now.day;
}

void Port_sign::Load(const Json& record) {
  if (!data) data = make<User_sign>();
  // Refills the same object, so references to data stay current. A record that comes in an array
  // is its first element.
  fill(*data, record.isArray() ? record[0] : record);
  onValueChanged();
}

bool Port_sign::dayDouble(int day) {
  return bool(Base_sign::table.first([day](const Base_sign& row) { return row.type == doubleDay && row.day == day; }));
}

int Port_sign::IsHaveItem(int type, std::string_view award) {
  const List<Base_sign> rows = BaseListBuyType(type);
  for (size_t i = 0; i < rows.size(); ++i)
    if (rows[i]->prize.find(award) != std::string::npos) return int(i);
  return -1;
}

bool Port_sign::RedPoint() const {
  if (!data) return false;
  const List<Base_sign> boxes = BaseListBuyType(monthBox);
  // Status i belongs to row i, so the shorter list sets the end. A chest counts if its status is
  // "0" and enough days are signed.
  for (size_t i = 0; i < std::min(boxes.size(), data->addUpStatus.size()); ++i)
    if (data->addUpStatus[i] == "0" && data->mthSignNum >= boxes[i]->day) return true;
  return data->daysTime < todayNumber() || data->GetHasBuLingBuyMth();
}

static bool weekRuns() {
  constexpr int weeklySign = 4;
  for (const Ref<Base_activity> activity : port<activities::Port_Activity>()->baseActivList)
    if (activity->id == weeklySign) return !activity->IsEnd();
  // An activity that isn't in the list counts as not running.
  return false;
}

bool Port_sign::HasSignBuyServerOrDay(int type) const {
  constexpr int newRealm = 401, activityButton = 571;
  if (!data || isTeach() || !OpenFunc::IsOpen(newRealm) || !OpenFunc::IsOpen(activityButton) || (type == week && !weekRuns())) return false;
  const int last = type == week ? data->weekTime : data->daysTime, signedDays = type == week ? data->weekSignNum : data->daysSignNum;
  for (const Ref<Base_sign> row : BaseListBuyType(type)) {
    const int state = type == week ? data->GetStatusWeekBuyDay(row->day) : data->GetStatusDaysBuyDay(row->day);
    // State 3 counts at once. State 0 counts for the next day alone, if today isn't signed: with 2
    // signed days that is the row of day 3, and after 7 there is none.
    if (state == 3 || (state == 0 && last < todayNumber() && signedDays <= 6 && row->day == signedDays + 1)) return true;
  }
  return false;
}

bool Port_sign::HasSignBuyMth() const { return data && !isTeach() && data->daysTime < todayNumber(); }
bool Port_sign::HasSignBuyWeekDay() const { return data && !isTeach() && data->todaytime < todayNumber(); }

void Port_SignWeek::SetData(const Json& record) {
  // Puts a new object in place of the old one, unlike Load(), so userSign has to be read again
  // after a change.
  userSign = makeFrom<User_sign_week>(record);
  ChangeValue();
}

}  // namespace sign

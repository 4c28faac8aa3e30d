/*
 * Fills one User_DailyGift, made at the first "planRechargeDay" record and then reused, whose list
 * of days afterRead rebuilds.
 */
#include "features/events/ports/Port_DailyGift.h"

#include "framework/PortLine.h"

namespace activities {

DESCRIBE("User_DailyGift", User_DailyGift, void, max, cur, todayRecharge, info, awards, awardsget, freeAwards, freeAwardsGet, bigAwards,
         bigAwardsGet, bigAwardsInfo, title, info2, st, et);
DESCRIBE("zelq.ui.port.dailygift.Port_DailyGift", Port_DailyGift, void, LoadUserDailyGift);
PORT(Port_DailyGift, {188, "planRechargeDay", "LoadUserDailyGift"}).released();

void User_DailyGift::afterRead(const Json& from) {
  // The object outlives a single record, so without this a second one would append its days to the
  // first one's.
  listDays.clear();
  for (const Json& box : from["list"].items()) {
    listDays.push_back(makeFrom<UserDataGiftDayData>(box));
    // A day counts from 0, like the index in GetGiftData: the third box gets 3 - 1 = 2.
    listDays.back()->day = int(listDays.size()) - 1;
  }
}

void Port_DailyGift::LoadUserDailyGift(const Json& record) {
  if (!userDailyGift) userDailyGift = make<User_DailyGift>();
  fill(*userDailyGift, record);
}

}  // namespace activities

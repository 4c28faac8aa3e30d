// The gifts for buying rubies on several days.
#pragma once
#include "data/shops/offers.h"
#include "framework/port.h"

namespace activities {

// Each "…Get" is 0 not earned, 1 earned, 2 taken.
struct User_DailyGift : Object {
  int max = 0, cur = 0, todayRecharge = 0, awardsget = 0, freeAwardsGet = 0, bigAwardsGet = 0, st = 0, et = 0;
  std::string title, info, info2, awards, freeAwards, bigAwards, bigAwardsInfo;
  std::vector<Ref<UserDataGiftDayData>> listDays;
  Ref<UserDataGiftDayData> GetGiftData(int day) const { return day >= 0 && day < std::ssize(listDays) ? listDays[size_t(day)] : nullptr; }
  void afterRead(const Json& from);
};

class Port_DailyGift : public Port {
 public:
  Ref<User_DailyGift> userDailyGift;  // null until the server has sent it
  void LoadUserDailyGift(const Json& record);
  void Destroy() override { userDailyGift = nullptr; }
};

}  // namespace activities

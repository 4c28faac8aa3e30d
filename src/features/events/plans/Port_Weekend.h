// The packs of repeating plans, with their limits.
#pragma once
#include "data/shops/offers.h"

namespace activities {

class Port_Weekend : public Object {
 public:
  void LoadUserData(const Json& plans) { dicWeekendPlan.merge(plans); }
  Ref<UserWeekendPlan> GetUserWeekendPlan(int pid) const { return dicWeekendPlan.find(pid); }

 private:
  Records<UserWeekendPlan, &UserWeekendPlan::id> dicWeekendPlan;
};

}  // namespace activities

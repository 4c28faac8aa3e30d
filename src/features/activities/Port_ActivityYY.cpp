#include "features/activities/Port_ActivityYY.h"

#include "features/activities/Port_PlanShop.h"
#include "features/activities/Port_Weekend.h"

namespace activities {

DESCRIBE("zelq.ui.port.weekend.Port_Weekend", Port_Weekend, void, LoadUserData);
DESCRIBE("Port_ActivityYY", Port_ActivityYY, void, planShop, weekend);

Port_ActivityYY::Port_ActivityYY() {
  planShop = make<Port_PlanShop>();
  weekend = make<Port_Weekend>();
}

void Port_ActivityYY::Destroy() { planShop->Destroy(); }

PlanType Port_ActivityYY::ActivityType2PlanType(ActivityType at) {
  switch (at) {
    case ActivityType::Bank: return PlanType::P35_ActivityMoney;
    case ActivityType::SignWeek: return PlanType::P36_ActivitySign;
    case ActivityType::Picture: return PlanType::P37_ActivityPicture;
    case ActivityType::RankList: return PlanType::P38_ActivityRankList;
    default: return PlanType::P0_Null;
  }
}

Ref<Base_plan> NewRealm::planOf(ActivityType at) {
  const PlanType type = Port_ActivityYY::ActivityType2PlanType(at);
  for (const Ref<Base_plan> plan : listPlans)
    if (type != PlanType::P0_Null && plan->GetPlanType() == type) return plan;
  return nullptr;
}

}  // namespace activities

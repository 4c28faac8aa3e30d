/*
 * Bundles the ports of several activities in one object and finds the plan that belongs to an
 * activity. The constructor makes the child ports, and Destroy passes the call on to them.
 * ActivityType2PlanType translates between the two enums, and planOf uses it to search the plans
 * of a realm.
 */
#include "features/activities/Port_ActivityYY.h"

#include "features/activities/Port_PlanShop.h"
#include "features/activities/Port_Weekend.h"
#include "features/activities/planports/Port_ExchangeActivity.h"
#include "features/activities/planports/Port_EyeGame.h"
#include "features/activities/planports/Port_GameEgg.h"
#include "features/activities/planports/Port_LuckyGameLog.h"
#include "features/activities/planports/snatch.h"
#include "features/activities/planports/treasure.h"

namespace activities {

DESCRIBE("zelq.ui.port.weekend.Port_Weekend", Port_Weekend, void, LoadUserData);
DESCRIBE("Port_ActivityYY", Port_ActivityYY, void, planSnatch, planSnatchLog, planShop, planLuckGameLog, planTreasure, planTreasureLog,
         gameEgg, exchangeActivity, weekend, eyegame);

Port_ActivityYY::Port_ActivityYY() {
  planSnatch = make<Port_PlanSnatch>();
  planSnatchLog = make<Port_PlanSnatchLog>();
  planShop = make<Port_PlanShop>();
  planLuckGameLog = make<Port_LuckyGameLog>();
  planTreasure = make<Port_planTreasure>();
  planTreasureLog = make<Port_PlanTreasureLog>();
  gameEgg = make<Port_GameEgg>();
  exchangeActivity = make<Port_ExchangeActivity>();
  weekend = make<Port_Weekend>();
  eyegame = make<Port_EyeGame>();
}

void Port_ActivityYY::Destroy() {
  planSnatch->Destroy();
  planSnatchLog->Destroy();
  planShop->Destroy();
  planLuckGameLog->Destroy();
  gameEgg->Destroy();
  exchangeActivity->Destroy();
}

// Only these four activities have a plan type here. P0_Null stands for none, and planOf relies on
// that.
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
  // Returns the first plan of the type. The test for P0_Null keeps an activity without a plan type
  // from matching a plan whose own type is P0_Null.
  for (const Ref<Base_plan> plan : listPlans)
    if (type != PlanType::P0_Null && plan->GetPlanType() == type) return plan;
  return nullptr;
}

}  // namespace activities

/*
 * Gathers the ports of the single event games and shops under one port. Incoming data is led by
 * name to a member and its loading method, so this port handles none of it itself. Other code
 * reaches the parts through the members, as in `planShop->baseActShop`. The end of the file links
 * kinds of activity to kinds of plan, so that a realm's plan can be found by its activity.
 */
#include "features/events/ports/Port_ActivityYY.h"

#include "features/events/games/Port_ExchangeActivity.h"
#include "features/events/games/Port_EyeGame.h"
#include "features/events/games/Port_GameEgg.h"
#include "features/events/games/snatchPorts.h"
#include "features/events/games/treasurePorts.h"
#include "features/events/games/wheel/Port_LuckyGameLog.h"
#include "features/events/plans/Port_PlanShop.h"
#include "features/events/plans/Port_Weekend.h"
#include "framework/PortLine.h"

namespace activities {

DESCRIBE("zelq.ui.port.weekend.Port_Weekend", Port_Weekend, void, LoadUserData);
// The names listed here are those that stand before the dot in the table below.
DESCRIBE("Port_ActivityYY", Port_ActivityYY, void, planSnatch, planSnatchLog, planShop, planLuckGameLog, planTreasure, planTreasureLog,
         gameEgg, exchangeActivity, weekend, eyegame);
// "planShop.LoadShopBase" means the method LoadShopBase of the member `planShop`. These are plain
// texts, so renaming a member or a loading method means changing its description and its entry
// here as well.
PORT(Port_ActivityYY, {122, "plan_cycle_pack", "weekend.LoadUserData"}, {152, "user_snatch", "planSnatch.LoadUserSnatch"},
     {153, "user_plan_snatch", "planSnatch.Load"}, {154, "user_plan_snatch_log", "planSnatchLog.Load"},
     {155, "my_plan_snatch_log", "planSnatchLog.LoadMy"}, {156, "base_plan_shop", "planShop.LoadShopBase"},
     {157, "user_plan_shop", "planShop.LoadActivityShop"}, {167, "user_plan_treasure", "planTreasure.Load"},
     {168, "user_plan_treasure_log", "planTreasureLog.Load"}, {170, "user_plan_exchange", "exchangeActivity.LoadUserActData"},
     {172, "EggFreshTime", "gameEgg.LoadRefreshTime"}, {173, "base_plan_egg", "gameEgg.LoadBaseData"},
     {174, "user_plan_egg_item", "gameEgg.LoadUserEggItem"}, {175, "user_plan_egg", "gameEgg.LoadUserData"},
     {175.1, "plan_recharge_pump", "eyegame.LoadData"});

// The parts are made together with the port, so code that has the port can use them without a null
// check.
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

// Clears the data of the parts but keeps the objects: `planShop`, for one, merely empties its
// containers and can be loaded again.
void Port_ActivityYY::Destroy() {
  planSnatch->Destroy();
  planSnatchLog->Destroy();
  planShop->Destroy();
  planLuckGameLog->Destroy();
  gameEgg->Destroy();
  exchangeActivity->Destroy();
}

// Four activities have a plan type of their own; the rest give P0_Null, which callers must take as
// "no plan".
PlanType Port_ActivityYY::ActivityType2PlanType(ActivityType at) {
  switch (at) {
    case ActivityType::Bank: return PlanType::P35_ActivityMoney;
    case ActivityType::SignWeek: return PlanType::P36_ActivitySign;
    case ActivityType::Picture: return PlanType::P37_ActivityPicture;
    case ActivityType::RankList: return PlanType::P38_ActivityRankList;
    default: return PlanType::P0_Null;
  }
}

// Returns the first plan of the matching type: RankList looks for P38_ActivityRankList. P0_Null is
// ruled out in the test, or an activity without a type would match a plan whose own type is
// P0_Null.
Ref<Base_plan> NewRealm::planOf(ActivityType at) {
  const PlanType type = Port_ActivityYY::ActivityType2PlanType(at);
  for (const Ref<Base_plan> plan : listPlans)
    if (type != PlanType::P0_Null && plan->GetPlanType() == type) return plan;
  return nullptr;
}

}  // namespace activities

// Holds the ports of the plans in the events hub.
#pragma once
#include "data/activities/Base_plan.h"
#include "framework/port.h"

namespace activities {

class Port_ExchangeActivity;
class Port_EyeGame;
class Port_GameEgg;
class Port_LuckyGameLog;
class Port_PlanShop;
class Port_PlanSnatch;
class Port_PlanSnatchLog;
class Port_planTreasure;
class Port_PlanTreasureLog;
class Port_Weekend;

// The ids of base_activity.
enum class ActivityType {
  Recharge = 1,
  Pay,
  Bank,
  SignWeek,
  SignDays,
  RunDisc,
  OneRMBGet,
  Action,
  Achieve,
  Share,
  BuyTimer,
  VipBagDay,
  MoneyBasin,
  Picture = 18,
  RankList
};

class Port_ActivityYY : public Port {
 public:
  Ref<Port_PlanSnatch> planSnatch;
  Ref<Port_PlanSnatchLog> planSnatchLog;
  Ref<Port_PlanShop> planShop;
  Ref<Port_LuckyGameLog> planLuckGameLog;
  Ref<Port_planTreasure> planTreasure;
  Ref<Port_PlanTreasureLog> planTreasureLog;
  Ref<Port_GameEgg> gameEgg;
  Ref<Port_ExchangeActivity> exchangeActivity;
  Ref<Port_Weekend> weekend;
  Ref<Port_EyeGame> eyegame;

  Port_ActivityYY();
  void Destroy() override;
  static PlanType ActivityType2PlanType(ActivityType at);
};

// The activity centre's plans, from the server's last reply. The centre's panels look up their plans here.
struct NewRealm {
  static inline List<Base_plan> listPlans;
  static Ref<Base_plan> planOf(ActivityType at);
};

}  // namespace activities

// Timed events: the running plans, the activities, and the player's records of both.
#pragma once
#include "data/activities/Base_activity.h"
#include "data/activities/Base_plan.h"
#include "data/activities/games.h"
#include "framework/port.h"
#include "net/api.h"

namespace activities {

// The buttons that list plans.
struct BasePlanButtonType {
  enum : int {
    NORMAL = -2,
    PLAN_ALL,
    PLAN_MONTH_SIGN,
    PLAN_SEVEN,
    PLAN_TRUSURE,
    PLAN_NEWSERVER,
    PLAN_LOGIN_GIFT,
    PLAN_RANKING_RECHARGE,
    PLAN_RANKING_COST,
    PLAN_OPEN_BOX,
    PLAN_RESEARCH,
    PLAN_MAGICCRYSTAL,
    PLAN_HEROALONE,
    PLAN_SIGNSELF,
    PLAN_TARGETREWARD,
    PLAN_LUCKRUN,
    PLAN_SECONDCHARGE,
    PLAN_ACTIVITYYY = 101,
    PLAN_ACTIVITIYFL,
    PLAN_ACTIVITIY_SP
  };
};

class Port_Activity : public Port {
 public:
  // --- plans
  List<Base_plan> listPlan;  // in order of first arrival
  Event<Ref<Base_plan>> OnAddNewPlan, OnRemoveOldPlan;
  Event<> OnBasePlanGet, onValueChangedUserPlan;
  void LoadBasePlan(const Json& plans);                              // all running plans; removes the others
  static List<Base_plan> LoadBasePlan_ONE_PANEL(const Json& plans);  // reads plans into a new list
  void LoadUserPlan(const Json& records);
  void LoadOpenPlanList(const Json& buttons);
  List<Base_plan> GetListBasePlan(int btntype) const;  // plans whose first button this is; PLAN_ALL: all plans
  Ref<Base_plan> GetListBasePlanByType(int type) const;
  bool IsPlanCanGetPrize(int pid) const;
  Ref<User_plan> GetUserPlan(int pid) const { return userPlan.find(pid); }
  bool IsOpen(int btntype) const;
  void ToApiOpenTab(int basePlanID, Reply then);

  // --- activities
  List<Base_activity> baseActivList;
  std::vector<Ref<Base_activityShop>> baseActShop;
  Ref<User_activityBank> userBank;
  Ref<User_activityAction> userActivityAction;
  int bankTime = 0;
  int newActivDays = -1;  // the last day of the events for new players, counted from the account's creation
  bool inSignActivity = false;
  Event<> onValueChanged;
  void Load(const Json& records);
  void LoadBaseList(const Json& rows);
  void LoadShopBase(const Json& rows);
  void LoadActivityShop(const Json& records) { userActShop.merge(records); }
  void LoadUserBank(const Json& record);
  void LoadUserActivityAction(const Json& record);
  void setNewActivDays(int days) { newActivDays = days; }
  Ref<Base_activity> activity(int id) const;  // searches baseActivList
  const List<User_activity>& GetDataAll() const { return queue; }
  Ref<User_activity> GetSection(int id) const { return queue.find(id); }
  Ref<User_activity> GetDataBuyType(bool _isRecharg) const;
  Ref<User_activityShop> GetUserShop(int aid) const;
  static Ref<Base_activity> baseAcitvity() { return Base_activity::table.find(8); }  // the event with the meals
  bool tipRedPointForSum(bool _isRecharg) const;
  bool GetBankPrize() const;
  bool GetActionStatus() const;  // a meal can be eaten now

  // --- the turntable and the random reward
  Ref<User_turntable> user_Turntable;
  bool isTurntable = false, isRandomReward = false;
  Event<> onTurntableChanged;
  Event<bool> onTurntableOpen, onRandomReward;
  void LoadTurntableData(const Json& record);
  void SetTurntableOpen(bool open) { onTurntableOpen(isTurntable = open); }
  void SetRandomRewardOpen(bool open) { onRandomReward(isRandomReward = open); }
  void ToApiGetAward(const Json& parameters, Callback<const Json&, const Json&> then);

 private:
  Records<User_activity, &User_activity::id> queue;
  Records<User_plan, &User_plan::pid> userPlan;
  Records<User_activityShop, &User_activityShop::id> userActShop;
  std::vector<int> openList;
};

}  // namespace activities

// Exchange events: their offers, how often the player has traded, and for which offers the player wants a reminder.
#pragma once
#include <map>

#include "data/activities/Base_plan.h"

namespace activities {

struct User_plan_Exchange : Object {
  int pid = 0, uid = 0;
  std::string getnum, status;  // for each offer, getnum has the number of trades, and status 1 for a reminder
  List<User_plan_ExchangeData> listUsers;
  void afterRead(const Json&);
};

struct ExchangeActivityData {
  Ref<User_plan_Exchange> userData;
  Ref<Base_plan> bp;
  std::string loadPic, info;
  List<Base_ExchangeActivity> listBaseExchangeAct;
};

class Port_ExchangeActivity : public Object {
 public:
  void LoadBaseData(const Ref<Base_plan>& bp);
  void LoadUserActData(const Json& value);
  void LoadUserData(const Json& record);
  ExchangeActivityData& GetExchangeActivitData(int id) { return dicExchange[id]; }
  const List<Base_ExchangeActivity>& GetListBaseExchangeData(int pid) { return dicExchange[pid].listBaseExchangeAct; }
  Ref<Base_ExchangeActivity> GetBaseExchangeData(int pid, int ind);
  Ref<User_plan_Exchange> GetUserPlanExchange(int pid) { return dicExchange[pid].userData; }
  Ref<User_plan_ExchangeData> GetUserPlanExchangeData(int pid, int index);
  bool IsCanExchange(const Base_ExchangeActivity& bea);
  bool GetIsRedStatus(int pid);

  // Both return a new `status`, with all reminders or one of them inverted. They don't store it: the server does.
  std::string SetRedStatus(int pid);
  std::string SetRedStatus(int pid, int index);
  void Destroy() { dicExchange.clear(); }

 private:
  std::map<int, ExchangeActivityData> dicExchange;
};

}  // namespace activities

// For a game that lights the dots of its timed plans by rules of its own. Today the server lights them: root/plan/btype_102/plan_301.
#pragma once
#include "ui/badges/Port_RedMessageV2.h"

struct Base_plan;

namespace events {

// A plan of the hub that he hasn't opened today.
struct Node_PlanBaseOnceCheck : Node_Red {
  Node_PlanBaseOnceCheck(std::string name, int pid) : Node_Red(std::move(name)), pid(pid) {}
  int pid;
  bool GetSelfRed() override;
};

// He hasn't opened the hub today.
struct Node_PlanClickOnceTime : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override;
};

struct Node_PlanPrizeGet : Node_Red {
  Node_PlanPrizeGet(std::string name, int pid) : Node_Red(std::move(name)), pid(pid) {}
  int pid;
  bool GetSelfRed() override;
};

struct Node_SevenDayGetPrize : Node_Red {
  using Node_Red::Node_Red;
  bool SetOpenSelf() override;
  bool GetSelfRed() override;
};

struct TreeCreate_Plan {
  static Ref<Node_Red> GetTreeByObject(const Base_plan& plan);  // plan_7/once
};
struct TreeCreateManager {
  static Ref<Node_Red> GetNodeTree(std::string_view name, const Base_plan& plan);  // null: nothing builds that kind
};

// A plan's nodes come and go with it.
void OnBasePlanGet(const Base_plan& plan);
void OnBasePlanRemove(const Base_plan& plan);
void OnBasePlanGet();  // the whole list has come

// Builds the whole branch anew: {"red": 0, "childs": [{"property": {"btntype": 101}, "childs": [{"red": 1, "property": {"pid": 7}}]}]}
void HandlerActivityRed(const Json& jd);

// What he has looked at today.
void OnOpenPlan();
bool OnClickPlanOnceTimes(int pid, int btntype);
bool GetPlanOneType(int pid);  // a look at it is due

}  // namespace events

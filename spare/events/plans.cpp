/*
 * Decides when the dots of timed plans light, and hangs their nodes under root/plan as plans
 * arrive and leave. The rule nodes answer GetSelfRed from the plan list, the server's flags and
 * two stored looks, planLook for the hub and planBaseLook for single plans. OnBasePlanGet writes a
 * plan's first time into planBaseLook, and GetPlanOneType compares it with the start of the day.
 * HandlerActivityRed takes the other way: it fills the same branch from a server message.
 */
#include "spare/events/plans.h"

#include "data/activities/Port_Activity.h"
#include "features/carnival/Port_Seven.h"
#include "services/Singleton.h"
#include "ui/badges/looks.h"

namespace events {

using activities::BasePlanButtonType, activities::Port_Activity;

namespace {

constexpr DayLook planLook{"planLook"};
// Names a JSON object whose members are times in seconds, under names such as plan_7.
constexpr std::string_view planBaseLook = "planBaseLook";

bool plansAreOpen() { return redV2()->IsOpen(BtnFuncCellType::y运营计划); }
Ref<Base_plan> sevenDayPlan() { return port<Port_Activity>()->GetListBasePlanByType(int(PlanType::P16_SevenDay)); }
std::string nodeOfPlan(int pid) { return "plan_" + text(pid); }

// The record has to begin as an empty object, since the functions below write nothing into one
// that is null.
const RedBranch planLooks{[](Port_RedMessageV2&, Node_Red&) {
  planLook.begin();
  beginLook(planBaseLook, "{}");
}};

}  // namespace

// --- rules

bool Node_PlanBaseOnceCheck::GetSelfRed() {
  if (!plansAreOpen()) return false;
  for (const Ref<Base_plan> plan : port<Port_Activity>()->GetListBasePlan(BasePlanButtonType::PLAN_ACTIVITYYY))
    if (plan->id == pid) return plan->IsOpen() && (GetPlanOneType(pid) || serverRed);
  return false;
}

bool Node_PlanClickOnceTime::GetSelfRed() {
  // Lit from the day whose start has reached the time stored for the hub.
  return plansAreOpen() && Singleton::dayZero() >= as<int>(Json(RedMessageDataManager::GetTempFromLocal(planLook.name)));
}

bool Node_PlanPrizeGet::GetSelfRed() { return plansAreOpen() && port<Port_Activity>()->IsPlanCanGetPrize(pid); }

// Closes the node by itself once the plan's end has passed, even while the plan is still listed.
bool Node_SevenDayGetPrize::SetOpenSelf() {
  const Ref<Base_plan> plan = sevenDayPlan();
  return redV2()->IsOpen(BtnFuncCellType::q七日狂欢) && plan && Singleton::curServerTime() < plan->TimeEnd();
}

// One tab with something to fetch is enough; the plan's own flag counts only after no tab did, and
// only at status 1.
bool Node_SevenDayGetPrize::GetSelfRed() {
  const Ref<Base_plan> plan = sevenDayPlan();
  if (!plan) return false;
  const Ref<carnival::Port_Seven> seven = port<carnival::Port_Seven>();
  for (const Ref<Base_seven>& tab : seven->GetBaseSeven(plan->id))
    if (seven->IsCanGetDayTab(seven->GetUserSeven(tab->id, plan->id))) return true;
  return plan->status == 1 && plan->red;
}

// --- nodes that come and go

Ref<Node_Red> TreeCreate_Plan::GetTreeByObject(const Base_plan& plan) {
  const Ref<Node_Red> node = make<Node_Red>(nodeOfPlan(plan.id));
  node->add<Node_PlanBaseOnceCheck>("once", plan.id);
  return node;
}

Ref<Node_Red> TreeCreateManager::GetNodeTree(std::string_view name, const Base_plan& plan) {
  return name == "basePlan" ? TreeCreate_Plan::GetTreeByObject(plan) : nullptr;
}

void OnBasePlanGet(const Base_plan& plan) {
  constexpr int planWithoutDot = 74;
  const Ref<Node_Red> root = redV2()->GetNodeRedFromRoot("root");
  if (!root) return;
  // This plan gets a branch of its own beside root/plan and leaves here, so it has neither a plan_
  // node nor a time in planBaseLook.
  if (plan.GetPlanType() == PlanType::P16_SevenDay) {
    root->add("seven")->add<Node_SevenDayGetPrize>("getPrize");
    return redV2()->AddCacheUpdate("seven");
  }
  if (plan.id == planWithoutDot || !plan.red) return;
  // A plan that is in the record keeps its time when it arrives again, so a repeated message
  // doesn't make it new.
  if (Json looks = storedLook(planBaseLook); !looks.isNull() && !looks.has(nodeOfPlan(plan.id))) {
    // One day back makes a new plan due at once: with a day start of 172800 it stores 86400, and
    // GetPlanOneType finds 172800 >= 86400.
    looks.set(nodeOfPlan(plan.id), Singleton::dayZero() - 86400);
    keepLook(planBaseLook, looks.dump());
  }
  root->add("plan")->AddNode(TreeCreate_Plan::GetTreeByObject(plan));
}

void OnBasePlanRemove(const Base_plan& plan) { redV2()->RemoveRedNode("root/plan/" + nodeOfPlan(plan.id)); }

void OnBasePlanGet() {
  redV2()->RemoveServerData(RedNodeType::Plan);
  redV2()->AddCacheUpdate("plan");
}

// Children without a pid are passed over, as no node name can be made for them.
static void UpdatePlanChild(const Json& button, Node_Red& nplan) {
  for (const Json& plan : button["childs"].items())
    if (plan["property"].has("pid")) nplan.add(nodeOfPlan(as<int>(plan["property"]["pid"])))->SetServerRed(plan["red"] == 1);
}

void HandlerActivityRed(const Json& jd) {
  const Ref<Node_Red> plans = redV2()->GetNodeRedFromRoot("root/plan");
  if (!plans) return;
  // Clearing first drops the buttons and plans that the new message doesn't name. The others come
  // back one level deeper than OnBasePlanGet hangs them, as btype_101/plan_7.
  plans->Clear();
  plans->SetServerRed(jd["red"] == 1);
  for (const Json& button : jd["childs"].items()) UpdatePlanChild(button, *plans->add("btype_" + button["property"]["btntype"].text()));
}

// --- looks

void OnOpenPlan() {
  const std::string until = RedMessageDataManager::GetFromLocal(planLook.name);
  // The first opening of a new day empties the times of single plans. The test needs the time of
  // the earlier look, so it stands before looked().
  if (!until.empty() && Singleton::dayZero() >= as<int>(Json(until))) keepLook(planBaseLook, "{}");
  planLook.looked();
  updateRed("root/plan");
}

bool OnClickPlanOnceTimes(int pid, int btntype) {
  Json looks = storedLook(planBaseLook);
  if (looks.isNull()) return false;
  if (const std::string member = format("btntype_{0}_plan_{1}", btntype, pid); looks.has(member))
    looks.set(member, Singleton::dayZero() + 86400);
  keepLook(planBaseLook, looks.dump());
  return true;
}

bool GetPlanOneType(int pid) {
  const Json from = storedLook(planBaseLook)[nodeOfPlan(pid)];
  // Anything but an int32 counts as not due, which covers a plan without a member in the record.
  return from.kind() == Json::int32 && Singleton::dayZero() >= as<int>(from);
}

}  // namespace events

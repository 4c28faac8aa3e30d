/*
 * Keeps the player's plans, activities, event shop, bank and turntable up to date from server
 * messages, and answers whether something waits to be collected. Most handlers merge by id or fill
 * an existing record, so references held by panels stay valid; the list of plans also drops what
 * the server no longer names. Events are raised after the data has changed. The red point checks
 * read this state together with the tables and the server's clock. At the end, the port answers
 * questions that other code asks without knowing it.
 */
#include "data/activities/Port_Activity.h"

#include <algorithm>
#include <ctime>

#include "data/OpenFunc.h"
#include "engine/core/answer.h"
#include "engine/core/clock.h"
#include "framework/PortLine.h"
#include "services/Singleton.h"

namespace activities {

DESCRIBE("Port_Activity", Port_Activity, void, bankTime, inSignActivity, LoadBasePlan, LoadUserPlan, LoadOpenPlanList, Load, LoadBaseList,
         LoadShopBase, LoadActivityShop, LoadUserBank, LoadUserActivityAction, setNewActivDays, LoadTurntableData, SetRandomRewardOpen);
PORT(Port_Activity, {25, "base_plan_list", "LoadBasePlan"}, {83, "banktime", "bankTime"}, {84, "user_activity", "Load"},
     {91, "base_activity_shop", "LoadShopBase"}, {92, "user_activity_shop", "LoadActivityShop"}, {93, "user_plan", "LoadUserPlan"},
     {94, "user_activity_bank", "LoadUserBank"}, {95, "user_activity_action", "LoadUserActivityAction"},
     {96, "newActivityDays", "setNewActivDays", "", "centre"}, {97, "open_plan_list", "LoadOpenPlanList"},
     {98, "base_activity", "LoadBaseList"}, {107, "planTruntable", "LoadTurntableData"},
     {108, "showRandomReward", "SetRandomRewardOpen(true)"}, {158, "inSignActivity", "inSignActivity(true)"});

// Fills the existing object instead of replacing it, so those who hold it see the new values.
template <class T> static void createOrUpdate(Ref<T>& record, const Json& from) {
  if (!record) record = make<T>();
  fill(*record, from);
}

template <class T> static Ref<T> eventOf(const List<T>& events, int id) {
  for (const Ref<T> event : events)
    if (event->id == id) return event;
  return nullptr;
}

// Updates the event with the row's id, or appends a new one. Two rows with one id end up as one
// event, with the later row's values on top.
template <class T> static Ref<T> mergeEvent(List<T>& events, const Json& row) {
  Ref<T> event = eventOf(events, as<int>(row["id"]));
  if (!event) events.add(event = make<T>());
  fill(*event, row);
  return event;
}

// --- plans

void Port_Activity::LoadBasePlan(const Json& plans) {
  // The message is the full list of running plans: ids collected here decide below which known
  // plans have to go.
  std::vector<int> running;
  for (const Json& plan : pieces(plans)) {
    running.push_back(as<int>(plan["id"]));
    // Raised for each plan in the message, including those that were known already, so listeners
    // must cope with repeats.
    OnAddNewPlan(mergeEvent(listPlan, plan));
  }
  // GetListBasePlan returns a separate list, so erasing from listPlan does not disturb this loop.
  // It also keeps the plan alive for OnRemoveOldPlan.
  for (const Ref<Base_plan> plan : GetListBasePlan(BasePlanButtonType::PLAN_ALL)) {
    if (std::ranges::count(running, plan->id)) continue;
    std::erase(listPlan.all, Ref<Object>(plan));
    OnRemoveOldPlan(plan);
  }
  // Comes last, so that listeners find the list complete and without ended plans.
  OnBasePlanGet();
}

// Builds a list for one panel; listPlan stays untouched and no event is raised.
List<Base_plan> Port_Activity::LoadBasePlan_ONE_PANEL(const Json& plans) {
  List<Base_plan> own;
  for (const Json& plan : pieces(plans)) mergeEvent(own, plan);
  return own;
}

// An unknown id gives false.
bool Port_Activity::IsPlanCanGetPrize(int pid) const {
  const Ref<Base_plan> plan = eventOf(listPlan, pid);
  return plan && plan->status == 1;
}

void Port_Activity::LoadUserPlan(const Json& records) {
  userPlan.merge(records);
  onValueChangedUserPlan();
}

void Port_Activity::LoadOpenPlanList(const Json& buttons) {
  openList.clear();
  for (const Json& button : buttons.items()) openList.push_back(as<int>(button["btntype"]));
}

bool Port_Activity::IsOpen(int btntype) const { return std::ranges::count(openList, btntype); }

List<Base_plan> Port_Activity::GetListBasePlan(int btntype) const {
  List<Base_plan> found;
  for (const Ref<Base_plan> plan : listPlan) {
    // Only the first entrance counts: a plan with entrances 3 and 5 is found for 3 but not for 5,
    // although IsBtnType(5) is true. Plans without entrances appear under PLAN_ALL alone.
    const std::vector<int> entrances = plan->btntypes();
    if (btntype == BasePlanButtonType::PLAN_ALL || (!entrances.empty() && entrances[0] == btntype)) found.add(plan);
  }
  return found;
}

// If several plans share the type, the first in the list wins; null if there is none.
Ref<Base_plan> Port_Activity::GetListBasePlanByType(int type) const {
  for (const Ref<Base_plan> plan : listPlan)
    if (plan->type == type) return plan;
  return nullptr;
}

void Port_Activity::ToApiOpenTab(int basePlanID, Reply then) { api("Plan.openTab", {{"pid", basePlanID}, {"red", 1}}, std::move(then)); }

// --- activities

void Port_Activity::Load(const Json& records) {
  for (const Json& record : pieces(records)) {
    queue.merge(record);
    // Raised after each record, so three records notify three times, and the first call sees only
    // the first of them merged.
    onValueChanged();
  }
}

void Port_Activity::LoadBaseList(const Json& rows) {
  // Unlike plans, activities that the message leaves out stay in the list.
  for (const Json& row : pieces(rows)) mergeEvent(baseActivList, row);
}

Ref<Base_activity> Port_Activity::activity(int id) const { return eventOf(baseActivList, id); }

void Port_Activity::LoadShopBase(const Json& rows) {
  baseActShop.clear();
  for (const Json& row : rows.items()) baseActShop.push_back(makeFrom<Base_activityShop>(row));
  // Orders the goods by type, and by id within a type.
  std::ranges::sort(baseActShop, {}, [](const Ref<Base_activityShop>& good) { return std::pair(good->type, good->id); });
}

void Port_Activity::LoadUserBank(const Json& record) { createOrUpdate(userBank, record); }
void Port_Activity::LoadUserActivityAction(const Json& record) { createOrUpdate(userActivityAction, record); }

// Null until the server has sent a record for recharging (aid 1) or spending (aid 2).
Ref<User_activity> Port_Activity::GetDataBuyType(bool _isRecharg) const {
  for (const Ref<User_activity> record : queue)
    if (record->aid == (_isRecharg ? 1 : 2)) return record;
  return nullptr;
}

Ref<User_activityShop> Port_Activity::GetUserShop(int aid) const {
  for (const Ref<User_activityShop> record : userActShop)
    if (record->aid == aid) return record;
  return nullptr;
}

// Tells whether an award for recharging or spending can be collected now. It needs the player's
// record, the activity's table row, and a time inside both periods. Then one step that is reached
// and not collected is enough: with 300 spent and steps at 100 and 500, the answer is true until
// the step at 100 is in gets.
bool Port_Activity::tipRedPointForSum(bool _isRecharg) const {
  const Ref<User_activity> record = GetDataBuyType(_isRecharg);
  const Ref<Base_activity> row = record ? Base_activity::table.find(record->aid) : nullptr;
  if (!row) return false;
  const int64_t now = Singleton::curServerTime();
  // The texts are in the realm's time; reading them in the device's zone would shift the periods
  // for players elsewhere.
  const auto at = IActivityData::realmTimer;
  // The show and close times themselves still count as inside, while the start and end times do
  // not.
  if (now < at(row->time_show) || now > at(row->time_close) || now <= at(row->time_s) || now >= at(row->time_e)) return false;
  return bool(Base_activitySum::table.first(
      [&](const Base_activitySum& step) { return step.aid == record->aid && !record->isGet(step.id) && step.sum <= record->sum; }));
}

bool Port_Activity::GetBankPrize() const { return userBank && std::ranges::count(userBank->status, "1"); }

// Tells whether a meal can be taken now, by comparing the time of day with each meal's period.
// False until both the player's record and the activity are there.
bool Port_Activity::GetActionStatus() const {
  if (!userActivityAction || !baseAcitvity()) return false;
  const auto now = time_t(wallTime());
  tm here{};
  localtime_r(&now, &here);
  // The device's time of day, corrected by how far its clock is from the server's. If the device
  // shows 12:00:00 and the server is 30 seconds ahead, this is 43200 + 30 = 43230.
  const int64_t sinceMidnight = Singleton::curServerTime() - now + 3600 * here.tm_hour + 60 * here.tm_min + here.tm_sec;
  for (size_t i = 0; i < userActivityAction->status.size(); ++i) {
    // The position in status is also the meal's key in the property: status[0] belongs to "0".
    const Json& meal = baseAcitvity()->propertyDataSeven()[text(i)];
    const std::string& state = userActivityAction->status[i];
    // Periods are in seconds since midnight, with both limits excluded. Only the states "0" and
    // "3" count.
    if (as<int>(meal["timeS"]) < sinceMidnight && sinceMidnight < as<int>(meal["timeE"]) && (state == "0" || state == "3")) return true;
  }
  return false;
}

// --- the turntable

void Port_Activity::LoadTurntableData(const Json& record) {
  // The first message creates the record and later ones update it, so the object stays the same
  // for those who hold it.
  createOrUpdate(user_Turntable, record);
  onTurntableChanged();
}

void Port_Activity::ToApiGetAward(const Json& parameters, Callback<const Json&, const Json&> then) {
  // Null parameters are sent as an empty object. The callback receives what was really sent next
  // to the reply, so that it can tell which request was answered.
  const Json sent = parameters.isNull() ? Json::members({}) : parameters;
  api(this, "PlanTurntable.getAward", sent, [sent, then](const Json& reply) { then(reply, sent); });
}

// Both answers cope with a port that does not exist yet: the month of signing then counts as not
// running, and a good is null, as it is for an unknown id.
static const Answer answersPlans[]{
    {signMonthRuns, [] { return port<Port_Activity>() && port<Port_Activity>()->inSignActivity; }},
    {activityShopGood,
     [](int id) -> Ref<Base_activityShop> {
       if (!port<Port_Activity>()) return nullptr;
       for (const Ref<Base_activityShop>& good : port<Port_Activity>()->baseActShop)
         if (good->id == id) return good;
       return nullptr;
     }},
};

}  // namespace activities

// The activity centre: events that run in rounds, such as signing in. It is opened with a tab's index in `controls`, or with nothing.
#include <algorithm>

#include "data/activities/Port_Activity.h"
#include "data/player/UserPort.h"
#include "features/events/PanelHost.h"
#include "features/events/pieces.h"
#include "features/events/ports/Port_ActivityYY.h"
#include "features/sign/ports.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/lists/TabController.h"
#include "ui/screens.h"

namespace events {
namespace {

using namespace activities;

// A tab: its activity, its panel, and the argument for the panel.
struct ActivityControl {
  ActivityType voID;
  const char* panel;
  // Handed to the panel when its tab is chosen. The two sums share one panel and differ only in
  // this value.
  bool with = true;

  Ref<Base_activity> data() const { return Base_activity::table.find(int(voID)); }
  // false sorts before true, so tabs with something new come first, and `sort` decides among
  // equals. data() must not be null here; isShown has checked that for the tabs in the list.
  std::pair<bool, int> order() const { return {!redV2()->IsActivityNewRed(int(voID)), data()->sort}; }
  bool isShown() const;
};

// A tab's position here is the index with which the screen is opened, so moving an entry changes
// where existing callers land.
constexpr ActivityControl controls[] = {
    {ActivityType::Recharge, "ActivityPanelSum"},     {ActivityType::Pay, "ActivityPanelSum", false},
    {ActivityType::Bank, "ActivityPanelBank"},        {ActivityType::SignWeek, "ActivityPanelSign"},
    {ActivityType::SignDays, "ActivityPanelSignMth"}, {ActivityType::OneRMBGet, "ActivityPanelSnatch"},
    {ActivityType::Action, "ActivityPanelAction"},    {ActivityType::Achieve, "ActivityPanelAchieve"},
    {ActivityType::BuyTimer, "ActivityPanelShop"},    {ActivityType::MoneyBasin, "ActivityTabTreasure"},
    {ActivityType::Picture, "ActivityPanelPicture"},  {ActivityType::RankList, "ActivityPanelRankList"}};

const char* dotOfTab(ActivityType tab) {
  switch (tab) {
    case ActivityType::Recharge: return "root/activity/sum_1";
    case ActivityType::Pay: return "root/activity/sum_2";
    case ActivityType::Achieve: return "root/activity/achieve";
    case ActivityType::MoneyBasin: return "root/activity/treasure";
    case ActivityType::Bank: return "root/activity/bank";
    case ActivityType::SignWeek: return "root/activity/signOpen";
    case ActivityType::SignDays: return "root/sign7";
    case ActivityType::Action: return "root/actionGet";
    case ActivityType::Picture: return "root/activity/puzzle";
    case ActivityType::RankList: return "root/activity/newRank";
    default: return "none";
  }
}

// Counts today: with newActivDays at 7, day 7 gives 1 and day 8 gives 0.
int daysLeft() { return port<Port_Activity>()->newActivDays - loadedPlayer()->CreateDay() + 1; }

// Returns whether the tab is shown. An activity with a kind of plan needs a running plan; the server must list any other activity.
bool ActivityControl::isShown() const {
  const Ref<Base_activity> listed = port<Port_Activity>()->activity(int(voID));
  const bool needsPlan = Port_ActivityYY::ActivityType2PlanType(voID) != PlanType::P0_Null;
  if (!data() || daysLeft() < 1 || (needsPlan ? !NewRealm::planOf(voID) : !listed)) return false;
  // A tab that rests on a plan may not be listed by the server, hence the test for null. With days
  // at 0, the end isn't checked.
  if (listed && listed->days > 0 && listed->IsEnd()) return false;
  if (voID == ActivityType::Bank) return port<Port_Activity>()->bankTime != 0;
  const Ref<User_sign> signing = port<sign::Port_sign>()->data;
  // The weekly sign-in goes after the seventh time, and stays hidden while its data isn't loaded.
  return voID != ActivityType::SignWeek || (signing && signing->weekSignNum < 7);
}

class Activity : public ViewController {
 public:
  Ref<Tabs> tabs;
  Ref<SceneObject> panelView;
  Ref<Text> txt_endTime;

  void OnBeforeShow() override {
    tabIndex = as<int>(GetPinelineData().json, -1);
    // With no earlier tabs, onPlans sorts by order() alone and, if nothing runs, says so instead
    // of saying that the events are over.
    shown.clear();
    ask({this, &Activity::onPlans});
  }
  void renew() override {  // plans may have ended or begun, and the player may have chosen another tab
    ask({this, [this](const Json& reply) {
           // Read when the reply arrives, so a tab chosen in the meantime counts. The place among
           // the shown tabs is turned into an index in `controls`, because places shift when a tab
           // goes. As size_t, a negative choice fails the test too.
           if (size_t(tabs->chosen) < shown.size()) tabIndex = int(shown[size_t(tabs->chosen)] - controls);
           onPlans(reply);
         }});
  }
  void OnBeforeHide() override {
    host.CloseAllPanel();
    cancelAll();
  }

  void onClickTopTab(int place) {
    if (size_t(place) >= shown.size()) return;
    const ActivityControl& control = *shown[size_t(place)];
    // Tabs that share a panel don't rebuild it; it only gets the new argument.
    if (!host.holds(control.panel)) host.put(control.panel, panelView);
    host.give(control.with);
    after(
        .05, [this] { scrollToChosen(*tabs); }, Clock::real);
    refreshPlanDots();
  }
  void onClickClose() { CloseUI("Activity"); }

 private:
  void ask(Reply then) { api(this, "PlanNew.getData", {{"btntype", int(BasePlanButtonType::PLAN_NEWSERVER)}}, std::move(then)); }
  void onPlans(const Json& reply) {
    // Refilled before isShown is asked below, since tabs with a kind of plan depend on it.
    NewRealm::listPlans.clear();
    for (const Ref<Base_plan> plan : Port_Activity::LoadBasePlan_ONE_PANEL(reply["list"]))
      if (!plan->btntypes().empty() && plan->btntypes()[0] == BasePlanButtonType::PLAN_NEWSERVER) NewRealm::listPlans.add(plan);
    // Keeps the old tabs for the message and the sorting, while `shown` starts empty.
    const auto before = std::exchange(shown, {});
    for (const ActivityControl& control : controls)
      if (control.isShown()) shown.push_back(&control);
    if (shown.empty()) {
      tip()->ViewSys(say(before.empty() ? "Events/noneRuns" : "Events/newRealmOver"));
      return onClickClose();
    }
    std::ranges::stable_sort(shown, {}, [&before](const ActivityControl* control) {  // tabs that are already shown keep their places
      // The first key is the tab's old place. If bank and shop were shown and bank has gone, shop
      // has 1 and a new tab 2, so new ones go to the end. On the first showing every tab has 0,
      // and order() decides.
      return std::pair(std::ranges::find(before, control) - before.begin(), control->order());
    });
    showTabs();
    every(20, &Activity::updataTime, 0, Clock::real);
  }

  void showTabs() {
    std::vector<std::string> names;
    for (const ActivityControl* control : shown) names.push_back(control->data()->name);
    setSideTabs(*tabs, names);
    for (int i = 0; i < std::ssize(shown); ++i) {
      const ActivityControl* control = shown[size_t(i)];
      tabs->tab(i)->object().name = text(control - controls);
      const Ref<Base_plan> plan = NewRealm::planOf(control->voID);
      // The tab has two dots, its own and its plan's, joined by a comma. Without a plan the second
      // path ends in plan_0.
      redDot(tabs->tab(i), format("{0},root/plan/btype_3/plan_{1}", dotOfTab(control->voID), plan ? plan->id : 0));
    }
    const auto wanted = std::ranges::find_if(shown, [this](const ActivityControl* control) { return control - controls == tabIndex; });
    // The player is told only if a certain tab was wanted. In both cases the first tab opens
    // instead.
    if (tabIndex >= 0 && wanted == shown.end()) tip()->ViewSys(say("Events/ended"));
    tabs->set(wanted == shown.end() ? 0 : int(wanted - shown.begin()));
  }

  void updataTime() {
    setText(txt_endTime, daysLeft() > 0 ? say("Events/daysLeft", daysLeft()) : say("Events/newRealmOver"));
    // After the last day isShown refuses every tab, so the renewed list is empty and onPlans
    // closes the screen with a message.
    if (daysLeft() < 1) renew();
  }

  PanelHost host;
  std::vector<const ActivityControl*> shown;
  int tabIndex = -1;  // the tab to open; -1: the first
};

}  // namespace

DESCRIBE("zelq.ui.activity.Activity", Activity, ViewController, tabs, panelView, txt_endTime, onClickTopTab, onClickClose);

}  // namespace events

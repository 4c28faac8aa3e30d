/*
 * Loads the running plans of one mode, lists them in the side menu, and shows the chosen plan
 * beside it or as a view on top. OnBeforeShow keeps the request in wanted, then enter empties the
 * page and GetData asks for the list. The first list that arrives goes through onList to
 * openWanted, and later lists renew the menu and the plan of the open panel. The menu, the panel
 * and the listeners share shown, and a click is looked up by index in entries. So showMenu has to
 * run again after plans or shown changes.
 */
#include "features/events/hub/ActivityYYController.h"

#include "data/activities/Port_Activity.h"
#include "data/search.h"
#include "engine/core/log.h"
#include "features/events/pieces.h"
#include "features/gifts/ports.h"
#include "framework/GlobalData.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/lists/TabController.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/WhenHidden.h"
#include "ui/views/openings.h"

namespace events {

using namespace activities;

DESCRIBE("zelq.ui.activityplan.ActivityYYController", ActivityYYController, ViewController, txtTitle, menu, modes, contentPanel, GetData,
         OnClickPanel, OnClickMenu, OnClickMode, OnClickCentre, OnClickCloseUI);

// Modes are numbered from here without gaps: tab 0 is firstMode, tab 2 is firstMode + 2.
constexpr int firstMode = BasePlanButtonType::PLAN_ACTIVITYYY;

// Returns a plan's panel: the one that "jump" names, or else the one for its type.
static std::string panelOf(const Base_plan& plan) {
  if (!plan.jump.empty()) return plan.jump;
  switch (plan.GetPlanType()) {
    case PlanType::P4_GetPrize: return "ActivityPlanPanelSnatch";
    case PlanType::P5_LimitShop: return "ActivityPlanPanelShop";
    case PlanType::P6_DaySign: return "ActivityPanelSignMth";
    case PlanType::P8_LuckySpin: return "LuckyGameController";
    case PlanType::P11_Bank: return "ActivityPlanPanelTreasure";
    case PlanType::P12_Egg: return "ActivityYYEggGame";
    case PlanType::P16_SevenDay:
    case PlanType::P18_SevenDaySmall: return "ActivityCrazy";
    case PlanType::P17_LimitGift: return "LimitGiftPanel";
    case PlanType::P27_ExchangeActivity: return "ExchangeActivityController";
    case PlanType::P31_ActivityYYNotice: return "ActivityYYNoticeController";
    case PlanType::P32_ActivityPlan: return "ActivityYYActivityPlan";
    case PlanType::P33_DailyRecharge: return "ActivityYYDailyRecharge";
    case PlanType::P34_DailyGift: return "ActivityYYDailyGift";
    case PlanType::P42_ActivityLinkReserch: return "ActivityYY_LinkReserch";
    case PlanType::P43_Weekend: return "ActivityYYWeekendController";
    case PlanType::P46_EyeGame: return "EyeGameController";
    default: return "ActivityYYPanelSum";
  }
}

// True only if the type alone decides where the plan goes. A plan with a jump gets no special
// treatment for its type, even if the type is P17_LimitGift.
static bool isRouted(const Base_plan& plan, PlanType type) { return plan.jump.empty() && plan.GetPlanType() == type; }

// Returns the view that a plan opens on top of the hub. "": it has a panel beside the menu instead.
static std::string viewOf(const Base_plan& plan) {
  if (isRouted(plan, PlanType::P13_SpinGame)) return "ActivTurnDisc";
  // A jump to a view that the packaged data marks as "part" fits beside the menu, so it counts as
  // a panel and the result is empty.
  return plan.jump.empty() || packagedData("views/" + plan.jump)["kind"] == "part" ? "" : plan.jump;
}

// --- the list

void ActivityYYController::OnBeforeShow() {
  wanted = GetPinelineData();
  // The plan is looked up among those already loaded, without a new request. An id that isn't
  // listed changes nothing.
  if (Instance.get() == this && as<int>(wanted.json)) return OnClickPanel(as<int>(wanted.json));  // a jump within the hub
  Instance = this;
  const Ref<ActivitYYOpenData> opening = wanted.as<ActivitYYOpenData>();
  enter(opening && opening->activityOpenType ? opening->activityOpenType : firstMode);
}

// Starts a mode from nothing. plans and shown are emptied before showMenu, so the menu holds no
// plan of the last mode while the request runs. With _firstEnter false, the next list goes to
// openWanted.
void ActivityYYController::enter(int mode) {
  constexpr TextId titles[] = {"Events/festivals", "Events/rewards", "Events/bargains"};
  curPlanType = mode;
  _firstEnter = false;
  modes->chosen = mode - firstMode;
  // A mode outside the three titles, such as firstMode + 3, leaves the title as it was.
  if (modes->chosen >= 0 && modes->chosen < std::ssize(titles)) {
    setText(txtTitle, say(titles[modes->chosen]));
    MainTopBtn::setTitleName("ActivityYY", say(titles[modes->chosen]));
  }
  plans.clear();
  shown = {};
  host.CloseAllPanel();
  showMenu();
  GetData();
}

void ActivityYYController::OnClickMode(int index) {
  if (firstMode + index == curPlanType) return;
  // What the player first asked for belongs to the mode being left, so it must not be applied to
  // the new one.
  wanted = {};
  enter(firstMode + index);
}

void ActivityYYController::GetData() {
  // The mode is captured by value: a reply that comes after the player has changed mode no longer
  // equals curPlanType and is dropped.
  api(this, "Plan.open", {{"btnType", curPlanType}}, [this, mode = curPlanType](const Json& reply) {
    if (mode == curPlanType) onList(reply);
  });
}

void ActivityYYController::onList(const Json& reply) {
  const List<Base_plan> running = Port_Activity::LoadBasePlan_ONE_PANEL(reply["list"]);
  // Past this line the list has at least one plan, which openWanted relies on when it takes
  // plans[0].
  if (running.empty()) return tip()->ViewSys(say("Events/ended"));
  // Plans are compared by id, because the new list doesn't have to hold the same objects as the
  // old one.
  const Ref<Base_plan> standing = firstWhere(running, [this](const Base_plan& plan) { return shown.plan && plan.id == shown.plan->id; });
  // enter clears shown, so the list that it asks for can't end up in this branch again before a
  // plan has been shown.
  if (shown.plan && !standing) {  // it ended while the page was open
    tip()->ViewSys(say("Events/ended"));
    wanted = {};
    return enter(curPlanType);
  }
  plans = running;
  showMenu();
  if (!_firstEnter) _firstEnter = openWanted();
  else if (standing) tellPanel(standing);
}

// Opens the plan that the player came for. False: try again with the next list.
bool ActivityYYController::openWanted() {
  // A plain value that doesn't read as a number other than 0 is taken as the word for a kind of
  // plan.
  if (wanted.json.plain() && !as<int>(wanted.json)) return openKind(wanted.json.text());
  const Ref<ActivitYYOpenData> opening = wanted.as<ActivitYYOpenData>();
  const int planId = opening ? opening->OpenID : as<int>(wanted.json);
  OnClickPanel(planId);
  // Decides what happens if the plan wasn't found. With an ActivitYYOpenData, OpenID 0 opens the
  // first plan, but OpenID 12 leaves only the menu. With a bare number, 12 falls back to the first
  // plan, and -1 leaves only the menu.
  const bool beginsAtTop = opening ? planId < 1 : planId != -1;
  if (!shown.plan && beginsAtTop) open(plans[0]);
  return true;
}

// Opens the first plan of the kind that the word names. An unknown word, or a kind with no running
// plan, returns true, so it isn't tried again. A plan that hasn't begun returns false, and onList
// tries again with the next list.
bool ActivityYYController::openKind(const std::string& word) {
  struct Kind {
    std::string_view word;
    PlanType type;
    TextId missing;
  };
  constexpr Kind kinds[] = {{"luckyGame", PlanType::P8_LuckySpin, "Events/notBegun"},
                            {"TurnDisc", PlanType::P13_SpinGame, "Events/notBegun"},
                            {"snatch", PlanType::P4_GetPrize, "Events/nothingOffered"},
                            {"limitShop", PlanType::P5_LimitShop, "Events/nothingOffered"}};
  const Kind* kind = std::ranges::find(kinds, word, &Kind::word);
  if (kind == std::end(kinds)) return true;
  for (const Ref<Base_plan> plan : plans) {
    if (plan->GetPlanType() != kind->type) continue;
    const bool begun = Singleton::curServerTime() >= as<int>(plan->time_s);
    begun ? open(plan) : tip()->ViewSys(say("Events/notBegun"));
    return begun;
  }
  tip()->ViewSys(say(kind->missing));
  return true;
}

// --- the menu

void ActivityYYController::showMenu() {
  // names and entries grow in step, so that tab i stands for entries[i]. With plans A, B and C,
  // where B is the shown gift plan with two gifts, the lines are A, B, gift 0, gift 1, C.
  std::vector<std::string> names;
  entries.clear();
  for (const Ref<Base_plan> plan : plans) {
    entries.push_back({plan});
    names.push_back(plan->name);
    if (!shown.plan || shown.plan->id != plan->id || !isRouted(*plan, PlanType::P17_LimitGift)) continue;
    for (int gift = 0; gift < std::ssize(port<gifts::Port_LimitGift>()->GetListUserChargetGift()); ++gift) {
      entries.push_back({plan, gift});
      names.push_back(say("Events/giftEntry", gift + 1));
    }
  }
  setSideTabs(*menu, names);
  menu->chosen = -1;
  for (int i = 0; i < std::ssize(entries); ++i) {
    const Entry& entry = entries[size_t(i)];
    // The last match wins. With shown.gift 1, the plan's own line (-1), gift 0 and gift 1 all
    // match, and gift 1 stays chosen. If only gift 0 is left, the choice falls back to it. For
    // other plans shown.gift is -1, so only their own line matches.
    if (shown.plan && shown.plan->id == entry.plan->id && entry.gift <= shown.gift) menu->chosen = i;
    menu->tab(i)->object().name = text(entry.plan->id);  // not the tab's position, which changes with the running plans
    const char* also = PlanType(entry.plan->type) == PlanType::P6_DaySign ? ",root/sign7" : "";  // the monthly sign-in has its own dot
    redDot(menu->tab(i), entry.gift < 0 ? format("root/plan/btype_{0}/plan_{1}{2}", curPlanType, entry.plan->id, also) : "");
  }
}

void ActivityYYController::OnClickMenu(int index) {
  // This is a copy because open and showMenu clear entries, which would leave a reference
  // dangling.
  const Entry entry = entries[size_t(index)];
  if (entry.gift >= 0) {
    shown = entry;
    host.tell("OnClickChangePage", entry.gift);
    return;
  }
  weakNext("ActivityYYCell" + text(entry.plan->type));
  if (!shown.plan || shown.plan->id != entry.plan->id) open(entry.plan);
  else showMenu();
}

void ActivityYYController::OnClickCentre() { OpenUI("Activity"); }
void ActivityYYController::OnClickCloseUI() { CloseUI("ActivityYY"); }

// --- the panels

void ActivityYYController::OnClickPanel(int planId) {
  for (const Ref<Base_plan> plan : plans)
    if (plan->id == planId) open(plan);
}

void ActivityYYController::open(const Ref<Base_plan>& plan) {
  // The mode travels with the plan: ActivityPlanFight reads it to lead the player back here after
  // a battle.
  plan->mainBtnType = curPlanType;
  const bool isGifts = isRouted(*plan, PlanType::P17_LimitGift);
  if (!viewOf(*plan).empty()) openView(plan);
  else if (isGifts && !port<gifts::Port_LimitGift>()->IsOpen()) tip()->ViewSys(say("Events/nothingOffered"));
  else showPanel(plan);
  // Runs after the choice, since it reads shown. If the gifts aren't on offer, shown is unchanged
  // and the mark returns to the plan shown before.
  showMenu();
  after(
      .05, [this] { scrollToChosen(*menu); }, Clock::real);
}

void ActivityYYController::openView(const Ref<Base_plan>& plan) {
  // If no panel is up yet, the first plan that has one is put behind the view. showPanel sets
  // shown.plan, which stops the loop from showing another.
  for (const Ref<Base_plan> behind : plans)
    if (!shown.plan && viewOf(*behind).empty()) showPanel(behind);
  // When the opened view is hidden again, the list is loaded anew, as the plans may have changed
  // meanwhile.
  const Loaded listen{this, [this](const Ref<SceneObject>& page) {
                        page->getOrAdd<WhenHidden>()->then = {this, &ActivityYYController::GetData};
                      }};
  OpenUI(viewOf(*plan), {.data = plan, .callBack = listen});
}

void ActivityYYController::showPanel(const Ref<Base_plan>& plan) {
  shown = {plan, isRouted(*plan, PlanType::P17_LimitGift) ? 0 : -1};
  host.put(panelOf(*plan), contentPanel);
  Event<>& offersChanged = port<gifts::Port_LimitGift>()->OnValueChanged;
  // The old listener goes first. Otherwise each visit to the gift plan would add one more, and it
  // would still run after another plan is chosen.
  offersChanged.removeAll(this);
  if (shown.gift == 0)
    offersChanged.add(this, [this] {  // the menu lists only the gifts that are left
      const auto listed = std::ranges::count_if(entries, [](const Entry& entry) { return entry.gift >= 0; });
      const auto left = std::ssize(port<gifts::Port_LimitGift>()->GetListUserChargetGift());
      // Only a change in the number of gifts matters. With 3 listed and 2 left, the choice goes
      // back to gift 0 and the menu is rebuilt. With none left, the mode is entered afresh.
      if (listed == left || shown.gift < 0) return;
      shown.gift = 0;
      if (left) return showMenu();
      wanted = {};
      enter(curPlanType);
    });
  tellPanel(plan);
}

// Gives the panel its plan. An open panel keeps what is chosen on it.
void ActivityYYController::tellPanel(const Ref<Base_plan>& plan) {
  // Only the plan is replaced: shown.gift stays, so a renewed list doesn't change the chosen gift.
  shown.plan = plan;
  const auto here = make<ActivitYYOpenData>();  // for the way back from a screen that the panel leads to
  here->OpenID = plan->id;
  here->activityOpenType = curPlanType;
  MainTopBtn::AddVoToBackView("ActivityYY", Any(here));

  if (isRouted(*plan, PlanType::P27_ExchangeActivity)) {  // this panel needs the plan that the request returns
    const auto give = [this, plan](const Json& reply) {
      // Objects are compared here, not ids: the reply is dropped if the panel has been given
      // another plan object since, even one with the same id.
      if (shown.plan == plan && reply.has("base_plan")) host.give(Any(makeFrom<Base_plan>(reply["base_plan"])));
    };
    return port<Port_Activity>()->ToApiOpenTab(plan->id, {this, give});
  }
  const bool isGiven = host.give(Any(plan));
  if (!isGiven && !plan->jump.empty())
    logError(plan->jump + " has no operation SetData that takes its plan: it shows nothing of the event");
}

}  // namespace events

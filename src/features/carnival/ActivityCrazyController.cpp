/*
 * Runs an event page split into days, each with tabs of tasks or offers. GetUpdateData asks the
 * server; when the answer arrives, GetData settles the day, draws the boxes and the hero, and
 * calls SelectTab, which fills one of two panels and then the dots and ranks. bSevenActivity tells
 * the event with days of its own from a plan handed in through SetData, and isRanked adds the
 * rankings. baseData, pageInt and selectTabIndex carry the state between these steps, so they are
 * set before a request goes out.
 */
#include "features/carnival/ActivityCrazyController.h"

#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/popups/awards.h"
#include "ui/popups/pieces.h"
#include "ui/views/openings.h"

namespace carnival {

DESCRIBE("zelq.ui.seven.ActivityCrazyController", ActivityCrazyController, ViewController, btnTab, tabController, sliderBoxsController,
         isRanked, obj_heroModel, heroModels, txtHero, obj_rank, obj_rank_right, txt_day_score, txt_rank, txt_rank_btn, txt_rank_total,
         btnDayRanking, txtFlock, txtEach, txtTime, txtName, txtInfo, activityCrazyPanelO, activityCrazyPanelT, OnChangeDay, SelectTab,
         SetData, OnClickCallback, OnClickLook, OnClickOpenDayRanking, OnClickOpenTotalRanking);
DESCRIBE("UserRankListData", UserRankListData, void, days, num, rank);

static Ref<activities::Port_Activity> plans() { return port<activities::Port_Activity>(); }

// A tab without a record yields a blank one instead of null, so callers can read gets and sum
// straight away.
Ref<User_seven> ActivityCrazyController::recordOf(const Base_seven& tab) const {
  const Ref<User_seven> record = port<Port_Seven>()->GetUserSeven(tab.id, tab.pid);
  return record ? record : make<User_seven>();
}

bool ActivityCrazyController::hasEnded() const { return baseData->TimeEnd() < Singleton::curServerTime(); }

// --- requests

void ActivityCrazyController::SetData(const Ref<Base_plan>& plan) {
  // Must come before OnClickChangePage, because GetUpdateData picks its request by this flag.
  bSevenActivity = false;
  OnClickChangePage(pageInt, plan, selectTabIndex);
}

void ActivityCrazyController::OnBeforeShow() {
  const Ref<ActivityCarzyCtrl_VO> opening = GetPinelineData().as<ActivityCarzyCtrl_VO>();
  bSevenActivity = !opening || opening->isBigSeven;
  renew();
}

void ActivityCrazyController::OnClickChangePage(int day, const Ref<Base_plan>& plan, int tab) {
  // Pages count from 1, so a day of 0 or -1 becomes 1.
  pageInt = std::max(day, 1);
  baseData = plan;
  selectTabIndex = tab;
  GetUpdateData();
}

void ActivityCrazyController::GetUpdateData() {
  const int bigKind = int(isRanked ? PlanType::P47_ActivityCrazy : PlanType::P16_SevenDay);
  // The kind is fixed when the request is sent, as baseData and bSevenActivity may have changed by
  // the time the answer comes.
  const Reply arrived{this, [this, kind = bSevenActivity || !baseData ? bigKind : baseData->type](const Json& reply) {
                        // An answer without my_rank_list keeps the old ranks; one with an empty
                        // list clears them.
                        if (reply.has("my_rank_list")) listUserRanks.clear();
                        for (const Json& line : reply["my_rank_list"].items()) listUserRanks.push_back(makeFrom<UserRankListData>(line));
                        // The plan is looked up anew by its kind, so one that has replaced the old
                        // plan is taken over. If there is none, the player is told that the event
                        // has ended, and the view closes unless the plan was handed in.
                        if (const Ref<Base_plan> plan = plans()->GetListBasePlanByType(kind)) {
                          baseData = plan;
                          GetData();
                          if (bSevenActivity) updateRed("root/" + badgeName());
                          return;
                        }
                        tip()->ViewSys(say("Events/ended"));
                        if (bSevenActivity) view->Close();
                      }};
  if (bSevenActivity) api("PlanSevenAct.open", isRanked ? Json{{"type", bigKind}} : Json::members({}), arrived);
  else if (baseData) plans()->ToApiOpenTab(baseData->id, arrived);
}

// The caller's then runs before the gains are shown. A show_awards text in the reply takes the
// place of the usual showGained.
void ActivityCrazyController::claim(int tab, int line, int pid, Callback<> then) {
  api(this, "PlanSevenAct.getAward", {{"id", tab}, {"index", line}, {"pid", pid}}, [then](const Json& reply) {
    then();
    reply.has("show_awards") ? tip()->ViewAwardList(reply["show_awards"].text()) : void(showGained(reply));
  });
}

// --- days and tabs

void ActivityCrazyController::GetData() {
  const std::vector<Ref<Base_seven>>& tabs = port<Port_Seven>()->GetBaseSeven(baseData->id);
  if (tabs.empty()) return;
  // The day of the last tab counts as the newest open day, so the tabs must come in order of days.
  // A page on the newest day follows it: when openDay goes from 3 to 4, page 3 becomes 4, but page
  // 2 stays. If openDay falls back to 1, page 5 becomes 1.
  const int before = std::exchange(openDay, bSevenActivity ? tabs.back()->days : 0);
  const bool isOver = openDay > 0 && pageInt > openDay;                              // the carnival with rankings starts again each Monday
  if (pageInt == -1 || pageInt == before || isOver) pageInt = std::max(openDay, 1);  // today's page moves on with the day
  show(btnTab, bSevenActivity);
  for (int i = 0; i < std::ssize(btnTab->names); ++i) btnTab->tab(i)->alpha = i < openDay ? 1 : .4f;
  if (btnTab->chosen != pageInt - 1) btnTab->set(pageInt - 1);
  countdown(txtTime, baseData->notime ? 0 : baseData->TimeEnd(), renewsPage,
            [](int64_t left) { return left > 0 ? say("Time/endsIn", Func::FormatTimeLeast(left)) : say("Events/ended"); });
  setText(txtName, baseData->name);
  showBoxes();
  showHero();
  SelectTab(selectTabIndex);
}

void ActivityCrazyController::OnChangeDay(int index) {
  if (!baseData || index + 1 == pageInt) return;
  // Indexes start at 0 and days at 1. With openDay 3, index 2 is day 3 and opens, while index 3 is
  // refused and the bar is set back to the page still shown.
  if (index >= openDay) {
    tip()->ViewSys(say("Carnival/dayToCome"));
    return btnTab->set(pageInt - 1);
  }
  pageInt = index + 1;
  SelectTab(selectTabIndex);
}

void ActivityCrazyController::SelectTab(int index) {
  const std::vector<Ref<Base_seven>> tabs =
      baseData ? port<Port_Seven>()->tabsOfDay(pageInt, baseData->id) : std::vector<Ref<Base_seven>>();
  if (tabs.empty()) return;
  // Days can differ in their number of tabs: index 4 on a day with 3 tabs becomes 2.
  selectTabIndex = std::min(index, int(tabs.size()) - 1);
  std::vector<std::string> names;
  for (const Ref<Base_seven>& tab : tabs)
    names.push_back(bSevenActivity && isComplete(*tab) ? say("Carnival/tabDone", tab->name) : tab->name);
  if (names != tabController->names) tabController->setNames(names);
  if (tabController->chosen != selectTabIndex) tabController->set(selectTabIndex);
  const Ref<Base_seven> tab = tabs[size_t(selectTabIndex)];
  show(activityCrazyPanelT, tab->type == offers);
  show(activityCrazyPanelO, tab->type != offers);
  if (tab->type == offers) {
    showOffers(tab);
    seeOffers(*tab);
  } else showTasks(tab);
  if (bSevenActivity) showBadges();
  // The dots are drawn at once and again after the next update of the red nodes, since isRed
  // depends on them.
  if (bSevenActivity && redV2()) redV2()->OnAfterUpdateNode.addOnce(this, &ActivityCrazyController::showBadges);
  showRanks();
}

bool ActivityCrazyController::isComplete(const Base_seven& tab) const {
  const Ref<User_seven> record = recordOf(tab);
  // Tasks are complete when each entry is 2, so 2, 2, 1 is not. An empty list is ruled out first,
  // because its count of 0 would equal its size.
  if (tab.type != offers) return !record->gets.empty() && std::ranges::count(record->gets, "2") == std::ssize(record->gets);
  std::vector<std::string> limits;
  // The limit is the sixth piece of an offer's line. The lists are compared as text and in order,
  // so limits of 1 and 3 match only sums of 1 and 3.
  for (const std::string& line : linesOf(tab.property)) limits.push_back(pieceOf(line, 5, '#'));
  return limits == record->sum;
}

// --- red dots

std::string ActivityCrazyController::dayPath(int day) const { return format("root/{0}/{0}_day_{1}", badgeName(), day); }
// With a badgeName of bells, tab 17 of day 3 gives root/bells/bells_day_3/bells_day_tab_17.
std::string ActivityCrazyController::tabPath(const Base_seven& tab) const {
  return format("{0}/{1}_day_tab_{2}", dayPath(tab.days), badgeName(), tab.id);
}

void ActivityCrazyController::showBadges() {
  const Ref<Port_Seven> seven = port<Port_Seven>();
  for (int i = 0; i < std::ssize(btnTab->names); ++i)
    dotOn(*btnTab->tab(i))->news = seven->IsCanGetDay(i + 1, baseData->id) || isRed(dayPath(i + 1));
  // Counts along tabsOfDay, the same order in which SelectTab set the names, so each dot lands on
  // its own tab.
  int place = 0;
  for (const Ref<Base_seven>& tab : seven->tabsOfDay(pageInt, baseData->id))
    dotOn(*tabController->tab(place++))->news = Port_Seven::IsCanGetDayTab(recordOf(*tab)) || isRed(tabPath(*tab));
}

void ActivityCrazyController::seeOffers(const Base_seven& tab) {
  // Without this check, a request would go out each time the tab is drawn, even with the dot gone.
  if (!isRed(tabPath(tab))) return;
  redV2()->GetNodeRedFromRoot(tabPath(tab))->SetServerRed(false);
  api("RedsNew.cancel", {{"key", badgeName() + "_day_tab"}, {"sid", tab.id}}, {}, false);
  updateRed("root/" + badgeName());
}

// --- the boxes

void ActivityCrazyController::showBoxes() {
  const Ref<User_plan_seven_box> progress = bSevenActivity ? port<Port_Seven>()->GetUserPlanSevenBox(baseData->id) : nullptr;
  const std::vector<std::string> lines = linesOf(baseData->property);
  std::vector<ChestBar::Step> steps;
  // steps.size() is read before the push, so it equals the index of the line and picks the
  // matching entry of gets. A line such as 100#i_5:2 makes a box at 100 with the picture for
  // i_5:2. Without progress there are no steps, and the info text is shown instead.
  for (const std::string& line : progress ? lines : std::vector<std::string>())
    steps.push_back({double(numberOf(line, 0, '#')), numberOf(progress->gets, int(steps.size())) == 2,
                     CommonCellData(Any(pieceOf(line, 1, '#'))).picture()});
  setText(txtInfo, steps.empty() ? baseData->info : "");
  setText(txtFlock, !progress ? "" : isRanked ? shortNumber(progress->num) : say("Carnival/bells", shortNumber(progress->num)));
  setText(txtEach, progress && !isRanked ? say("Carnival/bellEach") : "");
  sliderBoxsController->set(progress ? progress->num : 0, steps);
  show(sliderBoxsController, !steps.empty());
}

// Shows the main prize, a hero, in one of two later looks. A tap switches between them.
void ActivityCrazyController::showHero() {
  // The hero is the third piece of the first line: 100#i_5:2#p_37 gives p_37, and then 37.
  const int id = isRanked ? 0 : numberOf(pieceOf(pieceOf(baseData->property, 0, '\n'), 2, '#'), 1, '_');
  const Ref<Base_pet> hero = HeroTables::GetBasePetByID(id);
  show(obj_heroModel, bool(hero));
  // The same hero isn't set up again, so a refresh keeps the look that the player has switched to.
  if (!hero || std::exchange(shownHero, id) == id) return;
  showName(txtHero, hero->name, hero->quality - 1);
  int skin = 2;
  for (const Ref<HeroModel>& model : heroModels) model->UpdateUI(hero, skin++);
  OnClickLook(1);
}

void ActivityCrazyController::OnClickLook(int shown) {
  // Moves on from the look given: with two models, 1 leads to (1 + 1) % 2 = 0, and 0 leads to 1.
  // The call from showHero therefore starts with the first model.
  for (int i = 0; i < std::ssize(heroModels); ++i) show(heroModels[size_t(i)], i == (shown + 1) % std::ssize(heroModels));
}

void ActivityCrazyController::OnClickCallback(int box) {
  const Ref<User_plan_seven_box> progress = port<Port_Seven>()->GetUserPlanSevenBox(baseData->id);
  // 2 marks a claimed box, and a tap on it does nothing. A box that isn't ready only shows its
  // contents; a ready one is claimed, and then the page is loaded again.
  if (numberOf(progress->gets, box) == 2) return;
  if (!sliderBoxsController->ready(box)) return showBoxContents(pieceOf(linesOf(baseData->property)[size_t(box)], 1, '#'), "");
  api(this, "PlanSevenAct.getFlockAward", {{"id", baseData->id}, {"index", box}, {"pid", progress->pid}},
      [this](const Json& reply) { showGained(reply), GetUpdateData(); });
}

// --- the rankings

void ActivityCrazyController::showRanks() {
  show(obj_rank, isRanked);
  show(obj_rank_right, isRanked);
  // Looks up the player's line for a day, where day 0 feeds the total rank. Without a line it
  // returns a blank record, so the texts below need no test for null.
  const auto standing = [this](int day) {
    for (const Ref<UserRankListData>& line : listUserRanks)
      if (line->days == day) return line;
    return make<UserRankListData>();
  };
  const auto place = [&](int day) { return standing(day)->rank ? say("Festival/rank", standing(day)->rank) : say("Festival/notRanked"); };
  setText(txt_day_score, say("Festival/dayBought", pageInt, shortNumber(standing(pageInt)->num)));
  setText(txt_rank, place(pageInt));
  setText(txt_rank_btn, say("Festival/dayRanking", pageInt));
  setText(txt_rank_total, place(0));
}

void ActivityCrazyController::openRanking(int day) {
  const auto wanted = make<CrazyRankRechargeVo>();
  wanted->_bplan = baseData;
  wanted->day = day;
  OpenUI("ActivityCrazyRanking", {.parent = container(Layer::Top), .data = wanted, .isAdd = true});
}

}  // namespace carnival

/*
 * Draws a meal's row and passes clicks on to the screen that filled it. SetData stores the meal
 * and a claim callback, which the click handlers use later, so it must run before any click. The
 * row itself sends no request. The activity centre's panel supplies its own claims and reads its
 * statuses from Port_Activity, but listens to Port_actionGet to learn when to redraw.
 */
#include "features/events/stamina/meals.h"

#include "data/activities/Port_Activity.h"
#include "data/player/UserPort.h"
#include "features/events/pieces.h"
#include "services/Singleton.h"
#include "ui/blocks/CostLine.h"

namespace events {

using activities::Port_actionGet;
using activities::UserActionGet;

void UserBuyActionCell::SetData(const UserActionGet& meal, const std::string& title, Callback<> claim) {
  uaa = meal;
  OnClickCell = std::move(claim);
  setText(txt_time, title);
  sayPrice(txt_cost, "spar:" + text(meal.repickSpar),
           say("Events/missedMeal") + Func::MoneyItem2Icon("spar") + " " + text(meal.repickSpar));
  txt_act->setData(meal.award);
  txt_act->setGrey(meal.status == meal.taken);
  // Of these four exactly one is visible, as long as the status is one of the enum's values 0 to
  // 3.
  show(GetAct, meal.status == meal.served);
  show(ActResign, meal.status == meal.missed);
  show(Getted, meal.status == meal.taken);
  show(txtNoGet, meal.status == meal.later);
}

// Also starts the next wait, but only when it lets a click through. After one at second 100,
// clicks at 100 and 101 are refused and 102 passes.
bool UserBuyActionCell::isTooSoon() {
  if (Singleton::curServerTime() - time <= 1) return true;
  time = Singleton::curServerTime();
  return false;
}

void UserBuyActionCell::OnClickGetAction() {
  // Runs a copy, so that a SetData during the call can replace OnClickCell without destroying the
  // function being run.
  if (!isTooSoon()) Callback<>{OnClickCell}();
}

void UserBuyActionCell::OnClickReSign() {
  // Comes before isTooSoon(), so a player short of rubies doesn't start the wait.
  if (loadedPlayer()->spar < uaa.repickSpar)
    return tip()->ViewAnswerGo(say("Purse/askStore"), say("Popups/go"), {forever(), [] { OpenUI("VIP"); }});
  if (!isTooSoon()) tip()->ViewAnswer(say("Events/askMissedMeal", uaa.repickSpar, uaa.actionNum), OnClickCell);
}

namespace {

// The meals in the activity centre, which has a record and requests of its own for them.
class ActivityPanelAction : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<TableView> tbView;

  void setData() {
    // 8 is ActivityType::Action. The row is used without a check, so the table must contain it.
    banner->set(Base_activity::table.find(8)->name, say("Events/mealsInfo"), "meals");
    port<Port_actionGet>()->OnServerCallBack.addOnce(this, &ActivityPanelAction::setUserActivityAction);
    api(this, "Activity.getActionData", Json::members({}), &ActivityPanelAction::setUserActivityAction, false);
  }

 private:
  void setUserActivityAction() {
    const Ref<activities::Port_Activity> all = port<activities::Port_Activity>();
    if (!all->userActivityAction) return;
    const auto draw = [this](UserBuyActionCell& cell, const UserActionGet& meal, int) {
      const std::string title = say("Events/mealServed") + Func::dateFormat("h:m", meal.timeS) + "-" + Func::dateFormat("h:m", meal.timeE);
      cell.SetData(meal, title, {this, [this, meal] { getAction(meal); }});
    };
    // Shares mealsOf with the popup, but with the centre's own statuses and hours.
    showList<UserBuyActionCell>(tbView, activities::mealsOf(all->userActivityAction->status, all->baseAcitvity()->propertyDataSeven()),
                                draw);
  }
  void getAction(const UserActionGet& meal) {
    const auto served = [this, meal] { setUserActivityAction(), tip()->ViewAwardList(meal.award); };
    if (meal.status == meal.missed) api(this, "Activity.repick", {{"id", meal.index}}, served);
    else api(this, "Activity.getActionAwards", {{"id", meal.index}}, served);
  }
};

}  // namespace

DESCRIBE("UserBuyActionCell", UserBuyActionCell, void, txt_time, txt_cost, txtNoGet, txt_act, GetAct, ActResign, Getted, OnClickGetAction,
         OnClickReSign);
DESCRIBE("ActivityPanelAction", ActivityPanelAction, void, banner, tbView, setData);

}  // namespace events

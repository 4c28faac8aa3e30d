// The treasures: step by step the player puts rubies in and gets more back. A plan has one, and so has the activity centre.
#include "features/events/games/treasurePorts.h"

#include "data/activities/Port_Activity.h"
#include "engine/core/answer.h"
#include "engine/interface/sparks.h"
#include "features/events/games/common.h"
#include "features/town/hud/entries.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/blocks/CostLine.h"
#include "ui/blocks/needs.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace events {
namespace {

Ref<Base_plan> treasurePlan() {
  const List<Base_plan> plans = port<activities::Port_Activity>()->GetListBasePlan(activities::BasePlanButtonType::PLAN_TRUSURE);
  return plans.empty() ? nullptr : plans[0];
}

template <class Step> int lastStepOf(const List<Step>& steps) {
  int last = 0;
  for (const Ref<Step> step : steps) last = std::max(last, step->num);
  return last;
}

// One step, and the rubies that it returns.
class TreasureStep : public Component {
 public:
  Ref<Cell> cell;
  Ref<Text> txt_get;
};

class TreasurePanel : public Component {
 public:
  Ref<Image> hoard;
  Ref<TreasureStep> step;
  Ref<Text> txt_day, txt_num, txt_in, txt_get, txt_getInfo;
  Ref<SceneObject> obj_get;
  Ref<Button> btnEnter;

  virtual void onClickThrow() {}

 protected:
  template <class Step> void showSteps(const List<Step>& steps, const TreasureState& own);
  virtual bool mayThrow(bool tell) const { return stepsLeft > 0 || unmet(tell, "Games/offeringsMade"); }
  void showTimeLeft(int left) { setText(txt_day, left >= 0 ? Func::dateFormatDay(left) : say("Games/treasureTimeLeft", 0, 0)); }
  void showFind(const Ref<TreasureLog>& find) {
    setWinners(txt_getInfo, find ? say("Games/treasureWinner", plainName(find->name), wonText(find->content)) : "");
  }
  void pay(const char* request, const Json& parameters);

  Ref<TreasureDraw> currBase;  // the next step
  int stepsLeft = 0;
};

template <class Step> void TreasurePanel::showSteps(const List<Step>& steps, const TreasureState& own) {
  stepsLeft = std::max(0, lastStepOf(steps) - own.num);
  currBase = nullptr;
  showCopies(step, steps, [&](TreasureStep& shown, const Ref<Step>& row, int) {
    if (row->num == own.num + 1) currBase = row;
    shown.cell->picture = row->num <= own.num ? "items/chest-open" : "items/chest";
    shown.cell->quality = theme::Quality(std::clamp(row->num, 0, 5));
    shown.cell->state = row->num <= own.num ? Cell::taken : row->num == own.num + 1 ? Cell::chosen : Cell::normal;
    setText(shown.txt_get, shortNumber(row->obtain));
  });
  sparkle(hoard, stepsLeft > 0);
  needs(btnEnter, this, &TreasurePanel::mayThrow);
  setText(txt_num, text(stepsLeft));
  show(obj_get, bool(currBase));
  if (currBase) {
    sayPrice(txt_in, "spar:" + text(currBase->cost), shortNumber(currBase->cost));
    setText(txt_get, shortNumber(currBase->obtain));
  }
}

// Pays for the next step. The last one closes the page, but its result is still shown.
void TreasurePanel::pay(const char* request, const Json& parameters) {
  if (currBase && hasRubies(currBase->cost)) api(tip().get(), request, parameters, [](const Json& reply) { showGained(reply); });
}

// --- a plan's treasure

class ActivityPlanPanelTreasure : public TreasurePanel {
 public:
  void setData(const Ref<Base_plan>& plan) {
    basePlan = plan;
    api(this, "Plan.get", {{"pid", plan->id}, {"red", 1}}, &ActivityPlanPanelTreasure::begin, false);
  }

  void onClickThrow() override {
    if (isInit) pay("Plan.Add", {{"pid", basePlan->id}});
  }

 private:
  void begin() {
    if (!std::exchange(isInit, true)) {
      planPorts()->planTreasure->onValueChanged.add(this, &ActivityPlanPanelTreasure::setInfo);
      planPorts()->planTreasureLog->onValueChanged.add(this, &ActivityPlanPanelTreasure::updataLog);
      every(1, &ActivityPlanPanelTreasure::setTimerUI, 0, Clock::real);
    }
    show(this, true);
    setInfo();
  }

  void setInfo() {
    const Ref<User_planTreasure> dataUser = planPorts()->planTreasure->GetUserOne(basePlan->id);
    if (!dataUser || !object().active()) return;
    showSteps(Base_plan_treasure::table.all(), *dataUser);
    updataLog();
    if (stepsLeft > 0) return;
    tip()->ViewSys(say("Games/allOffered"));
    planPorts()->planTreasure->SetNumComplete(basePlan->id);
    CloseUI("ActivityPanelTreasure");
  }

  void updataLog() { showFind(planPorts()->planTreasureLog->GetDataAll(basePlan->id)); }
  void setTimerUI() { showTimeLeft(secondsLeft()); }
  bool mayThrow(bool tell) const override { return TreasurePanel::mayThrow(tell) && (secondsLeft() >= 0 || unmet(tell, "Events/ended")); }
  int secondsLeft() const { return basePlan->TimeEnd() - Singleton::curServerTime(); }

  Ref<Base_plan> basePlan;
  bool isInit = false;
};

// A plan's treasure on a page of its own, which finds the running plan.
class TreasurePage : public ViewController {
 public:
  Ref<ActivityPlanPanelTreasure> hoardPanel;

  void OnBeforeShow() override {
    show(hoardPanel, false);
    if (treasurePlan()) return renew();
    api(this, "Plan.open", Json::members({}), [this](const Json& reply) {
      if (reply.has("list")) port<activities::Port_Activity>()->LoadBasePlan(reply["list"]);
      renew();
    });
  }
  void renew() override {
    if (treasurePlan()) hoardPanel->setData(treasurePlan());
  }
};

// --- the activity centre's treasure

class ActivityTabTreasure : public TreasurePanel {
 public:
  void onCreate() override {
    treasure()->onValueChanged.add(this, &ActivityTabTreasure::setInfo);
    finds()->onValueChanged.add(this, &ActivityTabTreasure::updataLog);
    every(1, &ActivityTabTreasure::setTimerUI, 1, Clock::real);
  }
  void setData() { api(this, "Plan.init", {{"pid", 74}}, &ActivityTabTreasure::setInfo, false); }

  void onClickThrow() override { pay("Activity_treasure.Add", Json::members({})); }

 private:
  static Ref<activities::Port_ActivityTreasure> treasure() { return port<activities::Port_ActivityTreasure>(); }
  static Ref<activities::Port_ActivityTreasureLog> finds() { return port<activities::Port_ActivityTreasureLog>(); }

  void setInfo() {
    dataUser = treasure()->GetUserOne();
    if (!dataUser) {
      tip()->ViewSys(say("Events/ended"));
      return destroy(Ref<SceneObject>(&object()));
    }
    showSteps(Base_activityTreasure::table.all(), *dataUser);
    if (currBase) sayPrice(txt_in, "spar:" + text(currBase->cost), say("Games/times") + shortNumber(currBase->cost));
    setTimerUI();
    updataLog();
  }
  void updataLog() { showFind(finds()->GetDataAll()); }
  void setTimerUI() {
    if (dataUser) showTimeLeft(dataUser->ETNow);
  }

  Ref<User_activityTreasure> dataUser;
};

TreasureEvent treasureState(const Json& plans) {
  if (!plans.isNull()) port<activities::Port_Activity>()->LoadBasePlan(plans);
  const Ref<Base_plan> plan = treasurePlan();
  if (!plan) return TreasureEvent::none;
  const Ref<User_planTreasure> own = planPorts()->planTreasure->GetUserOne(plan->id);
  // A plan's id is used again after a fortnight. So IsComplete counts only if the player has no record yet.
  const bool usedUp = own ? own->num >= lastStepOf(Base_plan_treasure::table.all()) : planPorts()->planTreasure->IsComplete(plan->id);
  return usedUp ? TreasureEvent::over : TreasureEvent::open;
}

static const Answer answersTreasure[]{
    {treasureEvent, [](const Json& plans) { return treasureState(plans); }},
    {town::treasureDraws,
     [](int planId) {
       const Ref<User_planTreasure> own = planPorts()->planTreasure->GetUserOne(planId);
       return own ? own->num : 0;
     }},
};

}  // namespace

DESCRIBE("zelq.ui.activityplan.TreasureStep", TreasureStep, void, cell, txt_get);
DESCRIBE("zelq.ui.activityplan.TreasurePanel", TreasurePanel, void, hoard, step, txt_day, txt_num, txt_in, txt_get, txt_getInfo, obj_get,
         btnEnter, onClickThrow);
DESCRIBE("zelq.ui.activityplan.ActivityPlanPanelTreasure", ActivityPlanPanelTreasure, TreasurePanel, setData);
DESCRIBE("zelq.ui.activityplan.TreasurePage", TreasurePage, ViewController, hoardPanel);
DESCRIBE("zelq.ui.activity.ActivityTabTreasure", ActivityTabTreasure, TreasurePanel, setData);

}  // namespace events

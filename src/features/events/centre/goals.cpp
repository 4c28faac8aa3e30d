// Two lists of goals in the activity centre: rubies bought or spent, and achievements.
#include "data/activities/Port_Activity.h"
#include "features/events/pieces.h"
#include "features/events/ports/AchievePort.h"
#include "ui/popups/pieces.h"

namespace events {
namespace {

using activities::AchievePort;
using activities::Port_Activity;

// Turns activity and achievement records into Goal entries and lets showGoals draw them. Both
// panels rebuild the whole list when their port reports a change. A claim only shows what was
// gained, so the new state of a goal reaches the list through the port and not through the reply.
// The sum panel also watches the clock and closes itself when its activity ends.
class ActivityPanelSum : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<Text> txt_num;
  Ref<Button> btnRecharge;
  Ref<TableView> view;

  void onStart() override {
    port<Port_Activity>()->onValueChanged.add(this, &ActivityPanelSum::changData);
    // Runs every second, so the panel also notices an end that comes while it is open.
    every(1, &ActivityPanelSum::setTimerUI, 0, Clock::real);
  }
  void setData(bool ofRecharge) {
    // Set first, because aid(), the texts and changData all depend on it.
    isRech = ofRecharge;
    banner->set(Base_activity::table.find(aid())->name, say(isRech ? "Events/boughtInfo" : "Events/spentInfo"), isRech ? "rubies" : "gold");
    show(btnRecharge, isRech);
    changData();
    // The list is already drawn from the data at hand. This request has no handler of its own;
    // fresh figures appear when the port's onValueChanged calls changData.
    api("Activity.getData", Json::members({}), {});
  }
  void onClickRecharge() { OpenUI("Charge"); }

 private:
  // The same number finds the Base_activity row for the banner and the timer, and selects the
  // steps in Base_activitySum.
  int aid() const { return isRech ? 1 : 2; }

  void changData() {
    const Ref<User_activity> record = port<Port_Activity>()->GetDataBuyType(isRech);
    if (!record) return;
    setText(txt_num, say(isRech ? "Events/rubiesBought" : "Events/rubiesSpent", shortNumber(record->sum)));
    std::vector<Goal> goals;
    // step is a Ref held by value and copied into the claim, so it stays valid after the loop.
    // Every step is measured against the same sum: with 300 rubies, steps of 100 and 500 show 300
    // against 100 and 300 against 500.
    for (const Ref<Base_activitySum> step : Base_activitySum::table.where([this](const Base_activitySum& row) { return row.aid == aid(); }))
      goals.push_back(
          {.title = say(isRech ? "Events/buyRubies" : "Events/rubiesSpent", step->sum),
           .have = double(record->sum),
           .need = double(step->sum),
           .prizes = step->awards,
           .state = record->isGet(step->id) ? Goal::taken : Goal::byProgress,
           .claim = {this, [this, id = record->id, step] {
                       // "id" names the player's record, "otherid" the step within it.
                       api(this, "Activity.getAwards", {{"id", id}, {"otherid", step->id}}, [](const Json& reply) { showGained(reply); });
                     }}});
    // Puts the smallest target first; steps with equal targets keep their order from the table.
    std::ranges::stable_sort(goals, {}, &Goal::need);
    showGoals(view, goals);
  }

  void setTimerUI() {
    const Ref<Base_activity> row = port<Port_Activity>()->activity(aid());
    // A missing row is treated like an activity that has ended: the player gets the message and
    // the panel goes away.
    if (row && !row->IsEnd()) return setText(banner->txtTime, say("Events/daysAfterToday", row->HowDay()));
    tip()->ViewSys(say("Events/ended"));
    destroy(Ref<SceneObject>(&object()));
  }

  bool isRech = true;
};

class ActivityPanelAchieve : public Component {
 public:
  Ref<TableView> view;

  // Nothing has to be passed in, so the list is drawn here at once and not in a setData.
  void onStart() override {
    port<AchievePort>()->onValueChanged.add(this, [this] { showAll(); });
    showAll();
  }

 private:
  void showAll() {
    std::vector<Goal> goals;
    for (const Ref<User_achieve> record : port<AchievePort>()->GetUserAll())
      if (const Ref<Base_achieve> row = record->baseData())
        goals.push_back({.title = row->nameRep(),
                         .picture = planPicture(row->url_pic),
                         .have = double(record->progress),
                         .need = double(row->goal),
                         .prizes = row->prizes,
                         .state = goalState(record->status),
                         .claim = {this, [this, id = record->id] {
                                     api(this, "Achieve.getAwards", {{"id", id}}, [](const Json& reply) { showGained(reply); });
                                   }}});
    showGoals(view, goals);
  }
};

}  // namespace

DESCRIBE("ActivityPanelSum", ActivityPanelSum, void, banner, txt_num, btnRecharge, view, setData, onClickRecharge);
DESCRIBE("ActivityPanelAchieve", ActivityPanelAchieve, void, view);

}  // namespace events

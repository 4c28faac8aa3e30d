// The panel of all plans without one of their own: goals for one running total.
#include "data/activities/Port_Activity.h"
#include "data/columns.h"
#include "data/player/UserPort.h"
#include "engine/interface/amounts.h"
#include "features/events/pieces.h"

namespace events {
namespace {

using activities::Port_Activity;

// Shows one row for each goal, with the player's total against it. The rows are built from the
// plan's record in Port_Activity, so each change goes into that record first and showRows then
// draws it.
class ActivityYYPanelSum : public Component {
 public:
  Ref<PlanBanner> banner;
  Ref<SceneObject> obj_charge;
  Ref<Text> txt_Cnum;
  Ref<Button> btnCharge;
  Ref<TableView> tbView;

  void SetData(const Ref<Base_plan>& plan) {
    basePlan = plan;
    banner->set(*plan);
    show(btnCharge, plan->btn == 1);
    show(obj_charge, plan->GetPlanType() != PlanType::P3_LoginIn);
    // A changed record only needs drawing again, but a change in the player's rubies may alter the
    // total, so that one asks the server.
    port<Port_Activity>()->onValueChangedUserPlan.addOnce(this, &ActivityYYPanelSum::showRows);
    loadedPlayer()->OnSparChange.addOnce(this, &ActivityYYPanelSum::ask);
    ask();
  }
  void OnClickRecharge() { OpenUI("Charge", {.isAdd = true}); }

 private:
  void ask() { port<Port_Activity>()->ToApiOpenTab(basePlan->id, {this, &ActivityYYPanelSum::showRows}); }

  // A line of the record's property is "goal#prize#title".
  void showRows() {
    const Ref<User_plan> userPlan = port<Port_Activity>()->GetUserPlan(basePlan->id);
    if (!userPlan) return;
    setText(txt_Cnum, withSeparators(pieceOf(userPlan->sumNote, 1, ':')));
    std::vector<Goal> goals;
    for (const std::string& line : split(userPlan->property, '\n')) {
      // The place of the line is taken before sorting, because `gets` and the server's "lid" both
      // follow the order of the lines. A goal beyond the end of `gets` has state 0.
      const size_t index = goals.size();
      const std::string prize = pieceOf(line, 1, '#');
      goals.push_back({.title = pieceOf(line, 2, '#'),
                       .have = double(userPlan->sum),
                       .need = double(numberOf(line, 0, '#')),
                       .prizes = prize,
                       .state = goalState(index < userPlan->gets.size() ? as<int>(userPlan->gets[index]) : 0),
                       .claim = {this, [this, index, prize] { OnClickGetPrize(index, prize); }}});
    }
    std::ranges::stable_sort(goals, {}, &Goal::need);
    showGoals(tbView, goals);
    refreshPlanDots();
  }

  void OnClickGetPrize(size_t index, const std::string& prize) {
    // The server counts lines from 1, so index 0 is sent as "lid" 1.
    api(this, "Plan.getPrize", {{"pid", basePlan->id}, {"lid", index + 1}}, [this, index, prize](const Json& reply) {
      std::vector<std::string>& gets = port<Port_Activity>()->GetUserPlan(basePlan->id)->gets;
      // Marks the goal as collected in the local record, so that showRows draws it so without
      // another request.
      if (index < gets.size()) gets[index] = "2";
      showRows();
      // The reply's own list of prizes comes first. "addWards" merely tells that something was
      // given, and the goal's own prize text is shown.
      if (reply.has("show_awards")) tip()->ViewAwardList(reply["show_awards"].text());
      else if (reply.has("addWards")) tip()->ViewAwardList(prize);
    });
  }

  Ref<Base_plan> basePlan;
};

}  // namespace

DESCRIBE("zelq.ui.activityplan.ActivityYYPanelSum", ActivityYYPanelSum, void, banner, obj_charge, txt_Cnum, btnCharge, tbView, SetData,
         OnClickRecharge);

}  // namespace events

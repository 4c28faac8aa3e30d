/*
 * Shows a popup of prize rows and lets the player collect those that are ready. UpdateUI turns the
 * rows of the opening data into goals for the shared list, and a click on a goal returns through
 * that data's callback. An event can replace the rows meanwhile, which draws the whole list again.
 */
#include "features/worldboss/starrelics/TipRankGet_InfoAward.h"

#include "ui/FuncPort.h"
#include "ui/blocks/GoalRow.h"
#include "ui/screens.h"

using namespace relics;

namespace {

class TipRankGet_InfoAward : public UIViewController<TipRankGet_InfoAward_OpenVo> {
 public:
  Ref<Text> txtTitle;
  Ref<TableView> tbView;

  void onStart() override { TipRankGet_InfoAward_OpenVo::onRowsChanged.add(this, &TipRankGet_InfoAward::ChangeValue); }
  void UpdateUI() override;
  void OnClickClose() { CloseUI("TipRankGet_InfoAward", true); }

 private:
  void ChangeValue(const TipRankGet_InfoAward_OpenVo::Rows& rows);
  void CB_ClickGetBack(const Ref<TipRankGet_InfoAwardCell_VO>& row);
};

}  // namespace

DESCRIBE("zelq.ui.tipRank.TipRankGet_InfoAward", TipRankGet_InfoAward, UIViewController<TipRankGet_InfoAward_OpenVo>, txtTitle, tbView,
         OnClickClose);

void TipRankGet_InfoAward::UpdateUI() {
  std::vector<Goal> goals;
  // Copies each Ref, because the goal's claim must still hold its row after ChangeValue has
  // replaced the list.
  for (const Ref<TipRankGet_InfoAwardCell_VO> row : Data()->listData)
    goals.push_back({.title = row->name,
                     .detail = row->progress,
                     .prizes = row->award,
                     .state = row->status == 1   ? Goal::ready
                              : row->status == 2 ? Goal::taken
                                                 : Goal::open,
                     .claim = {this, [this, row] { CB_ClickGetBack(row); }}});
  setText(txtTitle, Data()->title);
  showGoals(tbView, goals, false);
  // Only the first row to be collected counts: with the states taken, open, ready, ready the index
  // is 2.
  const auto ready = std::ranges::find(goals, Goal::ready, &Goal::state);
  if (ready != goals.end()) tbView->ReloadData(int(ready - goals.begin()));
}

void TipRankGet_InfoAward::ChangeValue(const TipRankGet_InfoAward_OpenVo::Rows& rows) {
  // The event belongs to the class, not to one opening, so it can come while there is no data to
  // change.
  if (!Data()) return;
  Data()->listData = rows;
  UpdateUI();
}

void TipRankGet_InfoAward::CB_ClickGetBack(const Ref<TipRankGet_InfoAwardCell_VO>& row) {
  // Nothing here marks the row as collected; its button changes when new rows arrive.
  if (!port<FuncPort>()->NoTimeToNext("getRankAward", .3f)) Data()->CB_GetAward(row);
}

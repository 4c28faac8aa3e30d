/*
 * Fills a row from its goal, whose state decides which of the button to claim, the button to go,
 * the open mark and the taken mark is shown. showGoals puts the goals in order and hands them to
 * the list.
 */
#include "ui/blocks/GoalRow.h"

#include <algorithm>

#include "data/OpenFunc.h"
#include "engine/interface/amounts.h"
#include "ui/blocks/needs.h"
#include "ui/blocks/waiting.h"
#include "ui/lists/showList.h"

DESCRIBE("GoalRow", GoalRow, void, imgIcon, txtTitle, txtDetail, progress, prizes, btnClaim, btnGo, objOpen, objTaken, OnClickClaim,
         OnClickGo);

void GoalRow::UpdateUI() {
  const Goal& goal = Data();
  // A goal that goes by progress and needs 0 counts as ready at once, unless `have` is negative.
  const Goal::State state = goal.now();
  setPicture(imgIcon, goal.picture);
  setText(txtTitle, withSeparators(goal.title));
  setText(txtDetail, withSeparators(goal.detail));
  // A ready or taken goal shows a full bar even if `have` is 3 of 5, and an open one never shows
  // more than it needs.
  const double have = state == Goal::open ? std::min(goal.have, goal.need) : goal.need;
  show(progress, goal.need > 0);
  if (goal.need > 0) setPart(progress, float(have / goal.need), shortNumber(have) + "/" + shortNumber(goal.need));
  prizes->setData(goal.prizes);
  prizes->setGrey(state == Goal::taken);
  show(btnClaim, state == Goal::ready);
  show(btnGo, state == Goal::open && goal.go);
  // Reads Data() at the time of the call, so the check follows the goal that the row holds by
  // then.
  needs(btnGo, this, [this](bool tell) { return Data().way.empty() || OpenFunc::IsOpen(Data().way, {}, tell); });
  show(objOpen, state == Goal::open && !goal.go);
  show(objTaken, state == Goal::taken);
}

// These call a copy, as the row may get another goal during the call.
void GoalRow::OnClickClaim() {
  Callback<>(Data().claim)();
  holdUntilAnswered(btnClaim);
}
void GoalRow::OnClickGo() { Callback<>(Data().go)(); }

void showGoals(const Ref<ListView>& list, std::vector<Goal> goals, bool sorted) {
  // The sort is stable, so goals of the same state keep the order they came in.
  if (sorted)
    std::ranges::stable_sort(goals, {}, [](const Goal& goal) { return goal.now() == Goal::ready ? 0 : goal.now() == Goal::open ? 1 : 2; });
  showList<GoalRow>(list, goals);
}

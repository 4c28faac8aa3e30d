/*
 * Draws the rows of missions and decides what their button offers. The two Data methods store the
 * mission, clear the other kind and pass its values to the drawing helpers of MissionRow, which
 * the favours use as well. What was drawn then steers OnClick: the finish sign and the text in
 * limitP decide whether a click goes any further.
 */
#include "features/missions/screen/cells.h"

#include "features/missions/actions.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionRow", MissionRow, void, imgMain, imgZhiXian, imgAchieve, imgOther, btn_y, btn_r, finish, txtType, info,
         limitP, progress, awardCell);
DESCRIBE("zelq.ui.mission.MissionCellViewPresenter", MissionCellViewPresenter, MissionRow, OnClick);

void MissionRow::drawHead(const Ref<SceneObject>& sign, const std::string& name, const std::string& condition, const std::string& award) {
  for (const Ref<SceneObject>& each : {imgMain, imgZhiXian, imgAchieve, imgOther}) show(each, each == sign);
  setText(txtType, name);
  setText(info, condition);
  // Clearing this matters beyond looks: OnClick takes a text in limitP as a sign that the mission
  // is locked, so one left from an earlier drawing would block the row.
  setText(limitP, "");
  // A bar separates prizes to choose from. With "A|B" the row shows the first prize of A and the
  // first of B; without a bar it shows the whole award.
  const std::vector<std::string> choices = split(award, '|');
  if (choices.size() < 2) return awardCell->setData(Func::GetAwardSubEquipString(award));
  std::vector<std::string> prizes;  // only the first prize of each choice, as in the dialogue
  for (const std::string& choice : choices)
    if (const std::vector<std::string> held = Func::GetAwardSubEquipList(choice); !held.empty()) prizes.push_back(held[0]);
  awardCell->setData(join(prizes));
}

void MissionRow::drawProgress(int have, int need) {
  show(progress, true);
  // The lower bound of 1 avoids a division by zero. 0 of 0 gives an empty bar, while the text
  // still shows the real need.
  setPart(progress, float(have) / float(std::max(need, 1)),
          say("Mission/progress") + Func::NumAddUintComm(have) + "/" + Func::NumAddUintComm(need));
}

// Call this after drawProgress, which shows the bar again: a collected mission hides it here.
void MissionRow::offer(Offer what) {
  show(btn_r, what == Offer::go);
  show(btn_y, what == Offer::claim);
  show(finish, what == Offer::done);
  awardCell->setGrey(what == Offer::done);
  if (what == Offer::done) show(progress, false);
}

void MissionRow::drawMission(const User_mission& mission, int shownProgress, bool canClaim, TextId lockText) {
  const Ref<Base_mission> row = mission.BaseMission();
  const Ref<SceneObject> sign = row->isMain == MissionLine::branch        ? imgZhiXian
                                : row->isMain == MissionLine::achievement ? imgAchieve
                                                                          : imgMain;
  drawHead(sign, row->name, conditionText(*row), row->award);
  drawProgress(shownProgress, row->C_Num());
  if (mission.status > MissionStatus::fulfilled) return offer(Offer::done);
  // A reached mission that can't be claimed offers the way there, whatever the reason. Below the
  // needed level there is no button, only the text with the level.
  if (isReached(mission)) return offer(canClaim ? Offer::claim : Offer::go);
  offer(Offer::nothing);
  setText(limitP, say(lockText, row->lv));
}

void MissionCellViewPresenter::Data(const Ref<User_mission>& mission) {
  // Exactly one of the two stays set, because the click handlers tell the kind of row by which one
  // is not null.
  uMission = mission;
  uMissionDaily = nullptr;
  drawMission(*mission, mission->progress, isClaimable(*mission), "Open/atLevel");
}

void MissionCellViewPresenter::Data(const Ref<User_mission_daily>& mission) {
  uMission = nullptr;
  uMissionDaily = mission;
  const Ref<Base_mission_daily> row = mission->BaseMissionDaily();
  drawHead(imgOther, row->name, row->info, row->award);
  drawProgress(mission->progress, row->num);
  offer(mission->status > MissionStatus::fulfilled ? Offer::done : isClaimable(*mission) ? Offer::claim : Offer::go);
}

void MissionCellViewPresenter::OnClick() {
  // Collected rows ignore clicks, and locked ones only show their level as a tip.
  if (finish->activeSelf()) return;
  if (!limitP->text.empty()) return tip()->ViewSys(limitP->text);
  weakNext("ClickMission");
  // For a main mission, handsIn may take care of the click itself; the delegate is called only if
  // it returns false.
  if (uMission && uMission->BaseMission()->isMain == MissionLine::main && handsIn(uMission)) return;
  delegateOnSelected(this);
}

}  // namespace missions

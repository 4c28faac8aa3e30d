/*
 * Shows the followed mission and the favours in one table. The controller rebuilds all rows when
 * either port changes, and each cell draws its row as a mission or as a favour, depending on which
 * reference is set. Clicks on a favour are handled in the cell, while a mission goes through
 * handsIn if it is a main one and otherwise to the controller, which pursues it or claims its
 * prize.
 */
#include "features/missions/screen/drama.h"

#include "features/missions/actions.h"
#include "services/Language.h"
#include "services/Singleton.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionDramaCell", MissionDramaCell, MissionRow, objDrama, btnCancel, txtTimeRejuse, OnClick, OnClickCancel);
DESCRIBE("zelq.ui.mission.MissionDramaController", MissionDramaController, void, tbView);

// At the very second of ET this is already false, so a redraw at the end of the countdown shows
// the favour itself.
static bool coolsDown(const User_mission_drama& drama) { return drama.ET > Singleton::curServerTime(); }

void MissionDramaCell::SetContent(const MissionDramaListData& row) {
  data = row;
  // The cell may have shown a cooling favour before. Its countdown must end first, or it would go
  // on for a row that has been replaced.
  stopCountdown(txtTimeRejuse);
  show(txtTimeRejuse, false);
  show(objDrama, false);
  show(btnCancel, false);
  if (data.userMissionDrama) return drawDrama(*data.userMissionDrama);
  const User_mission& mission = *data.userMission;
  // A talk mission never offers its prize here, even if it is claimable; its row keeps the button
  // that leads there.
  drawMission(mission, shownProgress(mission), isClaimable(mission) && mission.BaseMission()->c_id != Mission_Talk, "Open/atLevel");
  show(progress, isReached(mission) && mission.status <= MissionStatus::fulfilled);
  // btn_r is active only if drawMission offered to go there, so locked, claimable and collected
  // missions are left alone.
  if (mission.isReceive && btn_r->object().activeSelf()) {  // already accepted
    show(btn_r, false);
    show(objDrama, true);
  }
}

void MissionDramaCell::drawDrama(const User_mission_drama& drama) {
  const Ref<Base_mission_drama> row = drama.BaseMissionDrama();
  show(progress, false);
  if (coolsDown(drama)) {
    drawHead(imgOther, say("Mission/wasGivenUp"), say("Mission/askedAgain"), "");
    offer(Offer::nothing);
    show(txtTimeRejuse, true);
    // The callback passes a copy, because SetContent takes a reference and assigns it to data,
    // which would otherwise be assigned to itself.
    return countdown(txtTimeRejuse, drama.ET, {this, [this] { SetContent(MissionDramaListData(data)); }}, "xx:xx");
  }
  drawHead(imgOther, row->name, row->info, row->award);
  // An accepted favour gets neither button, as objDrama takes their place. Its progress is drawn
  // below, since the bar was hidden at the start.
  offer(drama.status == DramaStatus::fulfilled ? Offer::claim : drama.status == DramaStatus::offered ? Offer::go : Offer::nothing);
  show(btnCancel, drama.status != DramaStatus::fulfilled);
  show(objDrama, drama.status == DramaStatus::accepted);
  if (drama.status == DramaStatus::accepted) drawProgress(drama.progress, row->num);
}

void MissionDramaCell::OnClick() {
  weakNext("MissionGoTo");
  if (const Ref<User_mission_drama> drama = data.userMissionDrama) {
    if (coolsDown(*drama)) return;
    const bool isDoneElsewhere = drama->status == DramaStatus::accepted && drama->BaseMissionDrama()->jump != "Copy";
    return isDoneElsewhere ? JumpTo_DramaMission(drama) : ToDramaMission(drama);
  }
  const Ref<User_mission> mission = data.userMission;
  // Only main missions are tried with handsIn. If it returns true, the click is done and the
  // controller isn't asked.
  if (mission->BaseMission()->isMain != MissionLine::main || !handsIn(mission)) delegateOnSelected(mission);
}

void MissionDramaCell::OnClickCancel() {
  // Needs a favour in data. SetContent ensures this by showing btnCancel only for favours, and not
  // while they cool down.
  const User_mission_drama& asked = *data.userMissionDrama;
  if (hasDramaRefusalsLeft()) return OnCancel(asked.mid);
  // Without refusals left, the player has to confirm. The answer holds the id rather than the
  // cell, which may show another row by then.
  tip()->ViewAnswer(say(asked.type ? "Mission/giveUpForGood" : "Mission/giveUpForNow"), {forever(), [mid = asked.mid] { OnCancel(mid); }});
}

void MissionDramaCell::OnCancel(int mid) {
  api(tip().get(), "Mission.refuseDramaMission", {{"mid", mid}, {"mtype", 1}}, [] { tip()->ViewSys(say("Mission/givenUp")); });
}

void MissionDramaController::onCreate() {
  port<Port_missionDrama>()->onValueChanged.add(this, &MissionDramaController::rebuild);
  port<Port_mission>()->onValueChanged.add(this, &MissionDramaController::rebuild);
}

void MissionDramaController::SetContent(bool shown) {
  // Showing the page rebuilds it; changes in the ports do so even while it is hidden.
  object().setActive(shown);
  if (shown) rebuild();
}

void MissionDramaController::rebuild() {
  std::vector<MissionDramaListData> rows;
  // The followed mission goes in first and so stays above the favours. Without one, the list
  // starts with them.
  if (const Ref<User_mission> followed = port<Port_mission>()->GetCurrDoMission()) rows.push_back({followed, nullptr});
  for (const Ref<User_mission_drama> drama : port<Port_missionDrama>()->GetUserMissionDramaList()) rows.push_back({nullptr, drama});
  showList<MissionDramaCell>(tbView, rows, [this](MissionDramaCell& cell, const MissionDramaListData& row, int) {
    cell.delegateOnSelected = {this, &MissionDramaController::OnSelectedBagTbCell};
    cell.SetContent(row);
  });
}

void MissionDramaController::OnSelectedBagTbCell(const Ref<User_mission>& mission) {
  if (!isClaimable(*mission)) pursue(mission);
  else if (isFirstThisSecond(currTime)) toGetPrize(*mission);
}

}  // namespace missions

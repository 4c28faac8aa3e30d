/*
 * Fills one table with story missions, feats or daily missions, depending on the current paging. A
 * change of page, of the user or of the missions leads to reset, which fetches and sorts the
 * entries and passes them to list. That also stores their ids, so that bringForward can find a row
 * later. Clicks on rows come back here and either send the player to the mission or request its
 * prize.
 */
#include "features/missions/screen/MissionListController.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "features/missions/actions.h"
#include "features/missions/screen/liveness.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionListController", MissionListController, void, dayMissionObj, tbView);

// Ranks are tuples, compared from left to right, and false sorts before true. That's why the
// conditions below are negated: what should come first must give false. Equal ranks keep the order
// they had in the port.
template <class Mission, class Rank> static std::vector<Ref<Mission>> ranked(const List<Mission>& missions, Rank rank) {
  std::vector<Ref<Mission>> all;
  for (const Ref<Mission> mission : missions) all.push_back(mission);
  std::ranges::stable_sort(all, {}, rank);
  return all;
}

std::vector<Ref<User_mission>> sortMissionFunc(const List<User_mission>& missions) {
  return ranked(missions, [](const Ref<User_mission>& mission) {
    const bool isDone = mission->status == MissionStatus::fulfilled;
    // A reached main mission that can be claimed gives (false, false, false, false, mid), and one
    // still in progress gives (false, false, true, false, mid), so it follows. A fulfilled mission
    // that can't be claimed comes between them. The id settles the rest.
    return std::tuple(mission->BaseMission()->isMain != MissionLine::main, !isReached(*mission), !isDone, isDone && !isClaimable(*mission),
                      mission->mid);
  });
}

std::vector<Ref<User_mission_daily>> sortMissionDailyFunc(const List<User_mission_daily>& missions) {
  return ranked(missions, [](const Ref<User_mission_daily>& mission) {
    return std::tuple(mission->status != MissionStatus::fulfilled, mission->status, mission->BaseMissionDaily()->sort);
  });
}

void MissionListController::onCreate() {
  port<UserPort>()->onValueChanged.add(this, &MissionListController::reset);
  port<Port_mission>()->onValueChanged.add(this, &MissionListController::reset);
}

void MissionListController::changePaging(pagingType type) {
  // The old paging is compared with the new one while being replaced. The first call always finds
  // a new page, since curPaging starts as other_paging.
  isNewPage = std::exchange(curPaging, type) != type;
  reset();
}

template <class Mission> void MissionListController::list(const std::vector<Ref<Mission>>& missions) {
  const auto draw = [this](MissionCellViewPresenter& cell, const Ref<Mission>& mission, int) {
    cell.delegateOnSelected = {this, &MissionListController::OnSelectedBagTbCell};
    cell.Data(mission);
  };
  // The flag is used up here, so a later refresh of the same page passes false.
  showList<MissionCellViewPresenter>(tbView, missions, draw, std::exchange(isNewPage, false));
  mids.clear();
  for (const Ref<Mission>& mission : missions) mids.push_back(mission->mid);
}

void MissionListController::bringForward(int mid) {
  const auto found = std::ranges::find(mids, mid);
  // The index in mids equals the row in the table. An id that isn't on the current page does
  // nothing.
  if (found != mids.end()) tbView->showItem(int(found - mids.begin()));
}

void MissionListController::reset() {
  // The ports may report changes before a page was chosen; there is nothing to list then.
  if (curPaging == other_paging) return;
  show(dayMissionObj, curPaging == MissionDaily_paging);
  if (curPaging == MissionDaily_paging) return list(sortMissionDailyFunc(port<Port_missionDaily>()->GetMissionDaily()));
  const bool isFeats = curPaging == MissionAchieve_paging;
  list(sortMissionFunc(port<Port_mission>()->GetAllUserMission(isFeats ? MissionLine::achievement : MissionLine::mainAndBranch)));
  if (isFeats) weakNext("MissionAchieveSwitch");
}

void MissionListController::OnSelectedBagTbCell(const Ref<MissionCellViewPresenter>& row) {
  const Ref<User_mission> mission = row->uMission;
  const Ref<User_mission_daily> daily = row->uMissionDaily;
  if (mission && !isClaimable(*mission)) return pursue(mission);
  if (daily && !isClaimable(*daily)) return jumpToStr(daily->BaseMissionDaily()->jump);
  // Only claims get this far, so repeated clicks are held back for prizes but not for going to a
  // mission.
  if (!isFirstThisSecond(currTime)) return;
  const Reply paid{port<Port_mission>().get(), [](const Json& reply) { openOrShowPrize(reply); }};
  if (mission) toGetPrize(*mission, paid);
  else api("Mission.GetMissionDailyAward", {{"mid", daily->mid}}, paid);
}

}  // namespace missions

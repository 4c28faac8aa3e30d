/*
 * Shows the day's activity and its chests. Each chest is known by its position in
 * ListBaseMissionLively, and the same index serves the bar, the record of taken chests and the
 * request times. A click on a ready chest claims it, and on another one shows its contents.
 */
#include "features/missions/screen/liveness.h"

#include <algorithm>

#include "data/player/UserPort.h"
#include "features/missions/actions.h"
#include "services/Singleton.h"
#include "ui/popups/awards.h"
#include "ui/screens.h"

namespace missions {

DESCRIBE("zelq.ui.mission.DayMissionCell", DayMissionCell, void, txt_lively, boxIcons, onClickBox);

// The caller keeps lastTime for each chest, and it is set before the request goes out. After a
// claim at 100, a click at 102 is ignored and one at 103 passes.
void claimChest(const Base_mission_lively& row, int64_t& lastTime, void (*showIt)(const Json&)) {
  constexpr int seconds = 3;
  if (Singleton::curServerTime() - lastTime < seconds) return;
  lastTime = Singleton::curServerTime();
  api(port<Port_missionDaily>().get(), "Mission.GetLivelyAward", {{"sort", row.sort}}, [showIt](const Json& reply) { showIt(reply); });
}

void showContents(const Base_mission_lively& row, bool isTaken) {
  const std::string reached = format("<color=#ff0000>{0}</color>/{1}", loadedPlayer()->lively, row.lively);
  showBoxContents(row.award, isTaken ? "" : say("Mission/activityNeeded", reached));
}

void DayMissionCell::onStart() {
  port<UserPort>()->onValueChanged.add(this, &DayMissionCell::draw);
  port<Port_missionDaily>()->onValueChangedBox.add(this, &DayMissionCell::draw);
  draw();
}

void DayMissionCell::draw() {
  std::vector<ChestBar::Step> steps;
  for (const Ref<Base_mission_lively> row : Port_missionDaily::ListBaseMissionLively.all())
    steps.push_back({double(row->lively), port<Port_missionDaily>()->isBoxTaken(steps.size())});
  // Resizing keeps the times already stored, so a redraw doesn't lift the wait between claims.
  currTime.resize(steps.size());
  boxIcons->set(loadedPlayer()->lively, std::move(steps));
  setText(txt_lively, text(loadedPlayer()->lively) + "/120");
}

void DayMissionCell::onClickBox(int index) {
  const Ref<Base_mission_lively> row = Port_missionDaily::ListBaseMissionLively.all()[size_t(index)];
  if (boxIcons->ready(index)) claimChest(*row, currTime[size_t(index)], openOrShowPrize);
  else showContents(*row, port<Port_missionDaily>()->isBoxTaken(size_t(index)));
}

}  // namespace missions

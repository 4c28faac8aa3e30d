// A red dot for each page of missions on which something waits to be collected.
#include "data/missions/Port_missionDaily.h"
#include "data/missions/Port_missionDrama.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace missions {
namespace {

// The test comes in as a function pointer, so one template serves all pages and only the function
// type differs.
template <BtnFuncCellType function> struct Node_MissionPage : Node_Of<function> {
  Node_MissionPage(std::string name, bool (*waits)()) : Node_Of<function>(std::move(name)), waits(waits) {}
  bool (*waits)();
  bool GetSelfRed() override { return waits(); }
};

// The line is a template argument so that each instance is a plain function that fits bool (*)().
// A fulfilled mission that isn't reached yet lights no dot.
template <int line> bool missionWaits() {
  for (const Ref<User_mission> mission : port<Port_mission>()->GetAllUserMission(line))
    if (mission->status == MissionStatus::fulfilled && isReached(*mission)) return true;
  return false;
}

bool dailyWaits() {
  for (const Ref<User_mission_daily> mission : port<Port_missionDaily>()->GetMissionDaily())
    if (mission->status == MissionStatus::fulfilled) return true;
  // Even with no fulfilled mission, a box that can be collected lights the daily dot.
  return port<Port_missionDaily>()->HasGetBox();
}

bool dramaWaits() {
  for (const Ref<User_mission_drama> mission : port<Port_missionDrama>()->GetUserMissionDramaList())
    if (mission->status == DramaStatus::fulfilled) return true;
  return false;
}

// Hangs the pages below one "mission" node. Main and branch missions share a dot, and favours use
// the same function type as they do, so the name is what tells these two nodes apart.
const RedBranch missionDots{[](Port_RedMessageV2&, Node_Red& root) {
  const Ref<Node_Red> all = root.add("mission");
  all->add<Node_MissionPage<BtnFuncCellType::r任务>>("missionMain", missionWaits<MissionLine::mainAndBranch>);
  all->add<Node_MissionPage<BtnFuncCellType::r日常任务>>("missionDaily", dailyWaits);
  all->add<Node_MissionPage<BtnFuncCellType::c成就任务>>("missionAchieve", missionWaits<MissionLine::achievement>);
  all->add<Node_MissionPage<BtnFuncCellType::r任务>>("missionDrama", dramaWaits);
}};

}  // namespace
}  // namespace missions

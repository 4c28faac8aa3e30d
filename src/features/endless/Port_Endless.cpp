/*
 * Keeps the player's milestones of the endless fight, merged from the "endlessMis" messages of the
 * socket, and gives screens the waves of one type and the milestones in display order.
 */
#include "features/endless/Port_Endless.h"

#include <algorithm>

#include "framework/PortLine.h"
#include "net/SocketController.h"

using namespace endless;

DESCRIBE("zelq.ui.port.Port_Endless", Port_Endless, void);
PORT(Port_Endless).stays();

Port_Endless::Port_Endless() { SocketController::SetHandler("endlessMis", {this, &Port_Endless::mergeMissions}); }

void Port_Endless::Reset() { ListMission.clear(); }

void Port_Endless::mergeMissions(const Json& json) {
  if (json.isNull()) return;
  for (const Json& mission : pieces(json)) ListMission.add(makeFrom<User_endless_mission>(mission));
}

List<Base_endless> Port_Endless::wavesOf(int type) {
  return Base_endless::table.where([&](const Base_endless& wave) { return wave.type == type; });
}

std::vector<Ref<User_endless_mission>> Port_Endless::missionsInOrder() const {
  std::vector<Ref<User_endless_mission>> missions;
  for (const Ref<User_endless_mission> mission : ListMission) missions.push_back(mission);
  std::ranges::sort(missions, {}, [](const Ref<User_endless_mission>& mission) {
    // False sorts before true: claimable gives (false, false) and comes first, running (true,
    // false), claimed (true, true). Within a state, the lower mid wins.
    return std::tuple(mission->state != claimable, mission->state == claimed, mission->mid);
  });
  return missions;
}

/*
 * Takes in and removes the player's missions and decides which one to follow. Load merges rows
 * into the queue and reports each through onValueChanged; the lists are all filtered by those(),
 * which pairs a mission with its base row. GetCurrDoMission picks the mission to follow, and both
 * GetOpenFuncNext and the answers at the end build on it.
 */
#include "data/missions/Port_mission.h"

#include "data/player/UserPort.h"
#include "data/stages/Port_copy.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"

DESCRIBE("zelq.ui.port.mission.Port_mission", Port_mission, void, Load, AddUserMission, RemoveUserMission);
PORT(Port_mission, {69, "user_mission", "Load", "", "mission"}, {72, "updateMission", "Load", "", "mission"},
     {79, "delectMissions", "RemoveUserMission", "", "mission"});

Question<void()> recheckBgmVolume;

// Needs a loaded player and a mission with a base row. GetCurrDoMission makes sure of both before
// it calls this.
bool isReached(const User_mission& mission) { return mission.BaseMission()->lv <= loadedPlayer()->lv; }
// Needs the mission's base row. If C_Num is 3, a received mission that is past open passes from
// progress 3 on.
bool isClaimable(const User_mission& mission) {
  // A mission that is done before it is accepted has to be accepted first.
  return mission.isReceive && mission.status != MissionStatus::open && mission.progress >= mission.BaseMission()->C_Num();
}

void Port_mission::Load(const Json& data) {
  // The data is either a list of missions or a single one.
  if (!data.isArray()) AddUserMission(data);
  else
    for (const Json& one : data.items()) AddUserMission(one);
  // Asked once, after the whole batch is in the queue, so that the answer can take all of it into
  // account.
  recheckBgmVolume();
}

void Port_mission::AddUserMission(const Json& data) {
  queue.merge(data);
  // Looks the mission up after the merge, so that listeners get the queue's own entry and not the
  // message. If there is none under this mid, nothing is reported.
  if (const Ref<User_mission> mission = queue.find(as<int>(data["mid"]))) onValueChanged(mission);
}

void Port_mission::RemoveUserMission(int mid) {
  queue.remove(mid);
  // Null, as there is no mission left to pass on. It is sent even if the queue had no such mid.
  onValueChanged(nullptr);
}

// Keeps the queue's order. Missions without a base row are left out, so a rule can use the row
// without a check.
template <class Rule> List<User_mission> Port_mission::those(Rule rule) const {
  List<User_mission> found;
  for (const Ref<User_mission> mission : queue)
    if (const Ref<Base_mission> row = mission->BaseMission(); row && rule(*mission, *row)) found.add(mission);
  return found;
}

static Ref<User_mission> firstMissionOf(const List<User_mission>& missions) { return missions.empty() ? nullptr : missions[0]; }

// Unfinished missions of one line, or of two lines at once for mainAndBranch.
List<User_mission> Port_mission::GetAllUserMission(int line) const {
  return those([line](const User_mission& mission, const Base_mission& row) {
    if (mission.status == MissionStatus::finished) return false;
    if (line != MissionLine::mainAndBranch) return row.isMain == line;
    return row.isMain == MissionLine::main || row.isMain == MissionLine::branch;
  });
}

List<User_mission> Port_mission::GetAllMissionBuyType(int line) const {
  return those([line](const User_mission& mission, const Base_mission& row) {
    // Relies on the order of the status values: whatever comes after fulfilled is left out.
    // mainAndBranch has no special meaning here, unlike in GetAllUserMission.
    return mission.status <= MissionStatus::fulfilled && row.isMain == line;
  });
}

Ref<User_mission> Port_mission::currentMain() const { return firstMissionOf(GetAllMissionBuyType(MissionLine::main)); }

// Null only if the queue has no main mission with a base row and the player's chosen line gives
// none either.
Ref<User_mission> Port_mission::GetCurrDoMission() const {
  // setmid is compared with isMain below, so it holds a line and not a mission's id. 0, or no
  // player yet, goes straight to the main line.
  if (const int line = loadedPlayer() ? loadedPlayer()->setmid : 0) {
    const auto onThatLine = [line](const User_mission& mission, const Base_mission& row) {
      return row.isMain == line && isReached(mission);
    };
    if (const Ref<User_mission> pointedAt = firstMissionOf(those(onThatLine))) return pointedAt;
  }
  // Neither level nor status is checked here, so this can be a main mission that the player's
  // level doesn't reach yet.
  return firstMissionOf(those([](const User_mission&, const Base_mission& row) { return row.isMain == MissionLine::main; }));
}

bool Port_mission::isHaveNew() const {
  return !those([](const User_mission& mission, const Base_mission&) { return mission.status == MissionStatus::fulfilled; }).empty();
}

// Starts with currID itself and follows open_mission. If 5 opens 6 and 6 opens 7, a num of 2 gives
// 5 and 6. The chain ends early at an id without a row, and num also stops missions that open each
// other in a circle.
List<Base_mission> Port_mission::GetNextMissionNum(int currID, int num) {
  List<Base_mission> chain;
  for (Ref<Base_mission> row = ListBase.find(currID); row && int(chain.size()) < num; row = ListBase.find(row->open_mission))
    chain.add(row);
  return chain;
}

// Functions that the next few missions will open, nearest mission first. Empty if the followed
// mission is neither open nor fulfilled.
List<Base_openFunc> Port_mission::GetOpenFuncNext() const {
  constexpr int lookAhead = 5, byAccepting = 2, byFinishing = 3;
  List<Base_openFunc> functions;
  const Ref<User_mission> mission = GetCurrDoMission();
  if (!mission || (mission->status != MissionStatus::open && mission->status != MissionStatus::fulfilled)) return functions;
  // An open mission can still open functions itself, so the search starts with it. A fulfilled one
  // is behind the player, so the search starts with the mission it opens.
  const int first = mission->status == MissionStatus::open ? mission->mid : mission->BaseMission()->open_mission;
  for (const Ref<Base_mission> step : GetNextMissionNum(first, lookAhead))
    for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
      if (row->mid == step->id && (row->openType == byAccepting || row->openType == byFinishing) && row->tip() == 1) functions.add(row);
  return functions;
}

// Null if the port doesn't exist yet or there is nothing to follow; the answers below have to
// handle both.
static Ref<User_mission> followedMission() { return port<Port_mission>() ? port<Port_mission>()->GetCurrDoMission() : nullptr; }

// Both answers go by GetCurrDoMission, so they concern the line in setmid if it has a reached
// mission, and the main line otherwise.
static const Answer answersMainLine[]{
    {mainMissionReceived, [] { return followedMission() && followedMission()->isReceive; }},
    {finishedMission,
     [] {
       const Ref<User_mission> mission = followedMission();
       // 0 means that the followed mission isn't fulfilled, or that there is none.
       return mission && mission->status == MissionStatus::fulfilled ? mission->mid : 0;
     }},
};

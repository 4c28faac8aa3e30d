/*
 * Merges incoming daily missions and activity boxes into two keyed queues, and tells from them
 * what to show and whether something waits for the player. Both loaders take an array or a single
 * record and fire their queue's event once per record. Mission records pass a table check on their
 * way in, because the readers use the table row without a null check.
 */
#include "data/missions/Port_missionDaily.h"

#include "data/player/UserPort.h"
#include "engine/core/log.h"
#include "framework/PortLine.h"

DESCRIBE("zelq.ui.port.missiondaily.Port_missionDaily", Port_missionDaily, void, Load, LoadBox, RemoveUserMission, CleanMissionQueue);
PORT(Port_missionDaily, {73, "user_mission_daily", "Load", "", "mission"}, {75, "updateMissionDaily", "Load", "", "mission"},
     {76, "user_mission_box", "LoadBox", "", "mission"});

bool isClaimable(const User_mission_daily& mission) {
  return mission.status != MissionStatus::open && mission.progress >= mission.BaseMissionDaily()->num;
}

// A message that isn't an array counts as one record.
void Port_missionDaily::Load(const Json& data) {
  if (!data.isArray()) return AddUserMission(data);
  for (const Json& one : data.items()) AddUserMission(one);
}

void Port_missionDaily::AddUserMission(const Json& data) {
  static const Table<Base_mission_daily> rows{"base_mission_daily"};
  const int mid = as<int>(data["mid"]);
  // This must come before the merge: a mission without a row would break GetMissionDaily and
  // isClaimable.
  if (!rows.find(mid)) return logError("there is no daily mission " + text(mid));
  queue.merge(data);
  onValueChanged();
}

void Port_missionDaily::LoadBox(const Json& data) {
  if (!data.isArray()) return AddUserMissionBox(data);
  for (const Json& one : data.items()) AddUserMissionBox(one);
}

void Port_missionDaily::AddUserMissionBox(const Json& data) {
  queueBox.merge(data);
  onValueChangedBox();
}

List<User_mission_daily> Port_missionDaily::GetMissionDaily() const {
  List<User_mission_daily> shown;
  for (const Ref<User_mission_daily> mission : queue)
    if (const Ref<Base_mission_daily> row = mission->BaseMissionDaily(); row->isShow == 1 && row->lv <= loadedPlayer()->lv)
      shown.add(mission);
  return shown;
}

bool Port_missionDaily::isHaveNew() const {
  for (const Ref<User_mission_daily> mission : queue)
    if (mission->status == MissionStatus::fulfilled) return true;
  return false;
}

// Boxes are keyed by the player's uid, so this is null until both the player and the box record
// have arrived.
Ref<User_mission_box> Port_missionDaily::box() const { return loadedPlayer() ? queueBox.find(loadedPlayer()->uid) : nullptr; }

bool Port_missionDaily::isBoxTaken(size_t index) const { return box() && index < box()->status.size() && box()->status[index] == "1"; }

// Pairs the i-th status with the i-th row in "sort" order and stops at the shorter list. With 60
// lively, rows at 30, 50 and 80 and only the first box taken, the second makes this true.
bool Port_missionDaily::HasGetBox() const {
  const List<Base_mission_lively> rows = ListBaseMissionLively.all();
  for (size_t i = 0; box() && i < box()->status.size() && i < rows.size(); ++i)
    if (!isBoxTaken(i) && loadedPlayer()->lively >= rows[i]->lively) return true;
  return false;
}

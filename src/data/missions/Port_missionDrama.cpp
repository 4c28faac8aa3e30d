/*
 * Holds the player's favours and standing with townspeople in two queues, keyed by mid and nid.
 * Favours are merged a whole message at a time with one event, while townspeople go in one by one
 * with an event for each.
 */
#include "data/missions/Port_missionDrama.h"

#include "framework/PortLine.h"

DESCRIBE("zelq.ui.port.missiondrama.Port_missionDrama", Port_missionDrama, void, Load, LoadNpc, RemoveUserMissionDrama);
PORT(Port_missionDrama, {70, "user_mission_drama", "Load", "", "mission"}, {71, "user_npc", "LoadNpc"});

// Compares the nid column itself instead of looking up by the table's key.
Ref<Base_npc> npcRow(int nid) {
  static const Table<Base_npc> rows{"base_npc"};
  return rows.first([nid](const Base_npc& row) { return row.nid == nid; });
}

void Port_missionDrama::Load(const Json& data) {
  queue.merge(data);
  onValueChanged();
}

void Port_missionDrama::LoadNpc(const Json& data) {
  if (!data.isArray()) return AddUserNpc(data);
  for (const Json& one : data.items()) AddUserNpc(one);
}

void Port_missionDrama::AddUserNpc(const Json& data) {
  queueNpc.merge(data);
  onValueChangedNpc();
}

// Fires the same event as Load, so listeners must cope with a favour that is gone.
void Port_missionDrama::RemoveUserMissionDrama(int mid) {
  queue.remove(mid);
  onValueChanged();
}

// Favours without a table row are left out, so callers can read the row of each one returned.
List<User_mission_drama> Port_missionDrama::GetUserMissionDramaList() const {
  List<User_mission_drama> shown;
  for (const Ref<User_mission_drama> mission : queue)
    if (mission->isShow && mission->BaseMissionDrama()) shown.add(mission);
  return shown;
}

bool Port_missionDrama::isHaveNew() const {
  for (const Ref<User_mission_drama> mission : queue)
    if (mission->status == DramaStatus::accepted) return true;
  return false;
}

// Favours for townspeople, which the player can refuse, and the player's standing with these people.
#pragma once
#include "data/missions/Port_mission.h"

struct DramaStatus {
  enum { offered, accepted, fulfilled };
};

class Port_missionDrama : public Port {
 public:
  Event<> onValueChanged, onValueChangedNpc;

  void Load(const Json& data);
  void LoadNpc(const Json& data);
  void AddUserNpc(const Json& data);
  void RemoveUserMissionDrama(int mid);
  void Destroy() override { onValueChanged.clear(); }

  const List<User_mission_drama>& GetAllUserMissionDrama() const { return queue; }
  List<User_mission_drama> GetUserMissionDramaList() const;  // the visible favours
  Ref<User_mission_drama> GetUserMissionDrama(int mid) const { return queue.find(mid); }
  Ref<User_npc> GetUserNpc(int npcId) const { return queueNpc.find(npcId); }
  bool isHaveNew() const;  // the player has accepted a favour

 private:
  Records<User_mission_drama, &User_mission_drama::mid> queue;
  Records<User_npc, &User_npc::nid> queueNpc;
};

Ref<Base_npc> npcRow(int nid);

// Today's missions, and the boxes that activity points open.
#pragma once
#include "data/missions/Port_mission.h"

class Port_missionDaily : public Port {
 public:
  static inline const Table<Base_mission_lively> ListBaseMissionLively{"base_mission_lively", "sort"};
  Event<> onValueChanged, onValueChangedBox;

  void Load(const Json& data);
  void AddUserMission(const Json& data);
  void LoadBox(const Json& data);
  void AddUserMissionBox(const Json& data);
  void RemoveUserMission(int mid) { queue.remove(mid); }
  void CleanMissionQueue() { queue.clear(); }
  void Destroy() override { onValueChanged.clear(); }

  const List<User_mission_daily>& GetAllUserMission() const { return queue; }
  Ref<User_mission_daily> GetUserMission(int mid) const { return queue.find(mid); }
  List<User_mission_daily> GetMissionDaily() const;  // the missions that are shown at the player's level
  bool isHaveNew() const;

  Ref<User_mission_box> box() const;
  bool isBoxTaken(size_t index) const;
  bool HasGetBox() const;  // a box can be collected

 private:
  Records<User_mission_daily, &User_mission_daily::mid> queue;
  Records<User_mission_box, &User_mission_box::uid> queueBox;
};

bool isClaimable(const User_mission_daily& mission);

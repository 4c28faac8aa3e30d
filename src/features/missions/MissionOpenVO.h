// What the screens of missions are opened with.
#pragma once
#include "data/missions.h"

namespace missions {

struct MissionOpenVO : Object {  // "Mission"
  explicit MissionOpenVO(std::string openType = {}, int mid = 0) : openType(std::move(openType)), mid(mid) {}
  std::string openType;  // "mission", "missionAchieve", "missionDaily"
  int mid;
};

// "NpcTalkV2": what is said about one mission, as it is taken and as it is handed in. A Base_npc opens it on his greeting instead.
class NpcMissionVO : public Object {
 public:
  struct Line {
    bool isNpc = true;
    std::string text, face, name;  // name: of who speaks for the player
    int pid = 0;
  };

  NpcMissionVO() = default;
  explicit NpcMissionVO(const Ref<User_mission>& mission) : userMission(mission) { setMission(); }
  explicit NpcMissionVO(const Ref<User_mission_drama>& mission) : userMissionDrama(mission) { setMission(); }
  void setMission();  // anew, with the player's present name

  bool isComplete() const;  // it is the closing talk that is due
  bool isRename() const;
  const std::vector<Line>& lines() const { return isComplete() ? talksEnd : talks; }
  Ref<Base_npc> speaker() const;

  Ref<User_mission> userMission;  // one of the two
  Ref<User_mission_drama> userMissionDrama;
  Ref<Base_npc> baseNpc, baseNpcEnd;
  std::string nameNpc, info, award;
  std::vector<Line> talks, talksEnd;

 private:
  template <class Row> void read(const Row& row);
};

std::string addressed(std::string talk);                 // "my lady" where a lady leads
Ref<NpcMissionVO> talkMissionAuto(const Base_npc& npc);  // of the current main mission, if he has something to say about it

}  // namespace missions

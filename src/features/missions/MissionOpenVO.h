// The data that opens the screens of missions.
#pragma once
#include "data/missions.h"

namespace missions {

struct MissionOpenVO : Object {  // opens "Mission"
  explicit MissionOpenVO(std::string openType = {}, int mid = 0) : openType(std::move(openType)), mid(mid) {}
  std::string openType;  // the page: "mission", "missionDaily", "missionAchieve" or "missionDrama"
  int mid;
};

// Opens "NpcTalkV2" with the dialogues of one mission, for accepting it and for handing it in. If opened with a Base_npc instead, that view
// shows a greeting.
class NpcMissionVO : public Object {
 public:
  struct Line {
    bool isNpc = true;
    std::string text, face, name;  // name: the speaker, if it isn't the NPC
    int pid = 0;
  };

  NpcMissionVO() = default;
  explicit NpcMissionVO(const Ref<User_mission>& mission) : userMission(mission) { setMission(); }
  explicit NpcMissionVO(const Ref<User_mission_drama>& mission) : userMissionDrama(mission) { setMission(); }
  void setMission();  // reads the dialogues. Call it again after the player's name has changed

  bool isComplete() const;  // the closing dialogue comes next
  bool isRename() const;
  const std::vector<Line>& lines() const { return isComplete() ? talksEnd : talks; }
  Ref<Base_npc> speaker() const;

  Ref<User_mission> userMission;  // either this or userMissionDrama is set
  Ref<User_mission_drama> userMissionDrama;
  Ref<Base_npc> baseNpc, baseNpcEnd;
  std::string nameNpc, info, award;
  std::vector<Line> talks, talksEnd;

 private:
  template <class Row> void read(const Row& row);
};

std::string addressed(std::string talk);                 // says "my lady" if the leader is a woman
Ref<NpcMissionVO> talkMissionAuto(const Base_npc& npc);  // about the current main mission; null: the NPC has nothing to say about it

}  // namespace missions

/*
 * Turns the table row of a mission into what a talk with an NPC shows: who speaks, which lines,
 * and the info and award texts. A NpcMissionVO wraps either a User_mission or a
 * User_mission_drama, and setMission() copies the row and parses the opening and the closing talk
 * with the player's present name and leader filled in. The texts are a snapshot, whereas
 * isComplete() and speaker() look at the mission's status on every call. The same object can
 * therefore move from the opening to the closing talk without being rebuilt.
 */
#include "features/missions/MissionOpenVO.h"

#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"
#include "data/missions/Port_missionDrama.h"
#include "data/player/UserPort.h"

namespace missions {

DESCRIBE("zelq.ui.mission.MissionOpenVO", MissionOpenVO, void, openType, mid);
DESCRIBE("zelq.ui.npc.NpcMissionVO", NpcMissionVO, void, nameNpc, info, award);

static Ref<Base_pet> leadHeroOf(int career) {
  for (const Ref<Base_pet> row : HeroTables::ListBase())
    if (row->lead == 1 && row->career == career) return row;
  return nullptr;
}

std::string addressed(std::string talk) {
  const Ref<User_pet> leader = port<UserPort>()->Role();
  if (!leader || !leader->BasePet() || leader->BasePet()->sex != 2) return talk;
  return replaced(replaced(std::move(talk), "my lord", "my lady"), "My lord", "My lady");
}

static std::vector<NpcMissionVO::Line> dialogue(const std::string& column) {
  const Ref<User> player = loadedPlayer();
  const Ref<User_pet> role = port<UserPort>()->Role();
  std::vector<NpcMissionVO::Line> lines;
  for (const TalkLine& said : talkLines(addressed(column), player->name)) {
    NpcMissionVO::Line line{said.speaker == "npc", said.text, said.face, "", role ? role->pid : 0};
    if (!line.isNpc) line.name = player->name;
    const bool namesCareer = !line.isNpc && said.speaker != "me";  // true for speakers such as "me2"
    // The last character of the speaker is taken as the career: "me2" gives '2' - '0' = 2. If no
    // lead hero has that career, the line keeps the player's own name and pid.
    if (const Ref<Base_pet> lead = namesCareer ? leadHeroOf(said.speaker.back() - '0') : nullptr) {
      line.name = lead->name;
      line.pid = lead->id;
    }
    lines.push_back(std::move(line));
  }
  return lines;
}

template <class Row> void NpcMissionVO::read(const Row& row) {
  baseNpc = npcRow(row.npc);
  baseNpcEnd = npcRow(row.npcEnd);
  if (const Ref<Base_npc> named = baseNpc ? baseNpc : baseNpcEnd) nameNpc = named->name;
  info = row.info;
  award = row.award;
  talks = dialogue(row.talk);
  talksEnd = dialogue(row.talkEnd);
}

void NpcMissionVO::setMission() {
  if (userMission) read(*userMission->BaseMission());
  else if (userMissionDrama) read(*userMissionDrama->BaseMissionDrama());
}

bool NpcMissionVO::isRename() const { return userMission && userMission->BaseMission()->c_id == Mission_ChangeName; }

bool NpcMissionVO::isComplete() const {
  // A mission that is fulfilled but not yet accepted still gets its opening talk; only the name
  // change skips that condition.
  if (userMission) return userMission->status == MissionStatus::fulfilled && (userMission->isReceive || isRename());
  return !userMissionDrama || userMissionDrama->status == DramaStatus::fulfilled;
}

Ref<Base_npc> NpcMissionVO::speaker() const {
  const bool isBack = userMission ? userMission->status != MissionStatus::open && userMission->isReceive
                                  : userMissionDrama && userMissionDrama->status != DramaStatus::offered;
  return baseNpcEnd && (isBack || !baseNpc) ? baseNpcEnd : baseNpc;
}

Ref<NpcMissionVO> talkMissionAuto(const Base_npc& npc) {
  const Ref<User_mission> mission = port<Port_mission>()->currentMain();
  if (!mission || !isReached(*mission) || mission->BaseMission()->npc != npc.nid) return nullptr;
  // An accepted mission that is still under way yields null, so only accepting and handing in
  // remain.
  if (mission->isReceive && mission->status != MissionStatus::fulfilled) return nullptr;
  return make<NpcMissionVO>(mission);
}

}  // namespace missions

// What the player does next for a mission: talk, go where it is done, or collect the reward. All buttons and links to missions lead here.
#pragma once
#include "data/missions/Port_missionDrama.h"
#include "features/missions/MissionOpenVO.h"
#include "net/api.h"

struct Vo_CopySelect;

namespace missions {

// mission null: the current main mission. isTalkEnd: called at the end of a talk.
void ToMainMission(Ref<User_mission> mission = nullptr, bool isTalkEnd = false);
void ToDramaMission(const Ref<User_mission_drama>& mission);
void pursue(const Ref<User_mission>& mission);   // goes where an unfinished mission is done
bool handsIn(const Ref<User_mission>& mission);  // takes a finished mission to the NPC who waits for it; false: unfinished, or no NPC
void talkTo(const Ref<Base_npc>& npc);           // walks to the NPC, who speaks about the main mission or greets the player

// --- where missions are done
void jumpToStr(const std::string& jump, const std::string& property = {});
void JumpTo_MainMission(const Ref<User_mission>& mission);
void JumpTo_DramaMission(const Ref<User_mission_drama>& mission);
void showMissions(const std::string& page);  // page: such as "missionDaily"
void walkToGate(Callback<> arrived);
Ref<Vo_CopySelect> getCopyLastVO(std::string_view jump, bool isComplete);  // leads to the furthest chapter
void closeOtherPanel();                                                    // closes the panels that cover the town

// --- rewards
void toGetPrize(const User_mission& mission, Reply then = {});  // without `then`, shows the award
void toGetDramaPrize(const User_mission_drama& mission, int index);
bool isFirstThisSecond(int64_t& lastClaim);  // lists send one claim a second at most
void showPrize(const Json& reply);
void openOrShowPrize(const Json& reply);  // opens the award if it is a single box, else only shows it

// --- talks
void openMissionTip(const Ref<NpcMissionVO>& talk);
// Plays a plot once for each player on a device. False: it isn't played, and `then` isn't called.
bool playPlotOnce(const std::string& plotId, Callback<> then);

// --- the current main mission
enum class MainMissionState { none, tooHigh, notAccepted, underWay, fulfilled, other };
MainMissionState MainMissionStatus();
Ref<User_mission> MainMissionBuyType(int cid);  // the main mission if it has this kind of goal, else null
void RideEggMissionComp();                      // call this when an egg has hatched

int getInfo(const Base_mission& row);                // the number for "#" in the mission's text
std::string conditionText(const Base_mission& row);  // the text with that number
int shownProgress(const User_mission& mission);      // 0 for talks
bool hasDramaRefusalsLeft();                         // refusals that need no confirmation

}  // namespace missions

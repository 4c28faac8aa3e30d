// From a mission to what the player does next: he talks, goes where it is done, or is paid. Every way to a mission leads through here.
#pragma once
#include "data/missions/Port_missionDrama.h"
#include "features/missions/MissionOpenVO.h"
#include "net/api.h"

struct Vo_CopySelect;

namespace missions {

// mission null: the current one. isTalkEnd: he comes straight from a talk.
void ToMainMission(Ref<User_mission> mission = nullptr, bool isTalkEnd = false);
void ToDramaMission(const Ref<User_mission_drama>& mission);
void pursue(const Ref<User_mission>& mission);   // from a list, of any line, while it can't be claimed
bool handsIn(const Ref<User_mission>& mission);  // true: it is done and somebody waits for it, to whom he now goes
void talkTo(const Ref<Base_npc>& npc);           // walks up to him: about the main mission if it is his, else for his greeting

// --- where it is done
void jumpToStr(const std::string& jump, const std::string& property = {});
void JumpTo_MainMission(const Ref<User_mission>& mission);
void JumpTo_DramaMission(const Ref<User_mission_drama>& mission);
void showMissions(const std::string& page);  // "missionDaily"
void walkToGate(Callback<> arrived);
Ref<Vo_CopySelect> getCopyLastVO(std::string_view jump, bool isComplete);  // the chapter that he has come to
void closeOtherPanel();                                                    // those that would cover the town

// --- pay
void toGetPrize(const User_mission& mission, Reply then = {});  // without then, the award is shown
void toGetDramaPrize(const User_mission_drama& mission, int index);
bool isFirstThisSecond(int64_t& lastClaim);  // a list sends one claim in a second of the server
void showPrize(const Json& reply);
void openOrShowPrize(const Json& reply);  // a box is opened at once

// --- talks
void openMissionTip(const Ref<NpcMissionVO>& talk);
bool playPlotOnce(const std::string& plotId, Callback<> then);  // once for a player on a device. False: the caller goes on by himself

// --- the current main mission
enum class MainMissionState { none, tooHigh, notAccepted, underWay, fulfilled, other };
MainMissionState MainMissionStatus();
Ref<User_mission> MainMissionBuyType(int cid);  // if it asks for that
void RideEggMissionComp();                      // an egg has hatched

int getInfo(const Base_mission& row);                // what stands for the "#" in its text
std::string conditionText(const Base_mission& row);  // with that
int shownProgress(const User_mission& mission);      // a talk has none
bool hasDramaRefusalsLeft();                         // that need no asking

}  // namespace missions

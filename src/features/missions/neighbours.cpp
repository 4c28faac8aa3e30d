/*
 * Defines the questions that missions put to the town and the guides, giving a few of them a
 * default answer so that a mission goes on without anybody else.
 */
#include "features/missions/neighbours.h"

namespace missions {

Question<void(int, Callback<>)> gotoNpc([](int, Callback<> arrived) { arrived(); });
Question<int()> npcCopy;
Question<void()> saveTownPlace, wakeTown;
Question<void(int)> hushTown;
Question<void(bool)> showTeach;
// The default tells true, as false would mean that no name was chosen.
Question<void(const Ref<SceneObject>&, Callback<bool>)> askForName([](const Ref<SceneObject>&, Callback<bool> told) { told(true); });

Question<int(int, MissionStage)> weakGuideOfMission([](int, MissionStage) { return -1; });
Question<void(int)> startWeakGuide;
Question<bool(const Ref<User_mission>&)> weakGuideTakesOver;
Question<void(const std::string&)> weakStep;

}  // namespace missions

// What missions ask of the town that is walked in, and of the guides. Unanswered, nobody walks and no guide steps in: all goes on at once.
#pragma once
#include "data/missions.h"
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace missions {

// --- the town
extern Question<void(int nid, Callback<> arrived)> gotoNpc;  // the player's own figure walks there
extern Question<int()> npcCopy;                              // who stands at the gate to the stages; 0: nobody
extern Question<void()> saveTownPlace;
// Name bars, other players, ornaments and the talk button step aside for a talk with him; afterwards the figure stands where it stood.
extern Question<void(int nid)> hushTown;
extern Question<void(bool showTalkButton)> wakeTown;
extern Question<void(const Ref<SceneObject>& place, Callback<bool> told)> askForName;  // false: he went without telling it

// --- the guides
enum class MissionStage { accept = 2, complete = 3 };                  // also the openType of a function that a mission opens
extern Question<int(int mid, MissionStage stage)> weakGuideOfMission;  // -1: none
extern Question<void(int id)> startWeakGuide;                          // -1: the one that was registered last
extern Question<bool(const Ref<User_mission>& mission)> weakGuideTakesOver;
extern Question<void(const std::string& key)> weakStep;
extern Question<void(bool shown)> showTeach;

}  // namespace missions

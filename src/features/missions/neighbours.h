// Questions of missions to the town and the guides. Without answers, nobody walks, no guide starts, and the mission continues immediately.
#pragma once
#include "data/missions.h"
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace missions {

// --- the town
extern Question<void(int nid, Callback<> arrived)> gotoNpc;  // the player's own figure walks there
extern Question<int()> npcCopy;                              // the NPC at the gate to the stages; 0: none
extern Question<void()> saveTownPlace;
// Hides name bars, other players, ornaments and the talk button during a talk with this NPC. wakeTown shows them again.
extern Question<void(int nid)> hushTown;
extern Question<void()> wakeTown;
extern Question<void(const Ref<SceneObject>& place, Callback<bool> told)> askForName;  // false: no name was chosen

// --- the guides
enum class MissionStage { accept = 2, complete = 3 };                  // also the openType of functions that a mission unlocks
extern Question<int(int mid, MissionStage stage)> weakGuideOfMission;  // -1: none
extern Question<void(int id)> startWeakGuide;                          // -1: the latest unfinished one
extern Question<bool(const Ref<User_mission>& mission)> weakGuideTakesOver;
extern Question<void(const std::string& key)> weakStep;
extern Question<void(bool shown)> showTeach;

}  // namespace missions

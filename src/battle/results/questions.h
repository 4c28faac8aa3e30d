// What a result screen asks of the modes and features whose fight it ends.
#pragma once
#include <optional>

#include "engine/core/question.h"
#include "net/api.h"

class FightStartTypeBase;
class SceneObject;
class User_pet;

extern Question<std::optional<int>()> guildBossLifeLeft;  // nothing: the boss never came
extern Question<int()> endlessWave;                       // the one that is reached, from 1

extern Question<bool()> towerHasNextLayer;
extern Question<void()> towerNextFight;
extern Question<bool()> equipTowerGoesOn;  // it has a next floor, and that is no large one
extern Question<void()> equipTowerNextFight;
extern Question<int()> openHuntChapter;
extern Question<int()> ruinsStage;                                             // the one that the player stands at
extern Question<Ref<FightStartTypeBase>()> ruinsFight;                         // for that stage
extern Question<bool(int id, bool tell)> canFightSideStory;                    // tell: else the player reads why not
extern Question<void(int id)> refightSideStory;                                // asks the server, then BattleLaunch::ReFight
extern Question<Any(const Ref<User_pet>& hero, int careerTab)> rosterOpening;  // what "HeroPet" is opened with
extern Question<std::string(int way, int foe)> raidNews;                       // what a won raid on a manor has come to

extern Question<void(Reply watched)> seeFightAd;
extern Question<void()> showTeachInFight;                            // the tutorial's step, if it runs in this battle
extern Question<void(const Ref<SceneObject>& bar)> guideAfterArena;  // the weak guide takes up at "LadderFightOver"

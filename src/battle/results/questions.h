// Questions of the result screens, which modes and features answer.
#pragma once
#include <optional>

#include "engine/core/question.h"
#include "net/api.h"

class FightStartTypeBase;
class SceneObject;
class User_pet;

extern Question<std::optional<int>()> guildBossLifeLeft;  // no value: the boss hasn't been hit
extern Question<int()> endlessWave;                       // the wave that was reached, from 1

extern Question<bool()> towerHasNextLayer;
extern Question<void()> towerNextFight;
extern Question<bool()> equipTowerGoesOn;  // there is a next floor, and it isn't a large one
extern Question<void()> equipTowerNextFight;
extern Question<int()> openHuntChapter;
extern Question<int()> ruinsStage;                                             // the player's present stage
extern Question<Ref<FightStartTypeBase>()> ruinsFight;                         // the fight of that stage
extern Question<bool(int id, bool tell)> canFightSideStory;                    // tell: if not, show the reason
extern Question<void(int id)> refightSideStory;                                // asks the server, then BattleLaunch::ReFight
extern Question<Any(const Ref<User_pet>& hero, int careerTab)> rosterOpening;  // the data with which "HeroPet" opens
extern Question<std::string(int way, int foe)> raidNews;                       // returns the outcome of a won raid on a manor as a text

extern Question<void(Reply watched)> seeFightAd;
extern Question<void()> showTeachInFight;                            // shows the tutorial's present step, if the tutorial isn't over
extern Question<void(const Ref<SceneObject>& bar)> guideAfterArena;  // starts the hints for the result of an arena fight

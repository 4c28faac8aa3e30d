/*
 * Defines the questions that the header declares as extern, one object for each, so that all who
 * ask or answer share it; a question added there needs its definition here.
 */
#include "battle/results/questions.h"

#include "battle/session/FightStartTypeBase.h"

Question<std::optional<int>()> guildBossLifeLeft;
Question<int()> endlessWave, openHuntChapter, ruinsStage;
Question<bool()> towerHasNextLayer, equipTowerGoesOn;
Question<void()> towerNextFight, equipTowerNextFight, showTeachInFight;
Question<Ref<FightStartTypeBase>()> ruinsFight;
Question<bool(int, bool)> canFightSideStory;
Question<void(int)> refightSideStory;
Question<void(Reply)> seeFightAd;
Question<void(const Ref<SceneObject>&)> guideAfterArena;
Question<Any(const Ref<User_pet>&, int)> rosterOpening;
Question<std::string(int, int)> raidNews;

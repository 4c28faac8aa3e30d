// What the modes behind the hub of trials have to do with it. A mode's card is a row of base_exercise whose "jump" names its view.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace story {

// For a mode's view, once it is shown: it bears its card's name. The second also makes back lead to the hub, unless he came another way.
void SetBackName(const Component& view);
void backLeadsToHub(const Component& view);
void backLeadsToHome(const std::string& home);  // of a mode that lies in that view, unless he came another way

void standNextAt(const std::string& viewName);            // the hub's next visit begins at that card: he has just been told of it
Ref<SceneObject> cardInHub(const std::string& viewName);  // scrolled into sight; null while the hub isn't open

extern Question<int()> ladderAttemptsLeft, worldBossAttemptsLeft;
extern Question<int(int type)> experienceAttemptsLeft;
extern Question<int64_t()> equipTowerShopCloses;  // server time; 0: it isn't open

}  // namespace story

// Functions of the hub of trials for its modes. A mode's card is a row of base_exercise whose "jump" names its view.
#pragma once
#include "engine/core/question.h"
#include "engine/scene/scene.h"

namespace story {

// Call SetBackName or backLeadsToHub when a mode's view is shown. Both give the view its card's name. backLeadsToHub also makes "Back" lead
// to the hub, unless the player came from another page.
void SetBackName(const Component& view);
void backLeadsToHub(const Component& view);
void backLeadsToHome(const std::string& home);  // "Back" leads to this view, unless the player came another way

void standNextAt(const std::string& viewName);            // the next visit to the hub starts at this card
Ref<SceneObject> cardInHub(const std::string& viewName);  // scrolls to the card; null: the hub isn't open, or has no such card

extern Question<int()> ladderAttemptsLeft, worldBossAttemptsLeft;
extern Question<int(int type)> experienceAttemptsLeft;
extern Question<int64_t()> equipTowerShopCloses;  // server time; 0: it isn't open

}  // namespace story

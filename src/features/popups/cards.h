// Hero cards, and the grades that they pay for.
#pragma once
#include "data/heroes/User_pet.h"
#include "engine/interface/blocks.h"

namespace popups {

Ref<Base_pet_grade> gradeRow(int grade, int quality);
int cardsOfGrade(int grade, int quality);                               // 0: no such grade
void showOwnCard(const Ref<HeroCard>& card, const Ref<Base_pet>& row);  // in full colour, even if the player doesn't have the hero
void flyCards(const Ref<Box>& from, const Ref<Box>& to, const std::string& picture, int count);  // one after the other

}  // namespace popups

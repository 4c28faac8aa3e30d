// A hero's cards on their way to his next grade.
#pragma once
#include "data/heroes/User_pet.h"
#include "engine/interface/blocks.h"

namespace popups {

Ref<Base_pet_grade> gradeRow(int grade, int quality);
int cardsOfGrade(int grade, int quality);                               // 0: there is no such grade
void showOwnCard(const Ref<HeroCard>& card, const Ref<Base_pet>& row);  // as he has him; in full colour also when he hasn't
void flyCards(const Ref<Box>& from, const Ref<Box>& to, const std::string& picture, int count);  // one after the other

}  // namespace popups

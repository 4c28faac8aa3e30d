// What stars, bonds and the book add to a hero's own stats. The constant "heroGrowthCounts" turns each of them on.
#pragma once
#include "data/heroes/User_pet.h"

enum class Growth { stars, bonds, book };  // in the constant's order
bool countsInStats(Growth way);

// The factor of what each level brings. A hero's row tells his growth at the step with which he joins.
float starFactor(const Base_Property& row, const Ref<Base_grow>& step);
inline float starFactor(const User_pet& hero) { return hero.BasePet() ? starFactor(*hero.BasePet(), hero.BGrow()) : 1; }

// Of the player's own heroes.
extern Question<Property(const User_pet& hero)> bondsBonus;
extern Question<Property(bool rates)> bookBonus;
// Of another player's, with the record of his bonds.
extern Question<Property(const User_pet& hero, const Ref<User_fetters>& bonds)> othersBondsBonus;

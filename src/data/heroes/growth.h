// Ways of growth whose part in a hero's own stats the constant "heroGrowthCounts" turns on, each by itself.
#pragma once
#include "data/heroes/User_pet.h"

enum class Growth { always = -1, stars, bonds, book, rolls, mastery, artifacts, beasts };  // in the constant's order
bool countsInStats(Growth way);

// The factor of what each level brings. A hero's row tells his growth at the step with which he joins.
float starFactor(const Base_Property& row, const Ref<Base_grow>& step);
inline float starFactor(const User_pet& hero) { return hero.BasePet() ? starFactor(*hero.BasePet(), hero.BGrow()) : 1; }

// Of the player's own heroes.
extern Question<Property(const User_pet& hero)> bondsBonus;
extern Question<Property(bool rates)> bookBonus;
// Of another player's, with the records that he comes with.
extern Question<Property(const User_pet& hero, const Ref<User_fetters>& bonds)> othersBondsBonus;
extern Question<Property(const Json& artifacts, bool mainRole)> othersArtifactsBonus;

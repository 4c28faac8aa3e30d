// What adds to a hero's stats. The constant "heroGrowthCounts" turns ways of growth on, each by itself; the sum and the screens ask here.
#pragma once
#include "data/heroes/Base_pet.h"
#include "data/stats/Property.h"

class User_pet;

int totalExp(const User_pet& hero);  // with that of the levels behind him

enum class Growth { always = -1, stars, bonds, book, rolls, mastery, artifacts, beasts };  // in the constant's order
bool countsInStats(Growth way);
Property counted(Growth way, Property bonus);  // as a screen tells it: nothing, when this way adds nothing

// The factor of what each level brings. A hero's row tells his growth at the step with which he joins.
float starFactor(const Base_Property& row, const Ref<Base_grow>& step);
float starFactor(const User_pet& hero);

// What other services add to the player's own heroes. Each feature answers its own; until then there is nothing to add.
extern Question<Property()> ridesBonus, titlesBonus;
extern Question<Property(bool mainRole)> maidsBonus, artifactsBonus, artifactUpgradeBonus, artifactDiskBonus;
extern Question<Property(const Base_Property& row, int addOrMul)> sciencePersonBonus;  // 0 flat, 1 as rates
extern Question<Property(const User_pet& hero)> bondsBonus;
extern Question<Property(bool rates)> bookBonus;
extern Question<float(int pid, int lv)> siegeCarHp;
extern Question<float(int lv)> rideAttack;

// To another player's, with the records that he comes with.
extern Question<Property(const User_pet& hero, const Ref<User_fetters>& bonds)> othersBondsBonus;
extern Question<Property(const Json& artifacts, bool mainRole)> othersArtifactsBonus;

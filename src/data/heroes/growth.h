// The ways in which a hero's stats grow. The constant "heroGrowthCounts" switches each way on or off, for the stats and for all screens.
#pragma once
#include "data/heroes/Base_pet.h"
#include "data/stats/Property.h"

class User_pet;

int totalExp(const User_pet& hero);  // including all earlier levels

enum class Growth { always = -1, stars, bonds, book, rolls, mastery, artifacts, beasts };  // in the order of "heroGrowthCounts"
bool countsInStats(Growth way);
Property counted(Growth way, Property bonus);  // the bonus, for screens; empty if this way is off

// Returns the factor for the stats that each level adds. It is 1 at the step with which the hero joins.
float starFactor(const Base_Property& row, const Ref<Base_grow>& step);
float starFactor(const User_pet& hero);

// Bonuses of other features for the player's own heroes. Each feature answers its question; the default is no bonus.
extern Question<Property()> ridesBonus, titlesBonus;
extern Question<Property(bool mainRole)> maidsBonus, artifactsBonus, artifactUpgradeBonus, artifactDiskBonus;
extern Question<Property(const Base_Property& row, int addOrMul)> sciencePersonBonus;  // 0: flat, 1: as rates
extern Question<Property(const User_pet& hero)> bondsBonus;
extern Question<Property(bool rates)> bookBonus;
extern Question<float(int pid, int lv)> siegeCarHp;
extern Question<float(int lv)> rideAttack;

// Bonuses for another player's hero, from the records sent with it.
extern Question<Property(const User_pet& hero, const Ref<User_fetters>& bonds)> othersBondsBonus;
extern Question<Property(const Json& artifacts, bool mainRole)> othersArtifactsBonus;

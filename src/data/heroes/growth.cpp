/*
 * Decides which ways of growing count for a hero's stats and how strongly stars multiply the
 * growth per level. It also holds the questions through which other features supply their bonuses.
 */
#include "data/heroes/growth.h"

#include "data/GameConfig.h"
#include "data/heroes/HeroProgress.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"

Question<Property()> ridesBonus, titlesBonus;
Question<Property(bool mainRole)> maidsBonus, artifactsBonus, artifactUpgradeBonus, artifactDiskBonus;
Question<Property(const Base_Property& row, int addOrMul)> sciencePersonBonus;
Question<float(int pid, int lv)> siegeCarHp;
Question<float(int lv)> rideAttack;
Question<Property(const User_pet& hero)> bondsBonus;
Question<Property(bool rates)> bookBonus;
Question<Property(const User_pet& hero, const Ref<User_fetters>& bonds)> othersBondsBonus;
Question<Property(const Json& artifacts, bool mainRole)> othersArtifactsBonus;

int totalExp(const User_pet& hero) { return hero.exp + HeroProgress::GetAchieveLvExp(hero.lv, hero.IsRole()); }

// The test for always must come first: its value is -1, which as a size_t would be a huge index.
bool countsInStats(Growth way) { return way == Growth::always || Port_GameConfig::GetIntValue("heroGrowthCounts", size_t(way)) == 1; }

Property counted(Growth way, Property bonus) { return countsInStats(way) ? bonus : Property(); }

// Compares the step with the first step of the row: growUp 1.5 against 1.2 gives 1.25. The factor
// is 1 if stars are switched off, a step is missing or the first growUp isn't positive.
float starFactor(const Base_Property& row, const Ref<Base_grow>& step) {
  const Ref<Base_grow> first = step && countsInStats(Growth::stars) ? HeroTables::GetBaseGrow(row.grow) : nullptr;
  return first && first->growUp > 0 ? step->growUp / first->growUp : 1;
}
float starFactor(const User_pet& hero) { return hero.BasePet() ? starFactor(*hero.BasePet(), hero.BGrow()) : 1; }

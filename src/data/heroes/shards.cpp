#include "data/heroes/shards.h"

#include <algorithm>

#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/User_pet.h"

StarCost::StarCost(const User_pet& hero, int ahead) {
  const Ref<Base_grow> next = HeroTables::GetBaseGrow(hero.grow + ahead + 1);
  const Ref<Base_grow> step = !next || hero.BasePet()->lead ? next : HeroTables::GetBaseGrow(hero.grow + ahead);
  std::vector<std::string> rest;
  for (const std::string& entry : split(step ? pieceOf(step->material, hero.base_Property()->quality - 1, '|') : "")) {
    if (entry.starts_with("pf")) shards += countOfEntry(entry);
    else rest.push_back(entry);
  }
  others = join(rest);
}

bool takesShards(const User_pet& hero) {
  return HeroTables::GetBaseGrow(hero.grow + 1) || HeroTables::GetPetGrade(hero.pet_upgrade + 1, hero.base_Property()->quality);
}

int shardsForAllStars(const User_pet& hero) {
  int all = 0;
  for (int ahead = 0; HeroTables::GetBaseGrow(hero.grow + ahead + 1); ++ahead) all += StarCost(hero, ahead).shards;
  return all;
}

int shardsToSpare(const User_pet& hero) {
  const Ref<Base_pet_grade> grade = HeroTables::GetPetGrade(hero.pet_upgrade + 1, hero.base_Property()->quality);
  return hero.lv < 1 ? 0 : std::max(0, hero.card - StarCost(hero).shards - (grade ? grade->cost_card : 0));
}

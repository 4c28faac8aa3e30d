/*
 * Adds up the shards that stars and grades cost, and compares them with the hero's stock. StarCost
 * reads a single star; the functions below combine it with the grade table.
 */
#include "data/heroes/shards.h"

#include <algorithm>

#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "data/heroes/Port_Formation.h"
#include "data/heroes/User_pet.h"

StarCost::StarCost(const User_pet& hero, int ahead) {
  const Ref<Base_grow> next = HeroTables::GetBaseGrow(hero.grow + ahead + 1);
  // At star step 5 the next star is 6: a leader reads row 6, others row 5. Without a next star,
  // step is null and the cost stays zero.
  const Ref<Base_grow> step = !next || hero.BasePet()->lead ? next : HeroTables::GetBaseGrow(hero.grow + ahead);
  std::vector<std::string> rest;
  // Each quality has its own piece between the bars, counted from 0, so quality 3 reads piece 2.
  for (const std::string& entry : split(step ? pieceOf(step->material, hero.base_Property()->quality - 1, '|') : "")) {
    if (entry.starts_with("pf")) shards += countOfEntry(entry);
    else rest.push_back(entry);
  }
  others = join(rest);
}

int shardsToGrow(const User_pet& hero) {
  int all = 0;
  // Stops at the first missing star.
  for (int ahead = 0; HeroTables::GetBaseGrow(hero.grow + ahead + 1); ++ahead) all += StarCost(hero, ahead).shards;
  for (const Ref<Base_pet_grade> grade : HeroTables::ListBaseGrade.all())
    if (grade->quality == hero.base_Property()->quality && grade->grade > hero.pet_upgrade) all += grade->cost_card;
  return all;
}

int shardsToSpare(const User_pet& hero) {
  const Ref<Base_pet_grade> grade = HeroTables::GetPetGrade(hero.pet_upgrade + 1, hero.base_Property()->quality);
  // A missing next grade costs nothing.
  return hero.lv < 1 ? 0 : std::max(0, hero.card - StarCost(hero).shards - (grade ? grade->cost_card : 0));
}

bool crewNeeds(const User_pet& hero, int shards) {
  const Ref<User_formation> crew = port<Port_Formation>()->GetFormationByType(-1);
  return crew && crew->IsInFormation(hero.pid) && shards > shardsToSpare(hero);
}

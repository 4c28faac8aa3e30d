/*
 * Describes the rows of the holy tower tables and looks them up by id, by level and quality, or by
 * star and group.
 */
#include "data/towers/Base_wartower.h"

#include "data/heroes/User_pet.h"
#include "engine/core/answer.h"

DESCRIBE("base_wartower", Base_wartower, CardUnit, starGroups);
DESCRIBE("base_wartower_lv", Base_wartower_lv, void, quality, lv, cost, costCar);
DESCRIBE("base_wartower_star", Base_wartower_star, PropertyJson, groups, star, costCard, growUp, pro, phaseUp);
DESCRIBE("base_wartower_pos", Base_wartower_pos, void, id, lvUnlock);

// Lets code that knows just the DefensiveTower type and an id reach the tower's stats through
// fighterRows.
static const Answer answersTowerRows{fighterRows[int(User_pet::DataType::DefensiveTower)],
                                     [](int id) -> Ref<Base_Property> { return Base_wartower::table.find(id); }};

Ref<Base_wartower_lv> Base_wartower_lv::of(int lv, int quality) {
  // Level alone isn't enough: the quality must match too. Without such a row the result is null.
  return table.first([&](const Base_wartower_lv& row) { return row.lv == lv && row.quality == quality; });
}

Ref<Base_wartower_star> Base_wartower_star::of(int star, int groups) {
  // `groups` is the tower's starGroups, and a star beyond its rows gives null.
  return table.first([&](const Base_wartower_star& row) { return row.star == star && row.groups == groups; });
}

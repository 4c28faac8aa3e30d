/*
 * Computes what the book of heroes is worth, from the entries' levels and from the book's own
 * level. An entry's stats add up over its levels, whereas only the one level reached counts for
 * the book.
 */
#include "data/collections/book.h"

#include "data/heroes/HeroTables.h"

DESCRIBE("base_pet_illustration", Base_pet_illustration, void, id, quality, lv, plv, grow, cost, num, property);
DESCRIBE("base_pet_illustration_lv", Base_pet_illustration_lv, void, id, lv, schedule, property);
DESCRIBE("User_pet_illustration", User_pet_illustration, void, pid, lv, bexp, gets);
DESCRIBE("User_HeroBook", User_HeroBook, void, pid, lv);

Ref<Base_pet_illustration> Base_pet_illustration::of(int lv, int quality) {
  return table.first([&](const Base_pet_illustration& row) { return row.lv == lv && row.quality == quality; });
}

Property Base_pet_illustration::totalOf(int lv, int quality) {
  Property sum;
  // Each row holds only its own level's gain, so level 3 needs the rows up to 3 added together.
  table.each([&](const Base_pet_illustration& row) {
    if (row.quality == quality && row.lv <= lv) sum = sum + Property(row.property);
  });
  return sum;
}

Ref<Base_pet_illustration_lv> Base_pet_illustration_lv::reachedBy(int points) {
  Ref<Base_pet_illustration_lv> reached;
  // The last match in table order wins, so the rows must ascend by schedule. With levels at 10, 30
  // and 60 points, 45 points reach the second.
  for (const Ref<Base_pet_illustration_lv> level : table.all())
    if (level->schedule <= points) reached = level;
  return reached;
}

void User_HeroBook::afterRead(const Json&) {
  // The quality comes from the hero's base row and must be known before the lookups below, which
  // select by it.
  if (const Ref<Base_pet> hero = HeroTables::SelectFirstBase(pid)) quality = hero->quality;
  if (lv <= 0) return;
  const Ref<Base_pet_illustration> level = Base_pet_illustration::of(lv, quality);
  num = level ? level->num : 0;
  property = Base_pet_illustration::totalOf(lv, quality);
}

Property Base_pet_illustration_lv::rates() const {
  Property rates(property, {.keySub = "%", .isUpRate = true});
  // Turns 5 % into .05. A further stat that is given as a percentage has to join this list, or it
  // stays a hundred times too large.
  for (float* stat : {&rates.hp, &rates.pAtk, &rates.mAtk, &rates.pResis, &rates.mResis, &rates.block, &rates.pDef, &rates.mDef})
    *stat *= .01f;
  return rates;
}

/*
 * Checks the story from both ends: recommended power wins on auto, while missing skills or
 * training must cost something.
 */
#include "tests/battle/story.h"

TEST_CASE("the story's stages can be won on auto with the recommended power") { StoryGame().fightAllOf(Base_copy::TYPE_MAIN); }

TEST_CASE("the first chapter's boss is beaten with skills; without them the wagon is lost, or nearly") {
  StoryGame fight;
  for (const uint32_t seed : {1, 2})
    for (const bool usesSkills : {false, true}) {
      fight.keepsUp(5);
      fight.begin({.stage = 108, .seed = seed, .onAuto = usesSkills});
      const Ref<SiegeCar> car = fight.manager().units.mine.car();
      const bool won = fight.outcome() == true;
      // Without skills a victory still passes if the car keeps less than a quarter of its life,
      // such as 240 of 1000.
      if (usesSkills) CHECK(won);
      else CHECK((!won || car->currentLifePoints() < car->LifePoints() / 4));
    }
}

TEST_CASE("untrained heroes can't beat the second chapter's boss") {
  StoryGame fight;
  fight.leave();
  CHECK(fight.wins(Base_copy::table.find(102)));
  fight.leave();
  CHECK_FALSE(fight.wins(Base_copy::table.find(208)));
}

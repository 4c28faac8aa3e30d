/*
 * Passes the elite type to a fresh StoryGame, which does the fighting.
 */
#include "tests/battle/story.h"

TEST_CASE("elite stages can be won on auto with the recommended power") { StoryGame().fightAllOf(Base_copy::TYPE_ELITE); }

/*
 * A fresh StoryGame fights along the road of one table's row class.
 */
#include "tests/battle/story.h"

TEST_CASE("side stories can be won on auto with the recommended power") { StoryGame().fightRoad<Base_copyactivity_outcast>(); }

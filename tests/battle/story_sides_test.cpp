#include "tests/battle/story.h"

TEST_CASE("side stories are won on auto with the power that they advise") { StoryGame().fightRoad<Base_copyactivity_outcast>(); }

#include "tests/battle/story.h"

TEST_CASE("elite stages are won on auto with the power that they advise") { StoryGame().fightAllOf(Base_copy::TYPE_ELITE); }

#include "tests/battle/story.h"

TEST_CASE("hard stages are won on auto with the power that they advise") { StoryGame().fightAllOf(Base_copy::TYPE_HARD); }
TEST_CASE("alarms are won on auto with the power that they advise") { StoryGame().fightRoad<Base_copyActivity>(); }
TEST_CASE("campaigns are won on auto with the power that they advise") { StoryGame().fightRoad<Base_copyactivity_campaign>(); }

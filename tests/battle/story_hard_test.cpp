/*
 * Each case builds its own StoryGame; hard stages are chosen by type, alarms and campaigns by
 * their table's row class.
 */
#include "tests/battle/story.h"

TEST_CASE("hard stages can be won on auto with the recommended power") { StoryGame().fightAllOf(Base_copy::TYPE_HARD); }
TEST_CASE("alarms can be won on auto with the recommended power") { StoryGame().fightRoad<Base_copyActivity>(); }
TEST_CASE("campaigns can be won on auto with the recommended power") { StoryGame().fightRoad<Base_copyactivity_campaign>(); }

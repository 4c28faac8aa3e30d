// A hero on his card.
#pragma once
#include "engine/interface/blocks.h"

// Of a User_pet as he is; of a Base_pet as one who is still to be found.
void showHero(const Ref<HeroCard>& card, const Ref<Object>& hero);

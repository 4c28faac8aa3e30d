#pragma once
#include "engine/interface/blocks.h"

// Shows a User_pet with level and stars. A Base_pet is shown as a hero whom the player doesn't have yet.
void showHero(const Ref<HeroCard>& card, const Ref<Object>& hero);

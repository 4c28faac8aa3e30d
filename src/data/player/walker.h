// Who walks through the town for the player.
#pragma once
#include "engine/core/ref.h"

class User_pet;

bool canWalk(const User_pet& hero);  // he is the player's, and no part or engine of war
Ref<User_pet> walker();              // whom he has chosen, else the hero of his portrait, else the leader

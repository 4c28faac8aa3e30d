// The hero that walks through the town for the player.
#pragma once
#include "engine/core/ref.h"

class User_pet;

bool canWalk(const User_pet& hero);  // owned, and neither a wagon part nor a turret
Ref<User_pet> walker();              // the chosen hero, else the one in the player's portrait, else the leader

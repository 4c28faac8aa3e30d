// The map that the player returns to after a fight.
#pragma once
#include <string>

inline std::string mapAfterFight;  // used once; empty: the player's town

// Where the player comes out after a fight.
#pragma once
#include <string>

inline std::string mapAfterFight;  // once; empty: in his town

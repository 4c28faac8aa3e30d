// Pictures of players in lists, by the ids in their records.
#pragma once
#include <string>

std::string headOf(int avatar);         // empty: there is no such portrait
std::string headInRanking(int avatar);  // if it shows the same hero as the player's own portrait, the player's is used
std::string flagOf(int country);        // empty: no country chosen

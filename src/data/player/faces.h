// How players look in lists: pictures by the numbers that their records bear.
#pragma once
#include <string>

std::string headOf(int avatar);         // empty: there is no such portrait
std::string headInRanking(int avatar);  // who shows the same hero as the player is drawn as he is
std::string flagOf(int country);        // empty: he has chosen none

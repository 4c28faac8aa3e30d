// Random names for players, and the check for forbidden words.
#pragma once
#include <string>
#include <vector>

// Joins a random part from each column. 0: the beginning of a name, 1 and 2: its end, for the first and the second leader.
std::string drawnName(const std::vector<int>& columns);
std::string allowedName(const std::vector<int>& columns);  // a drawn name without forbidden words; empty: found none
std::string GetRankName();                                 // an allowed name for the player's leader
bool IsTextHasSensitiveKeyWord(const std::string& name);

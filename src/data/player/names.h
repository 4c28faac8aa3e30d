// Random names for players, and the check for forbidden words.
#pragma once
#include <string>
#include <vector>

std::string drawnName(const std::vector<int>& columns);    // 0: family name, 1 and 2: given name for the first and the second leader
std::string allowedName(const std::vector<int>& columns);  // a drawn name without forbidden words; empty: found none
std::string GetRankName();                                 // an allowed name for the player's leader
bool IsTextHasSensitiveKeyWord(const std::string& name);

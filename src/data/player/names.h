// Names for a player who can't think of one, and the words that no name may hold.
#pragma once
#include <string>
#include <vector>

std::string drawnName(const std::vector<int>& columns);    // 0: a family name; 1 and 2: a given name of the first role, of the second
std::string allowedName(const std::vector<int>& columns);  // the same without a forbidden word; empty where the tables allow none
std::string GetRankName();                                 // such a one for his leader
bool IsTextHasSensitiveKeyWord(const std::string& name);

// Names for a player who can't think of one, and the words that no name may hold.
#pragma once
#include <string>

std::string GetRankName();  // by chance, for his leader; empty where the tables allow none
bool IsTextHasSensitiveKeyWord(const std::string& name);

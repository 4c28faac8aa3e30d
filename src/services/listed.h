// Joins words: "Spear, Bow", and in Chinese with 、.
#pragma once
#include <string>
#include <vector>

std::string listed(const std::vector<std::string>& words);

#pragma once
#include <string>

struct Base_equip;
struct User_equip;

// The piece's name with its level and, if it has one, its enchantment.
std::string calledWithLevel(const User_equip& piece);
std::string careerOf(const Base_equip& row);  // the class that can wear it

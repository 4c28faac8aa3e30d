#pragma once
#include <string>

struct Base_equip;
struct User_equip;

// A piece as a question names it before it is gone: with its level and, if it has one, its enchantment.
std::string calledWithLevel(const User_equip& piece);
std::string careerOf(const Base_equip& row);  // who wears it

#pragma once
#include <string>

struct User_equip;

// A piece as a question names it before it is gone: with its level and, if it has one, its enchantment.
std::string calledWithLevel(const User_equip& piece);

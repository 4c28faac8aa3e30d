// Which AI a unit gets, by where it fights and on whose side.
#pragma once
#include <string>

class FightDataVo;

enum class Post { Lane, Car, Idol, Tower };

// Returns the name of an AI template in the bundle "battle/ai". Its row in base_ai has the same name.
std::string aiFor(Post post, bool isFriend, const FightDataVo& record);

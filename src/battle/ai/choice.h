// Which AI a unit gets, by where it fights and on whose side.
#pragma once
#include <string>

class FightDataVo;

enum class Post { Lane, Car, Idol, Tower };

// A template of the bundle "battle/ai", and the name of its row.
std::string aiFor(Post post, bool isFriend, const FightDataVo& record);

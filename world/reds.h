// The red dots that the server lights. Rules say which are lit; the game hears what has changed as a tree, "redspot3".
//   call Reds.light with branch = "vip", lit = list("vip>v3", "seven>seven_day:2")
#pragma once
#include "world/player.h"

namespace world {

void tellReds(Player& player, Json& reply, bool login);

}  // namespace world

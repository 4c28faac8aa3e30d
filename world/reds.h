// The red dots that the server lights. A feature's rule "waits" tells which, and whoever claims what waits requires the same:
//   Vip.waits:
//     - call Vip.gifts
//     - list result = result into concat("vip>v", lv)
// All are asked after each request; the game hears of what has changed as a tree, "redspot3".
#pragma once
#include "world/player.h"

namespace world {

void tellReds(Player& player, Json& reply, bool login);

}  // namespace world

// Red dots that the server lights. A feature's rule "waits" returns them. The request for the reward checks the same rule, here Vip.gifts:
//   Vip.waits:
//     - call Vip.gifts
//     - list result = result into concat("vip>v", it)
// These rules run after requests. The reply carries dots that have changed, as a tree called "redspot3".
#pragma once
#include "world/player.h"

namespace world {

void tellReds(Player& player, Json& reply, bool login);

}  // namespace world

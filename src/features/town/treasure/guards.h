// Some chests have guards. Whoever has taken one fights them, and comes back to the beach.
#pragma once

struct User_chest_common;

namespace town {
void fightGuards(const User_chest_common& chest);
}

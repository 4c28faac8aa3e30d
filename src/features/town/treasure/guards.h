// Some chests have guards. Players who take such a chest fight them, and then return to the beach.
#pragma once

struct User_chest_common;

namespace town {
void fightGuards(const User_chest_common& chest);
}

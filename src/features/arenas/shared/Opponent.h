// The other player of a duel, out of what the server tells of him.
#pragma once
#include "battle/session/FightStartPvp.h"
#include "data/fights/FightPlayerVO.h"

namespace arenas {

// All of a descriptor that doesn't depend on how many cars he brings. entry: what the fighter was read from.
void describeOpponent(FightStartPvp& fight, const FightPlayerVO& fighter, const Json& entry);

FightStartArenaSuper::SiegeCarInfo carOf(const FightPlayerVO& fighter, const Json& user_formation, const List<User_pet>& heroes);

}  // namespace arenas

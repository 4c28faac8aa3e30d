// Builds the opponent in a duel from what the server sends.
#pragma once
#include "battle/session/FightStartPvp.h"
#include "data/fights/FightPlayerVO.h"

namespace arenas {

// Fills in what doesn't depend on the number of wagons. entry: the JSON that the fighter was read from.
void describeOpponent(FightStartPvp& fight, const FightPlayerVO& fighter, const Json& entry);

FightStartArenaSuper::SiegeCarInfo carOf(const FightPlayerVO& fighter, const Json& user_formation, const List<User_pet>& heroes);

}  // namespace arenas

// Helpers of the side modes: opponents, gains, and taps that are too fast.
#pragma once
#include "engine/core/json.h"
#include "engine/core/records.h"

class FightStartTypeBase;
class User_pet;

namespace sidemodes {

// Puts an opponent into the fight, and returns the opponent's heroes.
// players: the opponent's JSON, with "user_formation" and "user_tower_building". It can also be a list of parts.
List<User_pet> takeOpponent(FightStartTypeBase& fight, const Json& players, const std::string& backdrop);

void showGains(const Json& reply, Callback<> then = {});  // the reply's "addWards", if any. then: once they are closed
bool tapComesTooSoon(const std::string& key, float seconds);

}  // namespace sidemodes

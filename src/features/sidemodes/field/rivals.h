// Other leaders as the side modes show and fight them.
#pragma once
#include "engine/core/json.h"
#include "engine/core/records.h"

class FightStartTypeBase;
class User_pet;

namespace sidemodes {

// players: one side, or a list of its pieces, with "user_formation" and "user_tower_building". The result is his heroes.
List<User_pet> takeOpponent(FightStartTypeBase& fight, const Json& players, const std::string& backdrop);

void showGains(const Json& reply, Callback<> then = {});  // its "addWards", if it has any; "then" once he has put them away
bool tapComesTooSoon(const std::string& key, float seconds);

}  // namespace sidemodes

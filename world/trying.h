// What a request would do, without doing it: the lever "try".
#pragma once
#include "world/realm.h"

namespace world {

// "spar −20, i_1045 +1", "nothing", or "refused: " with why: a text's id, or the reply's own keys.
std::string tried(Realm& realm, int uid, const std::string& request, const std::string& parameters);

}  // namespace world

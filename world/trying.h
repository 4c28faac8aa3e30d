// What a request would change of a player's belongings, without doing it, and what has changed: the levers "try" and "balance".
#pragma once
#include <map>
#include <tuple>

#include "world/realm.h"

namespace world {

using Belongings = std::map<std::tuple<int, std::string, int>, int64_t>;  // purse and bag: by place in the list, code and id

// "spar −20, i_1045 +1", "nothing", or "refused: " with why: a text's id, or the reply's own keys.
std::string tried(Realm& realm, int uid, const std::string& request, const std::string& parameters);

// The same words for what has come and gone since "before", which then is the present.
std::string balance(const Realm& realm, int uid, Belongings& before);

}  // namespace world

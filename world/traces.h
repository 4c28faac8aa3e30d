// Describes what a request changes and replies, in words that don't depend on the time.
#pragma once
#include "world/realm.h"

namespace world {

// Returns how a player's records, or the shared ones, have changed: "user_item[5].num −1", "user_mail +1". Times are relative: "now +20".
std::vector<std::string> traces(const Realm& realm, const Json& before, const Json& after);

// Returns the contents of a reply: "rank 2".
std::vector<std::string> traces(const Realm& realm, const Json& reply);

}  // namespace world

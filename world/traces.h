// What a request leaves in the records and says in its reply, in words that are the same at another second.
#pragma once
#include "world/realm.h"

namespace world {

// Two states of a player, or of what all share: "user_item.num −1", "user_mail +1". A moment reads "now", "later" or "earlier".
std::vector<std::string> traces(const Realm& realm, const Json& before, const Json& after);

// "rank 2", "players [9]".
std::vector<std::string> traces(const Realm& realm, const Json& reply);

}  // namespace world

// The levers "try", "leaves", "deeds" and "balance": what requests would change, or have changed, in a player's purse and bag.
#pragma once
#include <map>
#include <tuple>

#include "net/codec.h"
#include "world/realm.h"

namespace world {

using Belongings = std::map<std::tuple<int, std::string, int>, int64_t>;  // amounts in purse and bag, by place in the tables, code and id

// Returns what a request would change: "spar −20, i_1045 +1", "nothing", or "refused: " and the reason.
// request: "Mail.GetPrize {id = 3}", or a line of a rule.
std::string tried(Realm& realm, int uid, const std::string& request);

// Returns what a request would change in everybody's records, its reply (world/traces.h), and what a second try would do differently.
std::string leaves(Realm& realm, int uid, const std::string& request);

// Like tried(), but the same at any time and with any dice. "#" is an amount that depends on them, "…" a change that may be missing. "":
// the request changes nothing, or is refused.
std::string surely(Realm& realm, int uid, const Json& account, const Request& request);

// Returns what has changed since `before`, as tried() does, and updates `before`.
std::string balance(const Realm& realm, int uid, Belongings& before);

}  // namespace world

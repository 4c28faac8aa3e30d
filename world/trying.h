// What a request would change of a player's belongings, without doing it, and what has changed: "try", "leaves", "deeds", "balance".
#pragma once
#include <map>
#include <tuple>

#include "net/codec.h"
#include "world/realm.h"

namespace world {

using Belongings = std::map<std::tuple<int, std::string, int>, int64_t>;  // purse and bag: by place in the list, code and id

// request: "Mail.GetPrize {id = 3}", or a line of rules. "spar −20, i_1045 +1", "nothing", or "refused: " with why: a text's name, or the
// reply's own keys.
std::string tried(Realm& realm, int uid, const std::string& request);

// What it would leave in everybody's records, and then what it would answer (world/traces.h); and what is different the next time.
std::string leaves(Realm& realm, int uid, const std::string& request);

// The words of "try" at whatever hour and with whatever luck: an amount that hangs on these reads #, and … stands for what may not come at
// all. Empty: it changes nothing, or is refused.
std::string surely(Realm& realm, int uid, const Json& account, const Request& request);

// Those words for what has come and gone since "before", which then is the present.
std::string balance(const Realm& realm, int uid, Belongings& before);

}  // namespace world

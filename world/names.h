// What each name in the rules means, found once, as they are read. A rule knows what its head and its own lines name, and the world's
// names. In "where", "by" and "into" the row's fields have names too.
#pragma once
#include <functional>
#include <set>

#include "world/realm.h"

namespace world {

using Names = std::set<std::string, std::less<>>;
using Misnamed = std::function<void(const Step& step, const std::string& why)>;  // a name that could be two things

Names namesOf(const Step& line);  // what it names itself
Names namesOf(const Part& part);
bool isOfWorld(const Realm& realm, std::string_view name);
void settleNames(const Realm& realm, AllRules& rules, const Misnamed& wrong = {});
void settleNames(const Realm& realm, Step& line);  // that stands alone

}  // namespace world

// What each name in the rules means, found once, as they are read. A rule knows what its head and its own lines name, and the world's
// names. In "where", "by" and "into" the row's fields have names too.
#pragma once
#include <set>

#include "world/realm.h"

namespace world {

using Names = std::set<std::string, std::less<>>;

Names namesOf(const Step& line);  // what it names itself
Names givenTo(const Part& part);  // what its head names, and "result"
Names namesOf(const Part& part);  // with what its lines name
bool isOfWorld(const Realm& realm, std::string_view name);
bool isOfRows(const Step& line, std::string_view clause);  // it is asked of each row
std::string twoMeanings(const std::string& name);          // what is wrong with a row's field that is called as something else

void settleNames(Realm& realm);
void settleNames(const Realm& realm, Step& line);  // that stands alone

// What is wrong with what a line gives the rule that it calls: all that its head names, and nothing else.
std::vector<std::string> misgiven(const Realm& realm, const Step& line);

}  // namespace world

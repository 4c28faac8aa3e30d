// Finds out what each name in the rules means, once, when they are read. A rule knows its parameters, the names that its own lines define,
// and what is known everywhere. In "where", "by" and "into" it also knows the row's fields.
#pragma once
#include <set>

#include "world/realm.h"

namespace world {

using Names = std::set<std::string, std::less<>>;

Names namesOf(const Step& line);  // names that the line defines
Names givenTo(const Part& part);  // its parameters, and "result"
Names namesOf(const Part& part);  // the same, and names that its lines define
bool isKnownEverywhere(const Realm& realm, std::string_view name);
bool isOfRows(const Step& line, std::string_view clause);  // whether this clause is calculated for each row
std::string twoMeanings(const std::string& name);          // the error for a name that is a row's field and something else, too

void settleNames(Realm& realm);
void settleNames(const Realm& realm, Step& line);  // a single line, such as a lever

// Returns what is wrong with the parameters that a line passes to a rule: those that are missing, and those that the rule doesn't take.
std::vector<std::string> misgiven(const Realm& realm, const Step& line);

}  // namespace world

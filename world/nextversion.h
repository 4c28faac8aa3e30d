// An update for the lever "changed", as if a new version had been published.
#pragma once
#include <map>
#include <string>

namespace world {

// Returns the update's files by path: changed copies of all bundles whose path contains `piece`, and the lists that name them.
std::map<std::string, std::string> nextVersion(const std::string& folder, const std::string& piece);

}  // namespace world

// What the bundle store holds once an update is published.
#pragma once
#include <map>
#include <string>

namespace world {

// The files that differ from those in the folder, by their paths: bundles whose paths hold the piece, and the lists that lead to them.
std::map<std::string, std::string> nextVersion(const std::string& folder, const std::string& piece);

}  // namespace world

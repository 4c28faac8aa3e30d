// Whose the game's files are. Its makers sign the version file, from which the sums of all others come, and their patches.
#pragma once
#include <string>
#include <vector>

#include "engine/io/hash.h"

std::string ownMakersKey();                       // the file with the key of who names none: made once, for all that he packs
SigningKeys makersKeys(const std::string& file);  // grown from what lies there. Where nothing does, it is made

using VersionItems = std::vector<std::string>;  // of version.txt: sums of the manifests, the catalogue and the newest; who vouches for them
std::string versionFile(const VersionItems& sums, const SigningKeys& makers);  // signed
std::string makerOf(const VersionItems& version);                              // his open key. "": nobody vouches for these sums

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

VersionItems versionIn(const std::string& body);  // of the file as it came. None: it can't be read

// The game follows its own makers, whose open key ships with it. A server that the player has named himself may have others: whose they are
// it tells when they first meet, and he is asked about any that come after them.
bool isTrusted(const VersionItems& version);
extern std::string otherMakers;  // about whom he has to be asked
void trustOtherMakers();         // he knows of them
extern std::string trustedKey;   // of whose files are loaded now: their patches have to bear it, too

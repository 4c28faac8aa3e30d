// Checks who made the game's files. The makers sign their patches and the version file, whose checksums cover all other files.
#pragma once
#include <string>
#include <vector>

#include "engine/io/hash.h"

std::string ownMakersKey();                       // the default file for the makers' key
SigningKeys makersKeys(const std::string& file);  // from this file, which is created if there is none

// The entries of version.txt: checksums of manifests, catalogue and newest versions, then the makers' key and signature.
using VersionItems = std::vector<std::string>;
std::string versionFile(const VersionItems& sums, const SigningKeys& makers);  // the text of the signed file
std::string makerOf(const VersionItems& version);  // public key of the makers who signed the file. "": no valid signature

VersionItems versionIn(const std::string& body);  // parses the file. Empty: it isn't valid

// Returns whether the game accepts these files. It trusts its own makers, whose public key ships with it. A server that the player has
// entered can have other makers. Their key is remembered at the first contact; if it changes later, the player is asked.
bool isTrusted(const VersionItems& version);
extern std::string otherMakers;  // key of the makers that the player is asked about. "": none
void trustOtherMakers();         // the player has accepted them
extern std::string trustedKey;   // key of the makers whose files are loaded now: patches need their signature, too

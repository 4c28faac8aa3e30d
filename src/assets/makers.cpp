/*
 * Signs the version file, reads it back and decides whether its makers are accepted. versionFile
 * and makerOf both build the signed text with sumsIn, so they have to agree on it. isTrusted
 * compares the signing key with the packaged one and the one remembered for namedServer, and
 * leaves a differing key in otherMakers until trustOtherMakers stores it.
 */
#include "assets/makers.h"

#include <stdexcept>

#include "engine/core/json.h"
#include "engine/core/log.h"
#include "engine/core/text.h"
#include "engine/io/files.h"
#include "engine/io/prefs.h"
#include "framework/GlobalData.h"

std::string ownMakersKey() { return settingsFile("makers.key"); }

SigningKeys makersKeys(const std::string& file) try {
  const std::string seed = fromBase64(onceWritten(file, base64(randomBytes(32))));
  if (seed.empty()) throw std::invalid_argument("");  // an empty seed would give random keys, new ones each time
  return makeSigningKeys(seed);
} catch (const std::invalid_argument&) {
  throw std::runtime_error(file + " holds no makers' key. Put your copy of it back: games out there take no update that bears another");
}

// Needs at least three items. Another order or separator would make the signatures of existing
// files invalid.
static std::string sumsIn(const VersionItems& version) { return join({version.begin(), version.begin() + 3}, "\n"); }

std::string versionFile(const VersionItems& sums, const SigningKeys& makers) {
  // Base64 has no "|", so makerOf gets exactly two words back.
  const std::string word = base64(makers.open) + "|" + base64(signature(sumsIn(sums), makers.secret));
  return Json::list({sums[0], sums[1], sums[2], word}).dump();
}

std::string makerOf(const VersionItems& version) try {
  const std::vector<std::string> words = version.size() > 3 ? splitAll(version[3], "|") : std::vector<std::string>();
  if (words.size() != 2) return "";
  const std::string open = fromBase64(words[0]);
  return isSigned(sumsIn(version), fromBase64(words[1]), open) ? open : "";
} catch (const std::invalid_argument&) {
  return "";  // not valid Base64
}

VersionItems versionIn(const std::string& body) try {
  const VersionItems version = listOf<std::string>(Json::parse(body));
  const auto isSum = [&](size_t item) { return splitAll(version[item], "|").size() > 1; };
  // The size is tested first, as isSum reads its item unchecked.
  return version.size() > 2 && isSum(1) && isSum(2) ? version : VersionItems();
} catch (const std::exception&) {
  return {};
}

std::string trustedKey, otherMakers;

static std::string makersEntry() { return "makers of " + namedServer; }

bool isTrusted(const VersionItems& version) {
  otherMakers.clear();
  const std::string maker = makerOf(version), key = base64(maker), entry = makersEntry();
  const bool isNamed = !maker.empty() && !namedServer.empty();
  // The first contact fills both stores, in this order. If only the device has an entry, prefs
  // takes the key just when the two match.
  if (isNamed && !devicePrefs().has(entry)) devicePrefs().set(entry, key);
  if (isNamed && !prefs().has(entry) && key == devicePrefs().get(entry)) prefs().set(entry, key);
  if (!maker.empty() && key == packagedData("Data/Hotfix")["openKey"].text()) return true;
  if (isNamed && key == prefs().get(entry)) return true;
  if (isNamed) otherMakers = key;
  else logError("the update isn't signed by this game's makers. If it is your own, build/play/pack signs it");
  return false;
}

// namedServer must still be the one that isTrusted looked at, as the entry's name is built anew.
void trustOtherMakers() { prefs().set(makersEntry(), std::exchange(otherMakers, {})); }

#include "assets/makers.h"

#include <stdexcept>

#include "engine/core/json.h"
#include "engine/core/text.h"
#include "engine/io/files.h"

std::string ownMakersKey() { return settingsFile("makers.key"); }

SigningKeys makersKeys(const std::string& file) { return makeSigningKeys(fromBase64(onceWritten(file, base64(randomBytes(32))))); }

static std::string sumsIn(const VersionItems& version) { return join({version.begin(), version.begin() + 3}, "\n"); }

std::string versionFile(const VersionItems& sums, const SigningKeys& makers) {
  const std::string word = base64(makers.open) + "|" + base64(signature(sumsIn(sums), makers.secret));
  return Json::list({sums[0], sums[1], sums[2], word}).dump();
}

std::string makerOf(const VersionItems& version) try {
  const std::vector<std::string> words = version.size() > 3 ? splitAll(version[3], "|") : std::vector<std::string>();
  if (words.size() != 2) return "";
  const std::string open = fromBase64(words[0]);
  return isSigned(sumsIn(version), fromBase64(words[1]), open) ? open : "";
} catch (const std::invalid_argument&) {
  return "";  // no Base64
}

/*
 * Makes altered copies of the chosen bundles and then rebuilds the lists that vouch for them, from
 * the inside out: bundles, catalogue, manifests, version.txt. Each list holds digests of the files
 * before it, so this order can't change. The files are returned, not written.
 */
#include "world/nextversion.h"

#include "assets/makers.h"
#include "assets/records.h"
#include "engine/core/text.h"
#include "engine/io/bundle.h"
#include "engine/io/files.h"

// Changes a bundle's bytes but not its contents. A zip file ends with a comment, and before that its length.
static std::string commented(std::string bundle, const std::string& comment) {
  // The length takes the last two bytes, low byte first. Setting the low one alone requires a
  // bundle without a comment so far, and a new comment under 256 bytes.
  bundle[bundle.size() - 2] = char(comment.size());
  return bundle + comment;
}

std::map<std::string, std::string> world::nextVersion(const std::string& folder, const std::string& piece) {
  const std::string store = Utility::GetPlatformName() + "/", catalogue = "assetbundleinfo";
  std::map<std::string, std::string> files;
  const Bundle old(folder + "/" + store + catalogue);
  const VersionItems version = listOf<std::string>(Json::parse(readFile(folder + "/" + store + "version.txt")));
  const SigningKeys makers = makersKeys(ownMakersKey());
  if (makerOf(version) != makers.open)
    throw std::runtime_error("these files bear another key than " + ownMakersKey() + ": no game would take an update signed with that");
  Json all = old.document(*old.find(catalogue));
  // The loop walks over a copy because it replaces entries of `all`.
  for (const auto& [name, about] : all.copy().members()) {
    if ((store + name).find(piece) == std::string::npos || name.ends_with(".mp4")) continue;  // films are no bundles
    const std::string& bytes = files[store + name] = commented(readFile(folder + "/" + store + name), piece);
    all.set(name, {{"size", bytes.size()}, {"md5", md5(bytes)}, {"hash128", md5(bytes)}, {"crc", int64_t(crc32(bytes))}});
  }
  const NewAsset list{{catalogue, "text", {}}, all.dump()};
  const std::string& bytes = files[store + catalogue] = bundleOf({&list, 1});

  std::vector<std::string> manifests = splitAll(version[0], "|");  // each manifest has its own digest
  for (size_t i = 0; i < manifests.size(); ++i) {
    const std::string path = store + Utility::GetPlatformName() + (i ? "_uc" : "");
    manifests[i] = md5(files[path] = commented(readFile(folder + "/" + path), piece));
  }
  // The third item of the old version is carried over unchanged.
  files[store + "version.txt"] = versionFile({join(manifests, "|"), md5(bytes) + "|" + text(crc32(bytes)), version[2]}, makers);
  return files;
}

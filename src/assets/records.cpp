/*
 * Registers the published records and the loaded assets by name together with their fields, turns
 * a catalogue entry into an AssetInfo, and supplies the hashing helpers used for bundles and
 * files.
 */
#include "assets/records.h"

#include "engine/core/log.h"
#include "engine/io/bundle.h"
#include "engine/io/files.h"
#include "engine/io/hash.h"

DESCRIBE("DownloadURLResponse", DownloadURLResponse, void, code, url, tipUp, title, content, urlUp, ignoreBtn);
DESCRIBE("BundleListInfo", BundleListInfo, void, key, bundles);
DESCRIBE("BundleRequestListAsset", BundleRequestListAsset, void, BundleListInfos);
DESCRIBE("NewVersionInofList", NewVersionInofList, void, newVersionList);
DESCRIBE("TextAsset", TextAsset, void, name, text);
DESCRIBE("DataAsset", DataAsset, void, name, json);
DESCRIBE("PictureAsset", PictureAsset, void, name);
DESCRIBE("SoundAsset", SoundAsset, void, name);

const std::string& AssetInfo::NewHash128() {
  // An empty string means not derived yet, so a value that came with the catalogue is kept. Once
  // set, later changes to hash128 or crc no longer alter it.
  if (m_newHash128.empty()) m_newHash128 = Utility::GetMd5Hash(hash128 + text(crc));
  return m_newHash128;
}

AssetInfo assetInfoOf(const Json& from) {
  // crc is read as 64 bits first, because a value such as 3000000000 fits uint32_t but not int.
  AssetInfo info{as<int>(from["size"]), from["md5"].text(), from["hash128"].text(), uint32_t(as<int64_t>(from["crc"])),
                 from["m_newHash128"].text()};
  info.NewHash128();
  return info;
}

std::string Utility::GetPlatformName() { return "Android"; }
std::string Utility::GetMd5Hash(std::string_view text) { return md5(text); }
std::string Utility::GetMD5(const std::string& fileName) {
  try {
    return isFile(fileName) ? md5OfFile(fileName) : "";
  } catch (const std::exception& problem) {
    logError(problem.what());
    return "";
  }
}

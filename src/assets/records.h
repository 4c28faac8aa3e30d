// Records that the server publishes with the bundles, and the loaded form of assets.
#pragma once
#include <map>

#include "engine/core/describe.h"

template <class T> using Names = std::map<std::string, T, std::less<>>;  // by name, mostly a bundle's

// The catalogue's record of one bundle.
struct AssetInfo {
  int size = 0;     // bytes to download
  std::string md5;  // of the whole file
  std::string hash128;
  uint32_t crc = 0;
  std::string m_newHash128;
  const std::string& NewHash128();  // names this version in the download cache
};
AssetInfo assetInfoOf(const Json& from);

struct StreamingAssetBundle : AssetInfo {  // ships inside the package
  std::string name;
};

struct AssetBundleManifest : Object {
  struct Entry {
    std::string hash;
    std::vector<std::string> dependencies;  // direct and indirect ones; each comes after its own dependencies
  };
  Names<Entry> bundles;
};

struct DownloadURLResponse : Object {
  int code = 0;     // other than 0: refused, and content says why
  std::string url;  // root of the bundle store
  int tipUp = 0;    // 1: a new package is offered
  std::string title, content, urlUp;
  int ignoreBtn = 1;  // 1: the offer can be closed
};

struct BundleListInfo {
  std::string key;
  std::vector<std::string> bundles;
};
struct BundleRequestListAsset : Object {
  BundleListInfo BundleListInfos;
  std::vector<std::string> GetBundleList(const std::string&) const { return {}; }
};

struct NewVersionInofList : Object {
  std::vector<std::string> newVersionList;
};

// Loaded assets. Templates become SceneObjects instead. Documents with a class become records of it, unless a DataAsset is asked for.
struct TextAsset : Object {
  std::string name, text;  // text: any bytes
};
struct DataAsset : Object {
  std::string name;
  Json json;
};
struct PictureAsset : Object {  // shown by its name
  std::string name;
};
struct SoundAsset : Object {  // played by its name
  std::string name;
};

struct AssetPackInfo {  // where a shipped bundle is
  std::string path;
  uint64_t offset = 0, size = 0;  // size 0: the file holds only this bundle
};

namespace Utility {
std::string GetPlatformName();
std::string GetMd5Hash(std::string_view text);
std::string GetMD5(const std::string& fileName);  // "" when there is no such file
}  // namespace Utility

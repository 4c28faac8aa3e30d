// A bundle: a zip file whose first entry, "index.json", lists the assets that follow, by name and type.
#pragma once
#include <span>

#include "engine/core/json.h"
#include "engine/core/ref.h"

// Types: "text", "data" (a document; about.class names the described record that it fills, if any), "view" (the layout of a screen),
// "template" (scene objects), "picture", "sound", "video", "database", "manifest". The letter case of names doesn't matter.
struct BundleAsset {
  std::string name, type;
  Json about;  // known without reading the asset: a picture's size and frames, a sound's volume
};

class Bundle : public Object {
 public:
  // Opens a file, or a part of one. Throws if it isn't there, isn't a bundle, or doesn't match its MD5 sum ("": not checked).
  explicit Bundle(const std::string& path, const std::string& md5 = "", uint64_t offset = 0, uint64_t size = 0);
  ~Bundle() override;
  const std::vector<BundleAsset>& assets() const { return all; }
  const BundleAsset* find(std::string_view name, std::string_view type = {}) const;  // type "": any
  std::string bytes(const BundleAsset& asset) const;                                 // throws if it is damaged
  Json document(const BundleAsset& asset) const { return Json::parse(bytes(asset)); }

 private:
  struct zip* archive = nullptr;
  std::vector<BundleAsset> all;
  std::vector<std::pair<std::string, size_t>> places;  // each asset's index in `all`, by lower-case name
};

struct NewAsset : BundleAsset {
  std::string bytes;
};
std::string bundleOf(std::span<const NewAsset> assets);  // the same assets always give the same bytes

// Returns a file's MD5 sum. Computes it again only if the file has changed. Throws if the file can't be read.
std::string md5OfFile(const std::string& path, uint64_t offset = 0, uint64_t size = 0);

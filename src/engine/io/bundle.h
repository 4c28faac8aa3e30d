// A bundle: a zip file whose first entry, "index.json", lists the assets that follow, by name and type.
#pragma once
#include <span>

#include "engine/core/json.h"
#include "engine/core/ref.h"

// Types: "text", "data" (a document for a described record, its type in about.class), "template" (scene objects), "picture",
// "sound", "database". The letter case of names doesn't matter.
struct BundleAsset {
  std::string name, type;
  Json about;  // what is known without reading it: a picture's size and frames, a sound's length
};

class Bundle : public Object {
 public:
  // A file, or a part of one. Throws with a sentence if it isn't there, is no bundle, or differs from its sum ("": not checked).
  explicit Bundle(const std::string& path, const std::string& md5 = "", uint64_t offset = 0, uint64_t size = 0);
  ~Bundle() override;
  const std::vector<BundleAsset>& assets() const { return all; }
  const BundleAsset* find(std::string_view name, std::string_view type = {}) const;  // of any type unless told
  std::string bytes(const BundleAsset& asset) const;                                 // throws if it is damaged
  Json document(const BundleAsset& asset) const { return Json::parse(bytes(asset)); }

 private:
  struct zip* archive = nullptr;
  std::vector<BundleAsset> all;
  std::vector<std::pair<std::string, size_t>> places;  // by lower-case name
};

struct NewAsset : BundleAsset {
  std::string bytes;
};
std::string bundleOf(std::span<const NewAsset> assets);  // the same assets always give the same bytes

// Reckoned once, until the file changes. Throws if it can't be read.
std::string md5OfFile(const std::string& path, uint64_t offset = 0, uint64_t size = 0);

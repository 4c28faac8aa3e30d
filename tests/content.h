// The game's own content in a test: words, texts, tables, views and pictures, packed once and read as the game reads them.
#pragma once
#include <algorithm>
#include <map>

#include "data/database.h"
#include "engine/draw/pictures.h"
#include "engine/interface/fields.h"
#include "engine/io/bundle.h"
#include "engine/io/files.h"
#include "engine/io/localisation.h"
#include "framework/GlobalData.h"
#include "tools/pack/pack.h"
#include "ui/views/templates.h"

struct PackedContent {
  static std::string file(const std::string& bundle) {
    return "build/content/" + (bundle == packageBundle ? "package/" : std::string(platformName) + "/") + bundle;
  }
  // Opens a bundle at its first use and keeps it open until the program ends. For a missing file
  // the entry stays null, so the next call looks for the file again.
  static Ref<Bundle> bundle(const std::string& name) {
    static std::map<std::string, Ref<Bundle>> open;
    Ref<Bundle>& found = open[name];
    if (!found && isFile(file(name))) found = make<Bundle>(file(name));
    return found;
  }
  static Json document(const std::string& from, std::string_view name) {
    const Ref<Bundle> open = bundle(from);
    const BundleAsset* found = open ? open->find(name) : nullptr;
    return found ? open->document(*found) : Json();
  }
  // Returns the bundle along with the asset, as the asset belongs to it.
  static std::pair<Ref<Bundle>, const BundleAsset*> picture(std::string_view name) {
    const size_t slash = std::min(name.rfind('/'), name.size());
    const std::string_view last = name.substr(std::min(slash + 1, name.size()));
    // For a/b/c, it tries the asset a/b/c in the package, then c in the bundle a/b, then c in the
    // bundle a/b/c. The first match wins. Bundles are looked up in lower case.
    for (const auto& [home, asset] : {std::pair(std::string_view(packageBundle), name), {name.substr(0, slash), last}, {name, last}})
      if (const Ref<Bundle> open = bundle(lower(home)))
        if (const BundleAsset* found = open->find(asset, "picture")) return {open, found};
    return {};
  }
};

inline void useContent() {
  // Runs once for the whole program. If packing reports a problem it throws, the variable stays
  // unset, and the next call packs again.
  static const bool packed = [] {
    if (std::getenv("WALLMARCH_PACKED")) return true;  // ./test has packed already, as it runs many tests side by side
    for (const Problem& problem : pack({}).problems)
      throw std::runtime_error(problem.file + ":" + text(problem.line) + ": " + problem.text);
    return true;
  }();
  (void)packed;
  pictureAbout = [](std::string_view name) -> const Json* {
    const auto [bundle, asset] = PackedContent::picture(name);
    // The pointer outlives the local reference because PackedContent keeps its bundles open.
    return asset ? &asset->about : nullptr;
  };
  pictureBytes = [](std::string_view name) {
    const auto [bundle, asset] = PackedContent::picture(name);
    return asset ? bundle->bytes(*asset) : "";
  };
  packagedData = [](std::string_view name) { return PackedContent::document(packageBundle, name); };
  bundledData = [](std::string_view bundle, std::string_view name) { return PackedContent::document(std::string(bundle), name); };
  // Needs packagedData, so the functions above must be set first.
  useWords(packagedData("words"));
  GlobalData::I()->currentLanguage(LanguageType::en);
  addTerms("en", PackedContent::document("texts.en", "texts"));
  const Ref<Bundle> db = PackedContent::bundle("db");
  // The database is the first asset of its bundle. Its bytes replace whatever configuration was
  // open.
  openConfiguration(db->bytes(db->assets().front()));
  // Templates kept from before could otherwise be used with the new content.
  forgetTemplates();
}

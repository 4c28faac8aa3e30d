// Reads models, mounts and dresses directly from the packed content, for tests without a bundle store.
#pragma once
#include "assets/AssetBundleManager.h"
#include "stage/persons/loading.h"
#include "tests/content.h"
#include "tests/kept.h"

class PackedModels {
  const Kept kept{models::hasBundle, models::load};
  // Names only the bundles that open() itself added, so that the destructor leaves those loaded by
  // others in place. It is static because open() is.
  static inline std::vector<std::string> opened;

 public:
  PackedModels() {
    models::hasBundle = [](const std::string& name) { return bool(PackedContent::bundle(name)); };
    // Opens the bundles that the wanted one depends on before the bundle itself, and calls then
    // before it returns, so callers here get their model without a step of the loop.
    models::load = [](const models::Source& source, const Type& type, models::Fetched then) {
      open("clips");  // every fight uses these clips
      static const Json manifest = PackedContent::document(platformName, "AssetBundleManifest");
      for (const std::string& needed : listOf<std::string>(manifest["bundles"][source.bundle]["dependencies"])) open(needed);
      then(open(source.bundle)->GetAsset(source.asset, &type));
    };
  }
  ~PackedModels() {
    for (const std::string& name : std::exchange(opened, {})) AssetBundleManager::LoadedAssetBundles.erase(name);
  }
  static Ref<LoadedAssetBundle> open(const std::string& name) {
    // The reference points into the map, so filling it below also stores the bundle; a second
    // open() of the name finds it there.
    Ref<LoadedAssetBundle>& bundle = AssetBundleManager::LoadedAssetBundles[name];
    if (!bundle) {
      bundle = make<LoadedAssetBundle>(name, PackedContent::bundle(name));
      opened.push_back(name);
    }
    return bundle;
  }
};

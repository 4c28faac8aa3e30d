// Bundles for a screen or an object, with all they need: AppLoad::LoadAsset("icon/item", key, {this, &View::show}).
// They stay until LoadManager::UnloadAssetBundleGroup(key).
#pragma once
#include "assets/LoadManager.h"

struct AppLoad {
  static void LoadAsset(const BundleNames& names, const std::string& cacheKey, BundlesLoaded onComplete) {
    LoadManager::LoadAssetBundle(names, {.group = cacheKey, .onCompleted = std::move(onComplete)});
  }
  static void LoadAsset(const std::string& name, const std::string& cacheKey, BundlesLoaded onComplete) {
    LoadAsset(BundleNames{name}, cacheKey, std::move(onComplete));
  }
};

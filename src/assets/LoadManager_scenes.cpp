// Loads scenes, built in or from bundles, with a screen that shows the progress.
#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "assets/package.h"
#include "engine/core/log.h"

// Finds the document of a scene, in the package or in an open bundle, and hands it to scenes,
// either to load now or as a load to wait for. Loads started by LoadLevelAsync also go into
// levels; watchLevels reports their average progress and runs loadLevelAction once all are done.
// Loads from a given bundle stay out of levels, so their callers watch the returned SceneLoading
// themselves. The coroutine changes scenes by way of one named Empty.
constexpr const char* builtInScenes = "scenes/";

std::string LoadManager::levelName(int index) {
  const Ref<LoadedAssetBundle> package = packaged();
  // index drops only at names under scenes/, so with scenes/A, icons/B and scenes/C an index of 1
  // gives C; the 7 cuts off that prefix. An index past the end gives an empty name.
  if (package)
    for (const BundleAsset& asset : package->m_AssetBundle->assets())
      if (asset.name.starts_with(builtInScenes) && index-- == 0) return asset.name.substr(7);
  return "";
}

// Returns the built-in scene of this name, otherwise one from an open bundle.
Json LoadManager::levelDocument(const std::string& name) {
  const auto in = [](const Ref<LoadedAssetBundle>& bundle, const std::string& asset) {
    const BundleAsset* found = bundle && bundle->m_AssetBundle ? bundle->m_AssetBundle->find(asset) : nullptr;
    return found && (found->type == "template" || found->type == "data") ? bundle->m_AssetBundle->document(*found) : Json();
  };
  Json document = in(packaged(), builtInScenes + name);
  // The package is asked first, so an open bundle can't replace a built-in scene of the same name.
  for (const auto& [key, bundle] : AssetBundleManager::LoadedAssetBundles)
    if (document.isNull()) document = in(bundle, name);
  if (document.isNull() && name != "Empty") logError("there is no scene " + name);
  return document;
}

// --- scenes by name

static void showProgress(const Ref<LoadProgressUI>& screen, const Ref<SceneLoading>& loading) {
  if (screen) screen->AddHandle(LoadingProgressInfo::Level)->levelAsync = loading;
}

Ref<SceneLoading> LoadManager::LoadLevelAsync(const std::string& name, const Level& how) {
  const Ref<LoadManager> self = CreateInstance(true);
  const Ref<SceneLoading> loading = scenes.load(name, levelDocument(name), how.additive);
  self->levels.push_back(loading);
  if (self->LoadSceneUI && !how.additive) self->LoadSceneUI->timeForClosingUI = how.timeForClosingUI;
  if (how.isShowUI && self->LoadSceneUI) {
    showProgress(self->LoadSceneUI, loading);
    self->LoadSceneUI->StartProgress();
  }
  // There is one slot for the action: a later call replaces it, and it runs when all pending
  // levels are done, not once for each.
  self->loadLevelAction = how.action;
  return loading;
}

bool LoadManager::LoadBuiltInLevel(const std::string& name) {
  const Json document = levelDocument(name);
  if (!document.isNull()) scenes.loadNow(name, document, false);
  return !document.isNull();
}

void LoadManager::LoadLevelAdditiveAsync(const BundleNames& names, Callback<> action, bool isShowUI) {
  for (const std::string& name : names) LoadLevelAsync(name, {action, isShowUI, true});
  CreateInstance(true)->loadLevelAction = action;
}

void LoadManager::SetProgress(Callback<float> progress) { CreateInstance(true)->progressAction = std::move(progress); }
void LoadManager::SetLoadUISetActive(bool on, float progress) {
  if (const auto screen = CreateInstance(true)->LoadSceneUI) screen->SetActive(on, progress);
}

void LoadManager::watchLevels() {
  if (levels.empty()) return;
  float sum = 0;
  bool done = true;
  for (const auto& loading : levels) {
    sum += loading->progress;
    done &= loading->isDone;
  }
  // With one level at 1 and another at 0.5 this reports 0.75. The return for an empty list above
  // also prevents a division by zero.
  progressAction(sum / float(levels.size()));
  if (!done) return;
  // Both the list and the action are emptied before the action runs, so that what it queues isn't
  // wiped afterwards.
  levels.clear();
  std::exchange(loadLevelAction, {})();  // this may load the next scene
}

// --- scenes of a given bundle

static Json bundleLevel(const std::string& bundle, const std::string& name) {
  const std::string home = AssetBundleManager::RemapVariantName(bundle);
  const Ref<LoadedAssetBundle> loaded = AssetBundleManager::GetLoadedAssetBundle(home, false);
  const BundleAsset* asset = loaded && loaded->m_AssetBundle ? loaded->m_AssetBundle->find(name) : nullptr;
  if (!asset) logError("There is no load scene with name \"" + name + "\" in " + home);
  return asset ? loaded->m_AssetBundle->document(*asset) : Json();
}

bool LoadManager::LoadBundleLevel(const std::string& bundle, const std::string& name, bool additive) {
  const Json document = bundleLevel(bundle, name);
  if (!document.isNull()) scenes.loadNow(name, document, additive);
  return !document.isNull();
}

Ref<SceneLoading> LoadManager::LoadBundleLevelAsync(const std::string& bundle, const std::string& name, bool additive) {
  const Json document = bundleLevel(bundle, name);
  return document.isNull() ? nullptr : scenes.load(name, document, additive);
}

// The strings are taken by value because the coroutine goes on after the caller's arguments may be
// gone.
Routine LoadManager::LoadBundleLevelAsync(std::string bundle, std::string name, Callback<float> onUpdate) {
  // Empty is added before the other scenes are unloaded, so that one stays open in between.
  scenes.loadNow("Empty", levelDocument("Empty"), true);
  const BundleNames kept(1, "Empty");
  co_await UnloadCurrentSceneAsync(kept);
  const Ref<SceneLoading> loading = LoadBundleLevelAsync(bundle, name, true);
  if (!loading) {
    logError(format("Load Scene Error {0}:::{1}", bundle, name));
    co_return;
  }
  while (!loading->isDone) {
    onUpdate(1);
    co_await frame();
  }
  scenes.activate(name);
  scenes.merge("Empty", name);
}

Routine LoadManager::UnloadCurrentSceneAsync(BundleNames keepScenes) {
  for (const std::string& name : scenes.open()) {
    // A kept scene, or one that scenes doesn't unload, costs no frame.
    if (std::ranges::find(keepScenes, name) != keepScenes.end() || !scenes.unload(name)) continue;
    co_await frame();
  }
  // The sweep comes last, when the unloaded scenes no longer need templates from closed bundles.
  AssetBundleManager::UnloadUnusedAssets();
}

/*
 * Replaces the running scenes in one coroutine per loader. Create puts a loader on an object of
 * its own; once that starts, load() fetches the bundles, passes through the scene "Empty", adds
 * the new scenes one by one, opens a view if one is named, and runs onComplete before it lets the
 * loading screen close. The bundle callbacks and load() share `loaded` and the progress handle.
 * The static currentSceneGroup carries the group names over to the next loader, which unloads
 * them.
 */
#include "ui/views/UISceneLoader.h"

#include <algorithm>

#include "assets/LoadProgressUI.h"
#include "assets/refusals.h"
#include "engine/core/log.h"
#include "engine/draw/showing.h"
#include "framework/DataPort.h"
#include "ui/views/shell.h"

DESCRIBE("UISceneLoader", UISceneLoader, void);

Question<bool()> battlePreloaded([] { return true; });

static const AtReentry leadNowhere{[] {
  for (const Ref<UISceneLoader>& loader : loop.findAll<UISceneLoader>()) destroy(&loader->object());
}};

// Times are in seconds.
constexpr double worthAScreen = .5;  // the last picture stays at least this long, and so does a loading screen once it is visible
constexpr double settling = .1;      // until wagon and buttons are in place
constexpr float ofBundles = .9f;     // share of a scene's progress for loading its bundles; the rest is for building it

Ref<UISceneLoader> UISceneLoader::Create(std::vector<UISceneLoadConfig> scenes, How how) {
  static int count = 0;
  const Ref<SceneObject> object = create("UISceneLoader");
  keep(object);
  const Ref<UISceneLoader> loader = object->add<UISceneLoader>();
  loader->scenes_ = std::move(scenes);
  loader->how = std::move(how);
  // A number of its own for each loader, "scenes1", then "scenes2", lets the previous bundles go
  // while the new ones stay.
  loader->group = "scenes" + text(++count);
  stillUntil = loop.realTime + worthAScreen;
  return loader;
}

void UISceneLoader::UnloadAssetBundleGroup() {
  LoadManager::UnloadAssetBundleGroup(std::exchange(currentSceneGroup, {}), {.unloadAllLoadedObjects = true, .resourcesUnload = false});
}

void UISceneLoader::glide(float to, float part) {
  if (progress) progress->SetCustomProgress(progress->CustomProgress(), to * part, .5f);
}

// Returns null if no scene comes from a bundle, and then sets `loaded` at once, so that load()
// doesn't wait. A failed load destroys the loader's object.
Ref<AssetBundleUpdate> UISceneLoader::bundles(float part) {
  BundleNames names;
  for (const UISceneLoadConfig& each : scenes_) {
    if (!each.bundle) continue;
    names.push_back("town/" + lower(each.scene));
    if (lower(each.scene) == "main")
      for (const std::string& more : AssetBundleUpdate::GetBundleList("main_ui")) names.push_back(more);
  }
  if ((loaded = names.empty())) return nullptr;
  const BundlesLoaded done{this, [this] { loaded = true; }}, givenUp{this, [this] { destroy(&object()); }};
  const BundlesLoaded update{
      this, [this, part](const Ref<AssetBundleUpdate>& update, const BundleNames&) { glide(part, update ? update->cacheProgress() : 1); }};
  return LoadManager::LoadAssetBundle(
      names, {.group = group, .onCompleted = done, .onUpdate = update, .onFailed = givenUp, .runInBackground = true});
}

Routine UISceneLoader::load() {
  const Ref<LoadProgressUI> screen = LoadManager::CreateInstance(true)->LoadSceneUI;
  if (screen) {
    screen->Begin();
    progress = screen->AddHandle(LoadingProgressInfo::Custom, {}, {}, 100);
    screen->StartProgress(how.screenAfter);
  }
  // Two bundle scenes of 40 percent give 72 here. Building adds 4 for each, so the bar goes on to
  // 76 and 80, and to 100 only after onComplete.
  float full = 0;
  for (const UISceneLoadConfig& each : scenes_) full += each.bundle ? each.progress * ofBundles : 0;
  const Ref<AssetBundleUpdate> update = bundles(full);
  if (screen) screen->fetching = update;
  for (; !loaded; co_await frame())
    if (update && update->isInNetDoloading) glide(full, update->netProgress);
  glide(full, 1);

  // The old scenes make way for an empty one first. The new ones are added to it, and it is
  // unloaded once they are there.
  const Ref<SceneLoading> empty = LoadManager::LoadLevelAsync("Empty", {.isShowUI = false});
  while (!empty->isDone) co_await frame();
  for (size_t i = 0; i < scenes_.size(); ++i) {
    const UISceneLoadConfig& each = scenes_[i];
    const std::string bundle = "town/" + lower(each.scene);
    Ref<SceneLoading> loading;
    if (each.scene.empty()) logError("a scene without a name is to be loaded");
    else if (each.bundle) loading = LoadManager::LoadBundleLevelAsync(bundle, each.scene, true);
    else loading = LoadManager::LoadLevelAsync(each.scene, {.isShowUI = false, .additive = true});
    if (!loading) {
      logError("Scene not found");
      co_return mustRestart();
    }
    while (!loading->isDone) co_await frame();
    if (!i) scenes.activate(each.scene);
    full += each.progress * (1 - ofBundles);
    glide(full, 1);
  }
  scenes.unload("Empty");
  co_await frame();

  if (!how.uiViewName.empty()) {
    co_await seconds(.5);
    OpenUI(how.uiViewName);
    co_await frame();
  }
  while (!battlePreloaded()) co_await frame();
  // To hold the loading screen, the callback must set onCompleteWait before it returns: the loop
  // below tests it in the same frame.
  how.onComplete(Ref<UISceneLoader>(this));
  if (progress && how.killLoadingUI) progress->SetCustomProgress(100);
  while (onCompleteWait) co_await frame();
  if (screen && how.killLoadingUI) {
    // If the screen is seen since 10.0 and it is now 10.2, this gives 0.3 seconds; from 10.5 on it
    // gives 0.
    screen->timeForClosingUI = screen->isSeen() ? float(std::max(0., screen->seenSince + worthAScreen - loop.realTime)) : 0;
    screen->EndBegin();
  }
  stillUntil = loop.realTime + settling;
  // Must come before the new group is added, or the new scenes would lose their bundles. If it is
  // skipped, the older groups stay in the list for a later loader to unload.
  if (how.unloadLastBundle) UnloadAssetBundleGroup();
  currentSceneGroup.push_back(group);
  destroy(&object());
}

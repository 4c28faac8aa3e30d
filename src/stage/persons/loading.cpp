/*
 * Finds assets in bundles and hands them over, or puts copies of them into the scene. instance()
 * builds on fetch(), and both reach the bundles through the replaceable questions hasBundle and
 * load. Everything loaded belongs to a group, and the code that creates a group here also has to
 * release it when the asset can't be delivered.
 */
#include "stage/persons/loading.h"

#include "assets/AssetBundleUpdate.h"
#include "assets/LoadManager.h"
#include "engine/core/log.h"
#include "engine/io/hash.h"

namespace models {
static bool isPublished(const std::string& bundle) {
  return AssetBundleUpdate::IsInitialize && AssetBundleManager::HashAssetBundle(bundle, true);
}

static void loadPublished(const Source& source, const Type& type, Fetched then) {
  // The main bundle is requested unchecked, as fetch() has already found that it exists; only the
  // extra ones are filtered.
  BundleNames names{source.bundle};
  std::ranges::copy_if(source.also, std::back_inserter(names), [](const std::string& name) { return !name.empty() && exists(name); });
  const BundlesLoaded failed{forever(), [then] { then(nullptr); }};
  const BundlesLoaded arrived{forever(), [source, type = &type, then] {
                                const auto give = [=](const Ref<BundleRecord>& record) { then(record->GetAsset(source.asset, type)); };
                                LoadManager::WhenOpen(source.bundle, {forever(), give}, {.group = source.group});
                              }};
  LoadManager::LoadAssetBundle(names, {.group = source.group, .onCompleted = arrived, .onFailed = failed, .runInBackground = true});
}

Question<bool(const std::string&)> hasBundle{isPublished};
Question<void(const Source&, const Type&, Fetched)> load{loadPublished};

bool exists(const std::string& bundle) { return hasBundle(lower(bundle)); }

void release(const std::string& group) {
  if (!group.empty() && LoadManager::IsValid()) LoadManager::UnloadAssetBundleGroup(group);
}

std::string fetch(Source source, const Type& type, Fetched then) {
  const bool ownGroup = source.group.empty();
  if (ownGroup) source.group = guid();
  source.bundle = lower(source.bundle);
  // The delay of 0 puts even an immediate failure into a later turn of the loop, so the caller has
  // the returned group before the answer comes. The receiver is tested only then, as it may have
  // gone meanwhile.
  const Fetched later{forever(), [group = source.group, ownGroup, then](const Ref<Object>& asset) {
                        const auto hand = [=] {
                          if (ownGroup && (!asset || !then)) release(group);
                          then(asset);
                        };
                        loop.after(0, {forever(), hand}, Clock::real);
                      }};
  if (exists(source.bundle) && !source.asset.empty()) load(source, type, later);
  else later(nullptr);
  return source.group;
}

std::string instance(Source source, const Ref<SceneObject>& parent, Callback<const Ref<SceneObject>&, const std::string&> then) {
  const bool ownGroup = source.group.empty();
  // Made here and not in fetch(), which would otherwise treat the group as its own. So place()
  // alone decides on the release, and it also covers a parent that has gone or an asset that isn't
  // a SceneObject.
  if (ownGroup) source.group = guid();
  const auto place = [source, ownGroup, parent, then](const Ref<Object>& asset) {
    const Ref<SceneObject> original = cast<SceneObject>(asset);
    if (!original && !source.asset.empty() && !exists(source.bundle)) logError("there is no model " + source.bundle);
    const bool wanted = original && then && !parent.gone();
    if (!wanted && ownGroup) release(source.group);
    then(wanted ? instantiate(original, parent) : nullptr, source.group);
  };
  return fetch(source, *Described<SceneObject>::type, {forever(), place});
}
}  // namespace models

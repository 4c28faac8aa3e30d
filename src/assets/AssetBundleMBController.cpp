/*
 * Loads bundles for views under group names, so that one call to LoadManager releases all that a
 * view has used. BundleGroup keeps requests in a waiting list until finish() records the bundle
 * and calls them back; giving up the group's name makes loads still under way stale.
 * AssetBundleTrack does the same for any scene object by collecting group keys on it, and releases
 * them in onDestroy.
 */
#include "assets/AssetBundleMBController.h"

#include <algorithm>

#include "engine/io/hash.h"

DESCRIBE("AssetBundleMBController", AssetBundleMBController, void, UnloadBundle);
DESCRIBE("AssetBundleSelectableController", AssetBundleSelectableController, Button, UnloadBundle);
DESCRIBE("AssetBundleTrack", AssetBundleTrack, void, keys);

const std::string& BundleGroup::assetID() {
  // The name is made on first use. An empty one tells UnloadBundle that there is nothing to
  // release.
  if (m_assetID.empty()) m_assetID = guid();
  return m_assetID;
}

void BundleGroup::LoadAssetBundle(const std::string& bundle, const std::string& assetKey, Callback<> callBack) {
  if (isLoaded(bundle)) {
    waiting.erase(assetKey);  // drops an older request with this key
    // Runs before this method returns, so callers must be ready for the callback at once.
    callBack();
    return;
  }
  waiting[assetKey] = {bundle, std::move(callBack)};
  // One load per bundle is enough: finish() serves all requests that wait for it by then.
  if (!loadingBundle.insert(bundle).second) return;
  // The owner may be gone by the time the bundle is open, or may have released the group. Then the group is unloaded here.
  const std::string group = assetID();
  // The owner is tested first, because m_assetID can't be read once the owner is gone.
  const auto done = [owner = Watch(self()), this, bundle, group](bool open) {
    if (owner && m_assetID == group) finish(bundle, open);
    else LoadManager::UnloadAssetBundleGroup(group);
  };
  const auto opened = [=](const Ref<BundleRecord>& record) { done(bool(record->m_AssetBundle)); };
  // These callbacks are bound to forever() and not to the owner, as the group must be unloaded
  // even when the owner no longer exists.
  const BundlesLoaded loaded{forever(), [=] { LoadManager::WhenOpen(bundle, {forever(), opened}, {.group = group}); }};
  LoadManager::LoadAssetBundle(
      bundle, {.group = group, .onCompleted = loaded, .onFailed = {forever(), [=] { done(false); }}, .runInBackground = true});
}

void BundleGroup::finish(const std::string& bundle, bool open) {
  // Cleared before the callbacks run, so that one of them can ask again for a bundle that failed
  // and start a new load.
  loadingBundle.erase(bundle);
  if (open) loadedBundle.insert(bundle);
  // The callbacks are moved out first, since they may add requests or release the group and so
  // change the list during the loop. They run after a failure, too.
  std::vector<Callback<>> calls;
  for (auto one = waiting.begin(); one != waiting.end();) {
    if (one->second.bundle != bundle) ++one;
    else {
      calls.push_back(std::move(one->second.callBack));
      one = waiting.erase(one);
    }
  }
  for (const auto& call : calls) guarded("bundle", [&] { call(); });
}

void BundleGroup::SetImageBundleSprite(const Ref<Image>& image, const std::string& bundle, const std::string& asset, Callback<> callBack) {
  if (!image) return callBack();
  // The image's id is the key, so a newer picture for the same image replaces a waiting one, and a
  // slow older load can't overwrite it.
  LoadAssetBundle(bundle, text(image->object().id()), {self(), [=, this] {
                                                         if (isLoaded(bundle)) setPicture(image, bundle + "/" + asset);
                                                         callBack();
                                                       }});
}

void BundleGroup::UnloadBundle() {
  if (m_assetID.empty()) return;
  // The name goes first: a load that ends later finds another name and unloads its own group.
  // Waiting callbacks are dropped without being called.
  const std::string group = std::exchange(m_assetID, "");
  loadingBundle.clear();
  loadedBundle.clear();
  waiting.clear();
  LoadManager::UnloadAssetBundleGroup(group);
}

// --- AssetBundleTrack

Ref<AssetBundleTrack> AssetBundleTrack::GetOrAddTrack(const Ref<SceneObject>& object, const std::vector<std::string>& keys,
                                                      bool autoUnloadIfNull) {
  if (!object) {
    // With no object to hold the keys, nothing would release these groups later.
    if (autoUnloadIfNull && !keys.empty()) LoadManager::UnloadAssetBundleGroup(keys, {});
    return nullptr;
  }
  const Ref<AssetBundleTrack> track = object->getOrAdd<AssetBundleTrack>();
  for (const std::string& key : keys)
    if (std::ranges::find(track->keys, key) == track->keys.end()) track->keys.push_back(key);
  return track;
}

void AssetBundleTrack::whenLoaded(const Ref<SceneObject>& owner, const std::string& bundle, const std::string& key,
                                  Callback<const Ref<AssetBundleTrack>&> then) {
  // Serves success and failure alike. If the owner is gone, the group is released and the track
  // passed on is null.
  const auto done = [=] { then(GetOrAddBundleTrack(owner, key, true)); };
  const BundlesLoaded open{forever(), [=] { LoadManager::WhenOpen(bundle, {forever(), done}, {.group = key}); }};
  LoadManager::LoadAssetBundle(bundle, {.group = key, .onCompleted = open, .onFailed = {forever(), done}, .runInBackground = true});
}

void AssetBundleTrack::GetSetImageSprite(const Ref<Image>& image, const std::string& bundle, const std::string& asset,
                                         Callback<> callBack) {
  if (!image) return guarded("picture", [&] { callBack(); });
  const Ref<SceneObject> object = &image->object();
  const std::string key = text(object->id()), picture = bundle + "/" + asset;
  const auto show = [=](const Ref<AssetBundleTrack>& track) {
    // If the image asks for picture A and then B, and A arrives last, wanted is B and A isn't
    // shown. The callback still runs for both.
    if (track && track->wanted == picture) setPicture(image, picture);
    guarded("picture", [&] { callBack(); });
  };
  const Ref<AssetBundleTrack> track = GetOrAddTrack(object, {});
  track->wanted = picture;
  if (!LoadManager::GetBundleAsset<PictureAsset>(bundle, asset, key)) return whenLoaded(object, bundle, key, {forever(), show});
  // The bundle was already open, so the key is recorded here; otherwise whenLoaded does it after
  // loading.
  GetOrAddBundleTrack(object, key);
  show(track);
}

void AssetBundleTrack::onDestroy() {
  if (!keys.empty()) LoadManager::UnloadAssetBundleGroup(keys, {});
}

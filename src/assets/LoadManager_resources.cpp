// Assets built into the package. Each is loaded once and shared; keys name its holders.
#include <algorithm>

#include "assets/LoadManager.h"
#include "assets/LoadProgressUI.h"
#include "assets/package.h"
#include "engine/io/hash.h"

// Loads assets from the built-in package and keeps them in the LoadManager's loaded list, where an
// entry has a path, an object and the keys of its holders. loadResource reads at once, while
// loadResources only queues and watchResources later reads the queue, files the results and calls
// the callbacks. Releasing drops entries from the list, and a sweep can then destroy leftover
// templates that nothing else refers to. A lookup compares the path and the exact type: a null
// type fits any object, but a derived object doesn't fit a request for its base type.
static bool isExactly(const Ref<Object>& object, const Type* type) { return object && (!type || Type::of(*object) == type); }

Ref<Object> LoadManager::getResource(const std::string& path, const Type* type, const std::string& key) {
  for (Loaded& one : CreateInstance(true)->loaded)
    if (one.path == path && isExactly(one.object, type)) {
      // An empty key finds the asset without taking a hold on it.
      if (!key.empty()) one.holders.insert(key);
      return one.object;
    }
  return nullptr;
}

static Ref<Object> readResource(const std::string& path, const Type* type) {
  const Ref<LoadedAssetBundle> package = packaged();
  return package ? package->GetAsset(path, type) : nullptr;
}

Ref<Object> LoadManager::loadResource(const std::string& path, const Type* type, const std::string& key) {
  if (const Ref<Object> known = getResource(path, type, "")) return known;
  const Ref<Object> object = readResource(path, type);
  if (!object) return nullptr;
  Loaded& one = instance->loaded.emplace_back(Loaded{path, object, {}});
  if (!key.empty()) one.holders.insert(key);
  return object;
}

// Requests for an asset that is already loading share that load.
std::vector<Ref<ResourceRequest>> LoadManager::loadResources(const BundleNames& paths, const Type* type, const Resources& how) {
  const Ref<LoadManager> self = CreateInstance(true);
  const std::string tag = guid();
  std::vector<Ref<ResourceRequest>> requests;
  for (const std::string& path : paths) {
    if (const Ref<Object> known = getResource(path, type, how.key)) {
      how.action(known);
      continue;
    }
    const auto shared =
        std::ranges::find_if(self->loading, [&](const Loading& one) { return one.request->path == path && one.request->type == type; });
    Ref<ResourceRequest> request = shared == self->loading.end() ? nullptr : shared->request;
    if (!request) {
      request = make<ResourceRequest>();
      request->path = path;
      request->type = type;
      // Only a new request gets an item on the bar, so two callers waiting for one asset count as
      // one load.
      if (how.isShowUI && self->LoadResourcesUI)
        self->LoadResourcesUI->AddHandle(LoadingProgressInfo::Resources)->resourcesRequest = request;
    }
    self->loading.push_back({request, how.key, tag, how.action});
    requests.push_back(request);
  }
  // If everything was loaded already, no entry carries the tag, so the group is completed at once.
  if (requests.empty()) how.allCompletedAction();
  else self->groupCompletedAction[tag] = how.allCompletedAction;
  if (how.isShowUI && self->LoadResourcesUI) self->LoadResourcesUI->StartProgress(0.5f);
  return requests;
}

void LoadManager::watchResources() {
  if (loading.empty()) return;
  // The queue is taken out first because a callback may call loadResources again; what that adds
  // waits for the next call.
  const std::vector<Loading> all = std::exchange(loading, {});
  for (const Loading& one : all) {
    ResourceRequest& request = *one.request;
    if (!request.isDone) {
      request.asset = readResource(request.path, request.type);
      request.isDone = true;
      request.progress = 1;
    }
    // If the asset is already listed, getResource adds this entry's key to it, so callers that
    // shared a load become holders of one entry.
    if (request.asset && !getResource(request.path, request.type, one.key))
      loaded.push_back({request.path, request.asset, one.key.empty() ? std::set<std::string>() : std::set<std::string>{one.key}});
    guarded("resource", [&] { one.action(request.asset); });
  }
  const Names<Callback<>> finished = std::exchange(groupCompletedAction, {});
  for (const auto& [tag, action] : finished) {
    // A group queued by a callback above still has entries in loading, so its action is put back
    // for a later call.
    if (std::ranges::any_of(loading, [&, tag = tag](const Loading& one) { return one.tag == tag; })) groupCompletedAction[tag] = action;
    else guarded("resources", [&, action = action] { action(); });
  }
}

// --- releasing

// Returns whether the asset may be released. safe: only the last holder can release it; any other just gives up its own hold.
static bool mayGo(std::set<std::string>& holders, const BundleNames& keys, bool safe) {
  // With holders a and b, releasing with key a removes a and returns false; releasing with key b
  // then finds b as the sole holder and returns true. Without safe, or with no holders, the asset
  // goes whatever the key.
  if (!safe || holders.empty()) return true;
  for (const std::string& key : keys) {
    if (key.empty() || (holders.size() == 1 && !holders.contains(key))) return false;
    if (holders.size() == 1) continue;
    holders.erase(key);
    return false;
  }
  return true;
}

void LoadManager::UnloadAsset(const Ref<Object>& asset, const std::string& key, bool safe, bool resourcesUnload) {
  std::erase_if(CreateInstance(true)->loaded, [&](Loaded& one) { return one.object == asset && mayGo(one.holders, {key}, safe); });
  if (resourcesUnload) AssetBundleManager::UnloadUnusedAssets();
}

void LoadManager::UnloadUnusedAssets(const BundleNames& keys, bool safe, bool resourcesUnload) {
  std::erase_if(CreateInstance(true)->loaded, [&](Loaded& one) { return mayGo(one.holders, keys, safe); });
  if (resourcesUnload) AssetBundleManager::UnloadUnusedAssets();
}

void LoadManager::ResourcesUnloadUnusedAssets(float seconds) {
  const Ref<LoadManager> self = CreateInstance(true);
  // A new request replaces a sweep that is still waiting, so the delay counts from the latest
  // call.
  self->cancel(&LoadManager::sweep);
  if (seconds > 0) self->after(seconds, &LoadManager::sweep);
  else self->sweep();
}
void LoadManager::sweep() { AssetBundleManager::UnloadUnusedAssets(); }

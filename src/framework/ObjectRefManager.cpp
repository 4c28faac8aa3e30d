/*
 * Keeps a two-way index of resources and their users: resourcesOf lists the resources of each key,
 * and resources holds the keys of each resource. AddObjRef writes both sides and UnLoadRef takes
 * both apart, so an id listed under a key has an entry whose countHash contains that key. The at()
 * calls rely on this.
 */
#include "framework/ObjectRefManager.h"

#include "engine/scene/pool.h"

DESCRIBE("ObjectRefManager", ObjectRefManager, void, ClearRef);

void ObjectRefManager::AddObjRef(const Ref<Object>& res, int key, bool isNetGame) {
  if (!res) return;
  const Id id = lifeOf(res.get());
  RefInfo& info = resources[id];
  info.obj = res;
  info.isNetGame |= isNetGame;
  // A repeated add by the same key is listed once, so a single UnLoadRef undoes it.
  if (info.countHash.insert(key).second) resourcesOf[key].push_back(id);
}

void ObjectRefManager::AddObjRef(const Ref<Object>& res, const Ref<SceneObject>& user, bool isNetGame) {
  if (user) AddObjRef(res, user->id(), isNetGame);
}

static bool removePoolsOf(const Ref<SceneObject>& original) {
  bool removed = false;
  // Goes through all pools, as |= does not stop at the first removal.
  for (const Ref<SpawnPool>& pool : SpawnPool::all()) removed |= original && pool->remove(original);
  return removed;
}

int ObjectRefManager::UnLoadRef(int key, bool checkPool) {
  int result = Normal;
  const auto used = resourcesOf.extract(key);
  if (!used) return result;
  for (const Id id : used.mapped()) {
    RefInfo& info = resources.at(id);
    info.countHash.erase(key);
    if (!info.countHash.empty()) {
      result |= NotAll;
      continue;
    }
    // Must come before the erase, which ends the entry that info refers to.
    if (checkPool && removePoolsOf(cast<SceneObject>(info.obj))) result |= PoolManager;
    resources.erase(id);
  }
  return result;
}

const ObjectRefManager::RefInfo* ObjectRefManager::GetRObjectRefInfo(const Ref<Object>& res) const {
  const auto found = resources.find(lifeOf(res.get()));
  return found == resources.end() ? nullptr : &found->second;
}

std::vector<Ref<Object>> ObjectRefManager::GetResObject(int key) const {
  std::vector<Ref<Object>> all;
  if (const auto used = resourcesOf.find(key); used != resourcesOf.end())
    for (const Id id : used->second) all.push_back(resources.at(id).obj);
  return all;
}

std::vector<Ref<Object>> ObjectRefManager::GetResObject(const Ref<SceneObject>& user) const {
  return user ? GetResObject(user->id()) : std::vector<Ref<Object>>();
}

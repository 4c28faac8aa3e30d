/*
 * Hands out copies of templates and takes them back, through one manager that is made on first
 * need. Spawn finds or makes the pool of a template, takes a copy from it and places it; Unspawn
 * offers the copy to the pools and destroys it if none accepts. A pool's number is its index in
 * poolList, so pools are only appended until ClearAll empties the list. ObjectDestroyInPool sits
 * on a copy and gives it back after a delay.
 */
#include "spare/services/ObjectPoolManager.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "engine/scene/messages.h"
#include "services/ConstUtility.h"

DESCRIBE("ObjectPoolManager", ObjectPoolManager, void);
DESCRIBE("ObjectDestroyInPool", ObjectDestroyInPool, void, delayTime);

constexpr int mostPreloaded = 1000;
// Spawning goes through manager(), which makes a manager if there is none. Giving back tests this
// reference instead, so it doesn't create one just to find no pools.
static Ref<ObjectPoolManager> poolManager;

// The reference is set in onCreate and not here, so the return relies on add having run it.
Ref<ObjectPoolManager> ObjectPoolManager::manager() {
  if (!poolManager) {
    const Copy object = create("ObjectPoolManager");
    keep(object);
    object->add<ObjectPoolManager>();
  }
  return poolManager;
}

void ObjectPoolManager::onCreate() {
  // The first manager wins; a second one neither replaces it nor listens for the reset.
  if (poolManager) return;
  poolManager = this;
  keep(&object());
  messages.add(ConstUtility::MESSAGEAPPLICATIONRESET, this, &ObjectPoolManager::OnApplicationReset);
}

ObjectPoolManager::Copy ObjectPoolManager::GetOPMTransform() { return &manager()->object(); }

int ObjectPoolManager::CreatePool(const Copy& original, int preloadCount) {
  const auto& all = manager()->poolList;
  // A known template returns its number at once, so preloadCount counts only for a new pool.
  const auto found = std::ranges::find(all, original, &TemplatePool::original);
  return found == all.end() ? New(original, preloadCount) : int(found - all.begin());
}

int ObjectPoolManager::New(const Copy& original, int count) {
  auto& all = manager()->poolList;
  auto found = std::ranges::find(all, original, &TemplatePool::original);
  if (found == all.end()) {
    const Pool pool = make<TemplatePool>();
    pool->original = original;
    pool->shelf = GetOPMTransform();
    // Inserting may move the list's storage, so found is taken anew from insert before the number
    // is worked out.
    found = all.insert(all.end(), pool);
  }
  // A count above the limit isn't cut down to it: 1000 fills the pool, 1001 adds nothing, though
  // the pool is still made.
  if (count <= mostPreloaded) (*found)->fill(count);
  return int(found - all.begin());
}

ObjectPoolManager::Pool ObjectPoolManager::find(int pool) const {
  if (pool >= 0 && pool < int(poolList.size())) return poolList[size_t(pool)];
  logError("Pool ID does not exist");
  return nullptr;
}

ObjectPoolManager::Copy ObjectPoolManager::take(const Pool& pool, Vec3 at, Quat turned) {
  if (!pool) return nullptr;
  const Copy copy = pool->take();
  // Only place and rotation are given; the copy keeps the scale it has.
  copy->setWorld({at, turned, copy->world().scale});
  return copy;
}

ObjectPoolManager::Copy ObjectPoolManager::Spawn(const Copy& original, Vec3 at, Quat turned) {
  if (original) return Spawn(CreatePool(original, 1), at, turned);
  logInfo("NullReferenceException: obj unspecified");
  return nullptr;
}
ObjectPoolManager::Copy ObjectPoolManager::Spawn(int pool, Vec3 at, Quat turned) {
  return manager()->take(manager()->find(pool), at, turned);
}

ObjectPoolManager::Copy ObjectPoolManager::Spawn(const Copy& original, const Copy& parent, Vec3 localPos, Vec3 localScale,
                                                 float destroyTime) {
  const Copy copy = Spawn(original);
  if (!copy) return nullptr;
  copy->setParent(parent, true);
  // Place and scale are relative to the parent, so they are set after it.
  copy->local.position = localPos;
  copy->local.scale = localScale;
  // The delay must be in place before onStart reads it.
  copy->add<ObjectDestroyInPool>()->delayTime = destroyTime;
  return copy;
}

void ObjectPoolManager::Unspawn(const Copy& copy) {
  // The loop walks a copy of the list, so a change to poolList while a copy is given back can't
  // upset it.
  if (poolManager)
    for (const Pool& pool : std::vector(poolManager->poolList))
      if (pool->giveBack(copy)) return;
  destroy(copy);
}

void ObjectPoolManager::Unspawn(int number, const Copy& copy) {
  if (!poolManager) return destroy(copy);
  // A pool that didn't hand out the copy leads to its destruction, but an unknown number only logs
  // an error and leaves the copy alone.
  if (const Pool pool = poolManager->find(number); pool && !pool->giveBack(copy)) destroy(copy);
}

void ObjectPoolManager::UnspawnAll(const Copy& original) {
  if (!poolManager) return;
  const auto found = std::ranges::find(poolManager->poolList, original, &TemplatePool::original);
  if (found != poolManager->poolList.end()) Pool(*found)->giveAllBack();
}
void ObjectPoolManager::UnspawnAll(int number) {
  if (!poolManager) return;
  if (const Pool pool = poolManager->find(number)) pool->giveAllBack();
}

void ObjectPoolManager::OnApplicationReset() {
  for (const Pool& pool : std::vector(poolList)) pool->clear();
}
void ObjectPoolManager::ClearAll() {
  // The pools are emptied before the list lets go of them. Numbers held from before must not be
  // used afterwards, since new pools count from 0 again.
  manager()->OnApplicationReset();
  manager()->poolList.clear();
}

void ObjectDestroyInPool::onStart() {
  after(delayTime, [this] {
    const Ref<SceneObject> copy = &object();
    // Set before Unspawn, because a copy that is disabled on its way back would otherwise be taken
    // by onDisable for one put away early, and destroyed.
    IsAutoDestroy = true;
    ObjectPoolManager::Unspawn(copy);
    // The timer goes too, since Spawn adds a fresh one each time the copy is used.
    destroy(Ref<Component>(this));
  });
}

void ObjectDestroyInPool::onDisable() {
  if (IsAutoDestroy) return;
  const Ref<SceneObject> copy = &object();
  // Strikes the copy from the pools' lists first, so none of them still counts a destroyed object
  // as handed out.
  if (poolManager)
    for (const auto& pool : poolManager->poolList) std::erase(pool->out, copy);
  destroy(copy);
}

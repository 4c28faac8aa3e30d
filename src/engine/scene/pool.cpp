/*
 * Reuses copies of templates. In a TemplatePool, take() moves a copy from `parked` to `out` and
 * giveBack() moves it back, switching it on or off and telling its components. A SpawnPool holds
 * one such pool for each template and adds limits, delayed returns, and routines that make or
 * destroy copies over time. Copies can also be destroyed elsewhere, which leaves null Refs in both
 * lists until they are swept out.
 */
#include "engine/scene/pool.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

// Null Refs are dropped only from the front of `parked`, which is enough because copies are taken
// from there.
Ref<SceneObject> TemplatePool::take(const Ref<SceneObject>& parent) {
  while (!parked.empty() && !parked.front()) parked.erase(parked.begin());
  Ref<SceneObject> copy;
  if (parked.empty()) {
    copy = instantiate(original, parent);
  } else {
    copy = parked.front();
    parked.erase(parked.begin());
    copy->setParent(parent, true);
  }
  // Sweeps only when the list would have to grow, which keeps take() cheap. Until then count()
  // includes destroyed copies.
  if (out.size() == out.capacity()) std::erase_if(out, [](const auto& one) { return !one; });  // copies that were destroyed elsewhere
  out.push_back(copy);
  copy->setActive(true);
  copy->tell(&Component::onTaken);
  return copy;
}

bool TemplatePool::giveBack(const Ref<SceneObject>& copy) {
  const auto found = std::ranges::find(out, copy);
  // The null check matters: a null `copy` could match the entry of a destroyed one.
  if (!copy || found == out.end()) return false;
  // Before the hooks, so that a hook which gives the same copy back again gets false.
  out.erase(found);
  copy->tell(&Component::onReturned);
  copy->setActive(false);
  if (!copy) return true;  // a hook has destroyed it
  copy->setParent(shelf, true);
  parked.push_back(copy);
  return true;
}

void TemplatePool::giveAllBack() {
  // Goes through a copy of the list, since giveBack() erases from `out`.
  for (const auto& copy : std::vector(out)) giveBack(copy);
  std::erase_if(out, [](const auto& copy) { return !copy; });
}

void TemplatePool::fill(int count) {
  while (this->count() < count) {
    const Ref<SceneObject> copy = instantiate(original, shelf);
    copy->setActive(false);
    parked.push_back(copy);
  }
}

void TemplatePool::clear() {
  for (const auto& copy : std::exchange(parked, {})) destroy(copy);
  for (const auto& copy : std::exchange(out, {})) destroy(copy);
}

// --- pools by name

DESCRIBE("SpawnPool", SpawnPool, void, poolName);

// Includes pools on inactive objects, so named() doesn't make a second one with the same name.
std::vector<Ref<SpawnPool>> SpawnPool::all() { return loop.findAll<SpawnPool>(true); }

Ref<SpawnPool> SpawnPool::named(std::string_view name, bool make) {
  for (const auto& pool : all())
    if (pool->poolName == name) return pool;
  if (!make) return nullptr;
  const Ref<SceneObject> object = create(std::string(name));
  keep(object);
  const Ref<SpawnPool> pool = object->add<SpawnPool>();
  pool->poolName = name;
  return pool;
}

Ref<SpawnPool::Served> SpawnPool::find(const Ref<SceneObject>& original) const {
  // Without the check of `original`, null would match a pool whose template has been destroyed.
  const auto found = std::ranges::find_if(pools, [&](const auto& pool) { return original && pool->original == original; });
  return found == pools.end() ? nullptr : *found;
}

Ref<SpawnPool::Served> SpawnPool::serve(const Ref<SceneObject>& original, const SpawnOptions& options) {
  if (!original) return nullptr;
  if (const Ref<Served> known = find(original)) return known;
  const Ref<Served> pool = make<Served>();
  pool->original = original;
  pool->shelf = &object();
  pool->name = text(original->id());
  pool->options = options;
  pool->target = options.preload;
  // Listed before it is filled, so that a request for the same template during the filling finds
  // this pool.
  pools.push_back(pool);
  if (options.overTime) preload(pool);
  else pool->fill(options.preload);
  return pool;
}

bool SpawnPool::remove(const Ref<SceneObject>& original) {
  const Ref<Served> pool = find(original);
  if (!pool) return false;
  std::erase(pools, pool);
  pool->clear();
  return true;
}

Ref<SceneObject> SpawnPool::Spawn(const Ref<SceneObject>& original, Pose at, const Ref<SceneObject>& parent) {
  const Ref<Served> pool = serve(original);
  if (!pool) return nullptr;
  // Destroyed copies must not count towards the limit.
  std::erase_if(pool->out, [](const auto& copy) { return !copy; });
  if (pool->options.limit && int(pool->out.size()) >= pool->options.most) {
    if (!pool->options.oldestFirst || pool->out.empty()) return nullptr;
    pool->giveBack(pool->out.front());
  }
  const Ref<SceneObject> copy = pool->take(parent ? parent : Ref<SceneObject>(&object()));
  // onTaken() has already run, before the copy got this pose, and may have destroyed it.
  if (copy) copy->setWorld(at);
  return copy;
}

void SpawnPool::Despawn(const Ref<SceneObject>& copy, double seconds) {
  if (seconds > 0) return after(seconds, [this, copy] { Despawn(copy); });
  for (const auto& pool : std::vector(pools)) {
    if (!pool->giveBack(copy)) continue;
    // The flag keeps a second cull() from running for the same pool.
    if (pool->options.cull && !pool->culling) run(cull(pool));
    return;
  }
  // No pool has it in use. This also destroys a copy that is already parked.
  destroy(copy);
}

void SpawnPool::DespawnAll() {
  // Unlike Despawn(), this starts no culling.
  for (const auto& pool : std::vector(pools)) pool->giveAllBack();
}

void SpawnPool::preload(const Ref<Served>& pool) { run(fill(pool)); }

void SpawnPool::PreloadAgain() {
  for (const Ref<Served>& pool : std::vector(pools)) preload(pool);
}

Routine SpawnPool::fill(Ref<Served> pool) {
  pool->target = std::max(pool->target, pool->options.preload);
  if (pool->options.delay > 0) co_await seconds(pool->options.delay);
  const int frames = std::max(1, pool->options.frames);
  // Rounded up: 10 missing copies over 4 frames give 13 / 4 = 3, so 3, 3, 3 and 1 are made.
  const int each = (pool->target - pool->count() + frames - 1) / frames;  // copies per frame
  // The template is checked again in each round, as it may be destroyed during a wait.
  while (pool->original && pool->count() < pool->target) {
    pool->fill(std::min(pool->target, pool->count() + each));
    if (pool->count() < pool->target) co_await frame();
  }
}

Routine SpawnPool::cull(Ref<Served> pool) {
  pool->culling = true;
  // Copies in use count, but only parked ones are destroyed. With 62 copies, 20 of them parked,
  // and the default options, 57, 52 and 50 are left after 60, 120 and 180 s if nothing else
  // changes. The conditions are tested again after each wait because copies may have been taken
  // meanwhile.
  while (pool->count() > pool->options.cullAbove && !pool->parked.empty()) {
    co_await seconds(pool->options.cullDelay);
    for (int i = 0; i < pool->options.cullMost && pool->count() > pool->options.cullAbove && !pool->parked.empty(); ++i) {
      destroy(pool->parked.front());
      pool->parked.erase(pool->parked.begin());
    }
  }
  pool->culling = false;
}

void SpawnPool::onDestroy() {
  // Copies in use may have a parent elsewhere, so they wouldn't necessarily go with this object.
  for (const auto& pool : pools) pool->clear();
  pools.clear();
}

/*
 * Keeps a template per effect id and a pool of instances made from it. Create takes an idle
 * instance or copies the template, then numbers it with a rising age, so the maps of active and
 * limited effects run from oldest to newest. DestroyEffect runs the callback and either destroys
 * the instance or returns it to the pool, at once or in endFrame. Templates and instances share
 * one table of owner keys, by object id: an instance can be released when its last key goes, and
 * dropTemplates removes templates whose keys are gone.
 */
#include "stage/effects/EffectManager.h"

#include "engine/core/log.h"
#include "framework/AsyncUploadTimeSlice.h"
#include "framework/GlobalData.h"

DESCRIBE("EffectManager", EffectManager, void, effectForward);

using Effect = EffectManager::Effect;

static Ref<SceneObject> objectOf(const Effect& effect) { return effect ? &effect->object() : nullptr; }

// --- templates

void EffectManager::RegisterAssetPool(Place effect, Key key) {
  if (effect) RegisterAssetPool(effect->id(), effect, key);
}

void EffectManager::RegisterAssetPool(int id, Place effect, Key key) {
  // The first template of an id stays: emplace changes nothing if there is one already. The key is
  // still added to the given object.
  m_EffectAssetPool.emplace(id, effect);
  AddEffectOwner(effect, key);
}

void EffectManager::AddEffectOwner(Place object, Key key) {
  if (!object || key.empty()) return;
  Owned& owned = effectOwnerKey[object->id()];
  owned.object = object;
  owned.keys.insert(key);
}

int EffectManager::limitOf(int id, int otherwise) const {
  const auto found = m_activeEffectLimit.find(id);
  return found == m_activeEffectLimit.end() ? otherwise : found->second;
}

void EffectManager::SetLimit(int id, int maxActiveCount) {
  // A limit can only rise: after 5, a call with 3 changes nothing. For an id without a limit, 0 or
  // less is ignored.
  if (maxActiveCount > limitOf(id, 0)) m_activeEffectLimit[id] = maxActiveCount;
}

Routine EffectManager::PreLoad(int id, int maxPoolCount, AsyncUploadTimeSlice* shared) {
  AsyncUploadTimeSlice own(loop.realDelta);
  // Checked again on each pass, because the template can be dropped or destroyed while the routine
  // waits for a frame. The count includes instances in use.
  while (m_EffectAssetPool.contains(id) && int(m_EffectPool[id].size()) < maxPoolCount) {
    const Ref<SceneObject> original = m_EffectAssetPool[id];
    if (!original) co_return logError(format("EffectManager:::PreLoad::{0}  its template is destroyed", id));
    const Effect effect = instantiateEffect(id, original);
    // Hiding the copy can queue it for release. Without UseLimit, that release doesn't destroy it
    // for exceeding the pool limit. Create sets the flag anew.
    effect->UseLimit = false;
    effect->object().setActive(false);
    if ((shared ? *shared : own).waite()) co_await frame();
  }
}

void EffectManager::PreLoad(const std::vector<int>& ids, int maxPoolCount) {
  run([this, ids, maxPoolCount]() -> Routine {
    AsyncUploadTimeSlice slice(5 * loop.realDelta);
    for (const int id : ids) co_await PreLoad(id, maxPoolCount, &slice);
  });
}

// --- instances

Effect EffectManager::instantiateEffect(int id, Place original) {
  const Ref<SceneObject> copy = instantiate(original, &object());
  copy->name = original->name;
  const Effect effect = copy->getOrAdd<EffectController>();
  effect->Id = id;
  // The pool lists instances in use as well as idle ones; takeIdle tells them apart.
  m_EffectPool[id].push_back(effect);
  return effect;
}

// An instance that waits for its release isn't idle, even if it is hidden.
Effect EffectManager::takeIdle(int id) {
  std::vector<Effect>& all = m_EffectPool[id];
  // Destroyed instances leave null references, which the search below would dereference.
  std::erase(all, nullptr);
  const auto idle = std::ranges::find_if(all, [this](const Effect& each) { return !each->object().activeSelf() && !IsActiveEffect(each); });
  return idle == all.end() ? nullptr : *idle;
}

void EffectManager::makeRoom(int id) {
  const auto any = [](const auto& each) { return bool(each.second); };
  const auto alike = [id](const auto& each) { return each.second && each.second->Id == id; };
  const auto pushOut = [this](auto counts) {
    const auto mayGo = [&](const auto& each) { return counts(each) && each.second->IsAutoDestroy; };
    const auto oldest = std::ranges::find_if(m_limitedEffects, mayGo);
    if (oldest != m_limitedEffects.end()) DestroyEffect(Effect(oldest->second), false, true);
  };
  // With a limit of 3 and three alike, the oldest goes and the new one is the third again. The
  // total limit counts all active effects, but only limited ones with IsAutoDestroy can be pushed
  // out. If there is none, the new effect is created anyway. The release is immediate, so that
  // takeIdle can reuse the instance right after.
  if (std::ranges::count_if(m_limitedEffects, alike) >= limitOf(id, GlobalData::I()->EFF_ACTIVE_LIMIT_EACH_MAX())) pushOut(alike);
  if (int(m_ActiveEffects.size()) >= GlobalData::I()->EFF_ACTIVE_LIMIT_TOTAL_MAX()) pushOut(any);
}

Effect EffectManager::Create(Key key, int id, Vec3 at, Quat turn, float scaleRate, float duration, int layer, BoolEnum flags) {
  if (!IsEffectEnable(id)) return CreateNullEffect();
  if (flags & BoolEnum::Limit) makeRoom(id);
  Effect effect = flags & BoolEnum::Pool ? takeIdle(id) : nullptr;
  if (!effect) {
    const auto original = m_EffectAssetPool.find(id);
    // Callers get an empty effect instead of null, so they can use the result without a test.
    if (original == m_EffectAssetPool.end() || !original->second) return CreateNullEffect();
    effect = instantiateEffect(id, original->second);
  }
  effect->object().setWorld({at, turn, effect->object().world().scale});
  // Must come before Init, which may mirror the local scale that this call overwrites.
  effect->scale(scaleRate);
  effect->InitData(duration, flags & BoolEnum::CheckLoop, flags & BoolEnum::Limit, flags & BoolEnum::AutoDestroy, flags & BoolEnum::Pool);
  if (flags & BoolEnum::AutoInit) effect->Init();
  if (layer > 0) effect->SetLayer(layer);
  m_ActiveEffects[effect->age = ++lastAge] = effect;
  if (flags & BoolEnum::Limit) m_limitedEffects[lastAge] = effect;
  AddEffectOwner(objectOf(effect), key);
  return effect;
}

Effect EffectManager::Create(Key key, int id, Place parent, Vec3 at, Quat turn, float scaleRate, float duration, int layer,
                             BoolEnum flags) {
  const Effect effect = Create(key, id, at, turn, scaleRate, duration, layer, flags);
  // The empty effect for a disabled id stays under the manager.
  if (parent && IsEffectEnable(id)) effect->object().setParent(parent, true);
  return effect;
}

Effect EffectManager::Create(Key key, int id, Place parent, float scaleRate, float duration, int layer, BoolEnum flags) {
  const Pose pose = parent ? parent->world() : Pose();
  return Create(key, id, parent, pose.position, pose.rotation, scaleRate, duration, layer, flags);
}

Effect EffectManager::CreateNullEffect(int, bool) {
  const Effect effect = create("null_Eff", &object())->add<EffectController>();
  effect->Id = NULL_EFFECT_ID;
  return effect;
}

// --- release

void EffectManager::DestroyEffect(const Effect& given, bool isRealDestroy, bool immediately) {
  // A copy, since the given reference can point into a list from which this release erases it.
  const Effect effect = given;
  if (!effect || effect->isDestroy) return;
  effect->isDestroy = isRealDestroy;
  // The callback is taken out before it runs, so a release from within it doesn't call it again.
  std::exchange(effect->OnEffectDestory, {})(effect);
  if (!isRealDestroy && effect) effect->resetParts();
  if (!effect) return;  // a callback has destroyed it
  // The next use of the instance starts without the owners of this one.
  effectOwnerKey.erase(effect->object().id());

  const auto pool = m_EffectPool.find(effect->Id);
  // The size includes this instance and those in use: with a limit of 5, a sixth instance is
  // destroyed at its release, while a fifth is kept.
  const bool tooMany = effect->UseLimit && pool != m_EffectPool.end() &&
                       int(pool->second.size()) > limitOf(effect->Id, GlobalData::I()->EFF_POOL_LIMIT_EACH_MAX());
  if (isRealDestroy || tooMany || !effect->isPool || !m_EffectAssetPool.contains(effect->Id)) {
    forget(effect);
    UnregisterEffectObject(effect);
    // In a real destroy the object is already being destroyed, so only the lists are updated.
    if (!isRealDestroy) destroy(objectOf(effect));
    return;
  }
  // A deferred effect stays visible and counts as active until endFrame parks it.
  if (immediately) park(effect);
  else m_nextFrameReleaseEff.push_back(effect);
  effect->object().setParent(&object(), true);
}

void EffectManager::forget(const Effect& effect) {
  m_ActiveEffects.erase(effect->age);
  // The age is the key in both maps, so it is set to 0 only with the last use.
  m_limitedEffects.erase(std::exchange(effect->age, 0));
}

void EffectManager::park(const Effect& effect) {
  forget(effect);
  std::erase(m_nextFrameReleaseEff, effect);  // otherwise its next use would end with this frame
  effect->object().setActive(false);
  // Must follow setActive, whose onDisable may just have queued this effect again.
  std::erase(EffectOnDisableRemove, effect);
}

void EffectManager::endFrame() {
  // Releasing an effect can hide and queue others, so this repeats until the list stays empty.
  // Each pass takes the list away first, so additions don't disturb the loop. It runs before the
  // deferred releases, so that effects deferred here are parked in the same frame.
  while (!EffectOnDisableRemove.empty())
    for (const Effect& effect : std::exchange(EffectOnDisableRemove, {}))
      if (effect) effect->OnDisableRemove();
  for (const Effect& effect : std::exchange(m_nextFrameReleaseEff, {}))
    if (effect && !effect->isDestroy) park(effect);
  for (std::map<int, Effect>* const each : {&m_ActiveEffects, &m_limitedEffects})
    std::erase_if(*each, [](const auto& one) { return !one.second; });
}

void EffectManager::DestroyEffect(Place object, bool immediately) {
  if (object) DestroyEffect(object->get<EffectController>(), false, immediately);
}

void EffectManager::DestroyEffect(Place object, Key key) {
  const auto owners = object ? effectOwnerKey.find(object->id()) : effectOwnerKey.end();
  // With owners "a" and "b", releasing "a" only removes that key; releasing "b" then ends the
  // effect. A key that isn't an owner changes nothing.
  if (owners == effectOwnerKey.end() || !owners->second.keys.erase(key)) return;
  if (owners->second.keys.empty()) DestroyEffect(object);
}

void EffectManager::DestroyEffects(int id) {
  // Loops over a copy, because a release can erase the instance from the pool. The loops below
  // copy for the same reason.
  for (const Effect& effect : std::vector(m_EffectPool[id])) DestroyEffect(effect);
}

void EffectManager::DestroyEffectsEachLayer(int layer) {
  const std::vector<Ref<SceneObject>> children(object().children().begin(), object().children().end());
  for (const Ref<SceneObject>& child : children)
    if (child && child->layer == layer) DestroyEffect(child);
}

void EffectManager::DestroyAllActiveEffects() {
  for (const auto& [age, effect] : std::map(m_ActiveEffects)) DestroyEffect(effect);
}

void EffectManager::HideEffectIfParentNull() {
  for (const auto& [age, effect] : std::map(m_ActiveEffects))
    if (effect && (!effect->object().parent() || effect->object().parent() == loop.scene)) DestroyEffect(effect);
}

void EffectManager::CollectionEffect(Place target) {
  // Takes the effects out from under the target without ending them.
  for (const Effect& effect : target ? target->allBelow<EffectController>() : std::vector<Effect>())
    effect->object().setParent(&object(), true);
}

void EffectManager::UnregisterEffectObject(const Effect& effect) {
  if (const auto pool = effect ? m_EffectPool.find(effect->Id) : m_EffectPool.end(); pool != m_EffectPool.end())
    std::erase(pool->second, effect);
}

void EffectManager::UnregisterEffectObject(Place object) {
  if (object) UnregisterEffectObject(object->get<EffectController>());
}

// --- clean-up

void EffectManager::destroyInstances(int id) {
  // The list is taken out of the pool first, so instances that unregister while being destroyed
  // can't change it during the loop.
  if (const auto pool = m_EffectPool.extract(id))
    for (const Effect& effect : pool.mapped()) destroy(objectOf(effect));
}

void EffectManager::DestroyAllEffects(const Keys& keepKey) {
  const auto kept = [&](int id) {
    const auto original = m_EffectAssetPool.find(id);
    const auto owners =
        original != m_EffectAssetPool.end() && original->second ? effectOwnerKey.find(original->second->id()) : effectOwnerKey.end();
    return owners != effectOwnerKey.end() && std::ranges::any_of(keepKey, [&](Key key) { return owners->second.keys.contains(key); });
  };
  // Ids whose template has an owner in keepKey only get their effects released; for the others the
  // instances are destroyed. The templates stay in both cases.
  for (const auto& [id, instances] : std::map(m_EffectPool)) kept(id) ? DestroyEffects(id) : destroyInstances(id);
}

// ownerless: also drops templates that never had an owner.
void EffectManager::dropTemplates(Key prefix, const Keys& keep, bool ownerless) {
  for (const auto& [id, original] : std::map(m_EffectAssetPool)) {
    if (const auto owners = original ? effectOwnerKey.find(original->id()) : effectOwnerKey.end(); owners != effectOwnerKey.end()) {
      // With prefix "war/", the owners "war/a" and "ui/b" shrink to "ui/b", and the template
      // stays. It goes once no owner is left, together with its limit and instances. A template
      // that is already destroyed is dropped in any case.
      std::erase_if(owners->second.keys, [&](Key key) { return key.starts_with(prefix) && !std::ranges::count(keep, key); });
      if (!owners->second.keys.empty()) continue;
      effectOwnerKey.erase(owners);
    } else if (original && !ownerless) continue;
    m_EffectAssetPool.erase(id);
    m_activeEffectLimit.erase(id);
    destroyInstances(id);
  }
  std::erase_if(effectOwnerKey, [](const auto& owned) { return !owned.second.object; });
}

void EffectManager::Reset() {
  // Comes first, since it reads the templates and owners that are cleared below.
  DestroyAllEffects();
  m_EffectAssetPool.clear();
  m_activeEffectLimit.clear();
  effectOwnerKey.clear();
  m_ActiveEffects.clear();
  m_limitedEffects.clear();
}

void EffectManager::onDestroy() {
  Reset();
  BaseISingleton::onDestroy();
}

/*
 * Runs one use of an effect, from its start to its return to the pool. onCreate records the
 * original speeds, time modes and scale, and later changes are computed from these records, so
 * they don't add up over repeated uses. Init clears the settings of the last use and restarts the
 * content. Then onLate advances the timers each frame and gives the effect back once IsPlaying is
 * false. Hiding the effect can also end it, through a queue in EffectManager that onEnable can
 * still leave in the same frame.
 */
#include "stage/effects/EffectController.h"

#include <bit>

#include "engine/world/particles.h"
#include "engine/world/trail.h"
#include "framework/TimeManager.h"
#include "stage/effects/EffectManager.h"

DESCRIBE_ENUM("RemoveType", RemoveType, RemoveOnDisableWithParnetActiveInHierarchy, RemoveOnDisableWithActiveSelf, RemoveOnDisable);
DESCRIBE("CustomLayerSet", CustomLayerSet, void, customLayer);
DESCRIBE("EffectController", EffectController, void, hasCustomLayer, removeType, reverseByDirction, animators, particles, SetLifeTime,
         SetFixedMirror, SetUnScaleTime);

// The highest set bit gives the layer: mask 10, binary 1010, is 4 bits wide and gives layer 3. An
// empty mask is raised to width 1 and gives layer 0.
void CustomLayerSet::onCreate() { object().layer = std::max(1, int(std::bit_width(unsigned(customLayer)))) - 1; }

// --- start

void EffectController::onCreate() {
  // Lists that were filled beforehand are kept; only empty ones are collected from the hierarchy.
  if (animators.empty()) object().allBelow(animators);
  if (particles.empty()) object().allBelow(particles);
  object().allBelow(trailRenders);
  for (const Ref<Animator>& each : animators)
    if (each) oriAnimatorInfos.push_back({each, each->speed, each->updateMode, each->animation ? each->animation->start : ""});
  for (const Ref<Particles>& each : particles)
    if (each) oriParticleInfos.push_back({each, each->useUnscaledTime, {}});
  if (!originalScale) originalScale = object().world().scale;
}

void EffectController::InitData(float duration, bool loops, bool useLimit, bool autoDestroy, bool pool) {
  timeCounter = duration;
  checkLoop = loops;
  UseLimit = useLimit;
  IsAutoDestroy = autoDestroy;
  isPool = pool;
}

// The speed settings are cleared before ResetEffect, because that applies them to the animators
// and particles. SetLifeTime comes after InitData to turn a negative duration into endless.
void EffectController::Init(float duration, bool loops, bool useLimit, bool autoDestroy, bool pool) {
  object().setActive(true);
  SetTarget(nullptr, {});
  InitData(duration, loops, useLimit, autoDestroy, pool);
  timer = 0;
  isFixedMirror = unScaleTime = lastPause = false;
  fixedSpeed = timeScale = 1;
  SetLifeTime(duration);
  ResetEffect();
  InitReverseData();
}

void EffectController::ResetEffect() {
  ResetParticleScale();
  UpdateParticleSpeed();
  for (const OriAnimatorInfo& each : oriAnimatorInfos)
    if (each.animator && each.animator->object().active() && !each.defaultState.empty()) each.animator->Play(each.defaultState);
  for (const Ref<Particles>& each : particles)
    if (each) each->Restart();
  for (const Ref<Trail>& each : trailRenders)
    if (each) each->Clear();
}

void EffectController::resetParts() {
  for (const Ref<Component>& part : object().allBelow<Component>())
    if (auto* forgetful = dynamic_cast<IResetDataBeforePool*>(part.get())) forgetful->ResetDataBeforePool();
}

// The small tolerance lets a rounding error such as -0.0000005 count as 0, which ends at once,
// while -1 means endless.
void EffectController::SetLifeTime(float seconds) { timeCounter = seconds > -1e-6f ? std::max(seconds, 0.f) : endless; }

void EffectController::AnimatorCrossFade(bool inFixedTime, int stateNameHash, float duration, float time) {
  for (const Ref<Animator>& each : animators) {
    const std::string state = each ? each->stateNamed(stateNameHash) : "";
    if (state.empty()) continue;
    // Without inFixedTime, duration is a fraction of the current state's length: 0.25 in a state
    // of length 2 is passed on as 0.5.
    if (inFixedTime) each->CrossFadeInFixedTime(state, duration, time);
    else each->CrossFade(state, duration * each->GetCurrentAnimatorStateInfo().length, time);
  }
}

// --- place and size

void EffectController::SetTarget(const Ref<SceneObject>& target, Vec3 offset) {
  m_Target = target;
  m_TargetPositionOffset = offset;
}

void EffectController::onFixed() {
  // The offset is added in world axes, so it doesn't turn with the target. Only the position
  // follows.
  if (m_Target && !TimeManager::GamePause()) object().setPosition(m_Target->position() + m_TargetPositionOffset);
}

void EffectController::SetLayer(int to) {
  if (std::exchange(layer, to) == to || !hasCustomLayer) return;
  for (const Ref<CustomLayerSet>& marked : object().allBelow<CustomLayerSet>()) marked->object().layer = to;
}

void EffectController::scale(float factor) {
  if (!originalScale) originalScale = object().world().scale;
  m_scale = factor;
  // Dividing by the parent's world scale cancels it: original 1, factor 2 and parent 4 give a
  // local scale of 0.5, thus 2 in the world. If the parent is flat on an axis, the effect gets
  // scale 0 instead of a division by zero.
  const Vec3 above = object().parent() ? object().parent()->world().scale : Vec3(1, 1, 1), wanted = *originalScale * factor;
  const bool flat = above.x == 0 || above.y == 0 || above.z == 0;
  object().local.scale = flat ? Vec3() : Vec3(wanted.x / above.x, wanted.y / above.y, wanted.z / above.z);
}

void EffectController::SetScale(float) {
  if (!originalScale) originalScale = object().local.scale;
}

void EffectController::InitReverseData() {
  if (reverseByDirction) ReverseTransform();
}

void EffectController::ReverseTransform() {
  const Vec3 forward = EffectManager::IsValid() ? EffectManager::I()->EffectForward() : Vec3(1, 0, 0);
  // An effect at right angles to the forward direction, with a dot product of 0, is mirrored too.
  // The sign is toggled, so a second call would undo the first; EffectManager::Create has scale()
  // write a fresh local scale before Init gets here.
  if (forward.dot(object().world().rotation * Vec3(0, 0, 1)) <= 1e-6f) object().local.scale.x *= -1;
}

void EffectController::SetParticleInitScale() {
  for (OriParticleInfo& each : oriParticleInfos)
    if (each.particles) each.sizes = Vec2{each.particles->size, each.particles->endSize};
}

void EffectController::ResetParticleScale() {
  for (const OriParticleInfo& each : oriParticleInfos)
    if (each.particles && each.sizes) {
      each.particles->size = each.sizes->x;
      each.particles->endSize = each.sizes->y;
    }
}

// Also scales particles that don't scale with their object.
void EffectController::SetParticleScale(Vec3 by, float scaleSize) {
  // Restoring the recorded sizes first keeps the factors from piling up: size 2 scaled by 3 is 6,
  // and a following 0.5 gives 1, not 3. The sizes are then recorded for the next reset. The
  // object's own scale is multiplied at each call.
  ResetParticleScale();
  SetParticleInitScale();
  object().local.scale = object().local.scale.times(by);
  for (const Ref<Particles>& each : particles)
    if (each && !each->scaled) {
      each->size *= scaleSize;
      each->endSize *= scaleSize;
    }
}

// --- speed

void EffectController::SetFixedMirror(bool value, float speed) {
  isFixedMirror = value;
  fixedSpeed = speed;
  UpdateParticleSpeed();
}

void EffectController::SetUnScaleTime(bool value, float speed) {
  unScaleTime = value;
  timeScale = speed;
  UpdateParticleSpeed();
}

void EffectController::paceAnimators() {
  const float hitPause = TimeManager::FixedMirrorSpeed();
  for (const OriAnimatorInfo& each : oriAnimatorInfos) {
    if (!each.animator) continue;
    each.animator->updateMode = unScaleTime ? AnimatorUpdateMode::UnscaledTime : each.updateMode;
    // Unscaled time takes precedence over the fixed speed. With isFixedMirror, the speed is
    // divided by FixedMirrorSpeed: a recorded speed of 1, fixedSpeed 2 and a FixedMirrorSpeed of
    // 0.5 give 4. A value of 0 is not divided by.
    each.animator->speed = each.speed * (unScaleTime ? timeScale : isFixedMirror && hitPause > 0 ? fixedSpeed / hitPause : fixedSpeed);
  }
}

void EffectController::UpdateParticleSpeed() {
  paceAnimators();
  for (const OriParticleInfo& each : oriParticleInfos)
    if (each.particles) each.particles->useUnscaledTime = unScaleTime || each.useUnscaledTime;
}

void EffectController::Pause() {
  for (const Ref<Animator>& each : animators)
    if (each && each->speed != TimeManager::RealGameSpeed()) each->speed = 0;
  for (const Ref<Particles>& each : particles)
    if (each) each->Pause();
}

void EffectController::UnPause() {
  // Pause has overwritten animator speeds with 0, so they are computed again from the recorded
  // ones.
  UpdateParticleSpeed();
  for (const Ref<Particles>& each : particles)
    if (each && each->isPaused()) each->Play();
}

void EffectController::onLate() {
  const bool paused = TimeManager::GamePause();
  // Acts only when the pause state changes. While paused, the return below also stops the timers
  // and the automatic end.
  if (std::exchange(lastPause, paused) != paused) paused ? Pause() : UnPause();
  if (paused) return;
  UpdateEffect(unScaleTime ? loop.realDelta : loop.delta);
  CheckActive();
}

void EffectController::UpdateEffect(float deltaTime) {
  float extra = 0;
  // With timeScale 3 and a step of 0.02, extra is 0.04 and the timers move by 0.06. In the other
  // branch deltaTime cancels out, so the timers move by exactly the target step times both speeds.
  // Particles are simulated only for a positive extra.
  if (unScaleTime && timeScale != 1) extra = (timeScale - 1) * deltaTime;
  else if (isFixedMirror && fixedSpeed != 1)
    extra = TimeManager::targetFixedDeltaTime() * TimeManager::CurrentGameSpeed() * fixedSpeed - deltaTime;
  timer += deltaTime + extra;
  timeCounter -= deltaTime + extra;
  for (const Ref<Particles>& each : particles)
    if (each && extra > 0) each->Simulate(extra);
}

// --- end

bool EffectController::IsPlaying() const {
  // Infinity stays infinity however often a step is subtracted, so this test still recognises an
  // endless effect after many updates.
  if (timeCounter != endless) return timeCounter > 0;
  const auto sparkles = [this](const Ref<Particles>& each) {
    // A system of duration 2 and delay 0.5 counts up to timer 2.5, if it is still alive. Looping
    // extends that only with checkLoop.
    return each && each->alive() && ((checkLoop && each->loop) || timer <= each->duration + each->startDelay);
  };
  const auto moves = [](const Ref<Animator>& each) {
    const AnimatorStateInfo state = each ? each->GetCurrentAnimatorStateInfo() : AnimatorStateInfo();
    return state.fullPathHash && (state.loop || state.normalizedTime < 1);
  };
  return std::ranges::any_of(particles, sparkles) || std::ranges::any_of(animators, moves);
}

void EffectController::giveBack() {
  if (EffectManager::IsValid() && isPool) EffectManager::I()->DestroyEffect(Ref<EffectController>(this));
  else destroy(Ref<SceneObject>(&object()));
}

void EffectController::CheckActive() {
  if (!IsAutoDestroy || IsPlaying()) return;
  giveBack();
  // An effect that waits for its release must no longer follow its target.
  SetTarget(nullptr, {});
}

void EffectController::onDisable() {
  if (isDestroy || lifeOf(this)->ending || !EffectManager::IsValid()) return;
  disableFrame = loop.frame;
  const Ref<EffectManager> pool = EffectManager::I();
  const Ref<SceneObject> parent = object().parent();
  // Hiding the manager itself doesn't count as hiding the effect's parent.
  const bool hiddenWithParent = parent && parent.get() != &pool->object() && !parent->active();
  const bool goes = removeType == RemoveType::RemoveOnDisable ||
                    (removeType == RemoveType::RemoveOnDisableWithActiveSelf ? !object().activeSelf() : hiddenWithParent);
  // Only queued here: endFrame does the release, so an effect that is hidden and shown again
  // within a frame can be taken off the list by onEnable.
  if (goes && pool->running()) pool->EffectOnDisableRemove.push_back(this);
}

void EffectController::onEnable() {
  if (disableFrame == loop.frame && EffectManager::IsValid())
    std::erase(EffectManager::I()->EffectOnDisableRemove, Ref<EffectController>(this));
}

void EffectController::OnDisableRemove() {
  if (!isDestroy) giveBack();
}

void EffectController::onDestroy() {
  // The object is already going, so this only runs the callback and removes the effect from the
  // manager's lists.
  if (EffectManager::IsValid()) EffectManager::I()->DestroyEffect(this, true, true);
}

/*
 * Runs the life of a stage object and its passing visual effects. beginLife opens a life and
 * CleanData ends it, while keepStateOnDisable decides whether a disable in between cleans too.
 * Every enable starts a routine that ages the hit and pull locks. The scale effect runs as a tween
 * and the blink as a routine in fixed steps; both feed virtual methods that subclasses can
 * replace.
 */
#include "battle/objects/BattleStageObject.h"

#include "battle/buffs/BuffController.h"
#include "battle/buffs/BuffManager.h"
#include "engine/motion/tween.h"
#include "engine/world/camera.h"
#include "framework/Extensions.h"

DESCRIBE("M.Battle.BattleStageObject", BattleStageObject, StageObject, bloodScale, FlyHight, m_attackHurtType, OnSpawnBegin, OnSpawnEnd,
         OnAreaOpen, OnAreaClose, NetRPC_ShowScaleEffect, NetRPC_ShowFlashingEffect);

void BattleStageObject::onCreate() {
  StageObject::onCreate();
  if (!buff) buff = make<BuffController>(this);
}

void BattleStageObject::onEnable() { run(ageLocks(++enabledTimes)); }

void BattleStageObject::onDisable() {
  if (!keepStateOnDisable) CleanData();
}

// A lock written to slot 0 moves to slot 1 at the next fixed step and is gone at the one after.
// The round number ends a routine left over from an earlier enable, so that locks don't age twice
// per step.
Routine BattleStageObject::ageLocks(int round) {
  while (true) {
    co_await frame(Phase::fixed);
    if (round != enabledTimes || !running()) co_return;
    for (LockSlots* slots : {&LockHitOwner, &LockPullInOwner}) (*slots)[1] = std::exchange((*slots)[0], nullptr);
  }
}

void BattleStageObject::beginLife() {
  IsDied = false;
  isDataValid = keepStateOnDisable = true;
  ignoreCollisionMass1 = ignoreCollisionMass2 = overrideDestroyEffect = false;
  oneLifeOneTimesKey.clear();
  doKillInfo.reset();
  LockHitOwner = LockPullInOwner = {};
  if (!BuffManager::IsValid()) return;
  // Old buffs must go before the controller is registered again, or they would carry over into the
  // new life.
  if (buff) buff->RemoveBuff(false);
  buff = buff ? BuffManager::I()->AddBuffController(buff) : BuffManager::I()->AddBuffController(Ref<BattleStageObject>(this));
}

void BattleStageObject::CleanData() {
  // Disable, return and destroy can all lead here, so only the first call after beginLife has an
  // effect.
  if (!isDataValid) return;
  isDataValid = keepStateOnDisable = false;
  teammateList.clear();
  m_master = leader = nullptr;
}

void BattleStageObject::SetHide(bool value) {
  // Set before the base call, so that an onDisable caused by hiding finds it.
  keepStateOnDisable = true;
  StageObject::SetHide(value);
}

Ref<SceneObject> BattleStageObject::anchor(Ref<SceneObject>& known, std::string_view name) {
  if (!known) known = FindDeepChild(&object(), name);
  return known;
}

static float smoothStep(float from, float to, float elapsed, float length) {
  const float part = length > 0 ? std::clamp(elapsed / length, 0.f, 1.f) : 1;
  return mix(from, to, part * part * (3 - 2 * part));
}

void BattleStageObject::ShowScaleEffect(float factor, float time, float fadeIn, float fadeOut, int orderLayer, bool unScaleTime) {
  const float plain = m_scale, swollen = m_scale * factor;
  const auto swell = [=, this](float part) {
    // fadeIn lies within time, while fadeOut is added to it. With time 2 and fadeOut 1, part 0.5
    // is second 1.5, still swollen, and the shrinking starts at second 2.
    const float elapsed = part * (time + fadeOut);
    DoScaleEffect(orderLayer,
                  elapsed < time ? smoothStep(plain, swollen, elapsed, fadeIn) : smoothStep(swollen, plain, elapsed - time, fadeOut));
  };
  tween(time + fadeOut, {this, swell}, {.ease = EaseType::linear, .unscaled = unScaleTime})
      ->onComplete.add(this, &BattleStageObject::ClearSizeEffect);
}

void BattleStageObject::NetRPC_ShowScaleEffect(float factor, float time, float fadeIn, float fadeOut, int orderLayer) {
  ShowScaleEffect(factor, time, fadeIn, fadeOut, orderLayer, true);
}

void BattleStageObject::DoScaleEffect(int orderLayer, float size) {
  setDrawingOrder(orderLayer);
  SetScale(size);
}

void BattleStageObject::ClearSizeEffect() {
  setDrawingOrder(0);
  SetScale(m_scale);
}

void BattleStageObject::setDrawingOrder(int order) {
  for (const Ref<Visible>& part : object().allBelow<Visible>()) part->order = order;
}

void BattleStageObject::ShowFlashingEffect(float time, int times) { run(blink(time, times)); }

// Returns the alpha at this part of a blink. It goes from 1 to 0.2, and then up and down between 0.8 and 0.2, in `keys` steps.
static float blinkAlpha(float part, int keys) {
  if (keys <= 0) return 1;
  const auto alphaAt = [](int key) { return key == 0 ? 1.f : key % 2 ? 0.2f : 0.8f; };
  const float place = part * float(keys);
  // The cap matters at the end: with 4 keys and part 1, place is 4 but key stays 3, which gives
  // alphaAt(4), 0.8.
  const int key = std::min(toInt(place), keys - 1);
  return mix(alphaAt(key), alphaAt(key + 1), place - float(key));
}

Routine BattleStageObject::blink(float time, int times) {
  for (float elapsed = 0; elapsed <= time; elapsed += loop.fixedStep) {
    DoFlashingEffect(blinkAlpha(time > 0 ? elapsed / time : 0, 2 * times));
    co_await frame(Phase::fixed);
  }
  ClearFlashingEffect();
}

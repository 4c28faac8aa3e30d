/*
 * Runs one hit pause at a time for a single Owner, through speeds that TimeManager holds.
 * DoFixedMirror first resets a running pause of the same owner, then sets the new speeds, files
 * the completed action under the owner's id and schedules complete to run it. The action that
 * FixedMirror supplies leads back to reset, which also runs actions still waiting. Effects join
 * through CheckFixedOwnerEffect while a pause runs, and reset releases them.
 */
#include "framework/FixedMirrorManager.h"

#include <algorithm>

#include "framework/DelayActionManager.h"
#include "framework/TimeManager.h"

DESCRIBE("M.Common.FixedMirrorManager", FixedMirrorManager, void);

// Keeps a speed above 0, because DoFixedMirror divides by the mirror speed.
static float above0(float speed) { return speed > 0 ? speed : 0.00001f; }

static void setEffect(const Ref<SceneObject>& effect, bool own, float speed) {
  const Any arguments[] = {own, double(speed)};
  if (effect) effect->send("SetFixedMirror", arguments, false);
}

void FixedMirrorManager::onCreate() {
  if (!CheckInstance()) return;
  TimeManager::FixedMirrorSpeed(1);
  TimeManager::FixedEffectSpeed(1);
}

bool FixedMirrorManager::FixedMirror(const Fighter& owner, const Ref<Animator>& animator, const Options& options) {
  Completed done;
  if (options.duration)
    done = {this, [this, owner, animator](const Fighter& whose) {
              if (whose == owner) ResetFixedMirror(owner, animator);
            }};
  return DoFixedMirror(owner, {owner}, {animator}, options, done);
}

bool FixedMirrorManager::DoFixedMirror(const Fighter& owner, const std::vector<Fighter>& with, const std::vector<Ref<Animator>>& animators,
                                       const Options& options, Completed action) {
  // A pause that runs without an Owner refuses everyone until it is reset.
  if (TimeManager::IsFixedMirror() && (!Owner || Owner != owner)) return false;
  reset(nullptr);
  const float mirror = above0(options.fixedMirrorSpeed);
  TimeManager::IsFixedMirror(true);
  TimeManager::FixedAnimationSpeed(above0(options.speed));
  TimeManager::FixedEffectSpeed(above0(options.fixedEffectSpeed < 0 ? options.speed : options.fixedEffectSpeed));
  fixedOwnerEffect = options.fixedOwnerEffect;
  ownerAnimators.insert(ownerAnimators.end(), animators.begin(), animators.end());
  // The owner's animators make up for the slowed game: with speed 0.5 and mirror 0.1 they get 5,
  // and 5 * 0.1 is 0.5 again.
  for (const auto& animator : ownerAnimators)
    if (animator) animator->speed = mirror < 1 ? options.speed / mirror : options.speed;
  TimeManager::FixedMirrorSpeed(mirror);
  Owner = owner;
  ownerId = owner ? owner->id() : 0;
  for (const Fighter& each : with)
    if (!std::ranges::count(owners, each)) owners.push_back(each);
  if (!action) return true;
  AddFixedCompletedAction(owner, std::move(action));
  // Game time runs slower during a hit pause, so a delay in game time is scaled to last equally long.
  const float seconds = options.duration.value_or(0) * (options.unscaledTime ? 1 : mirror);
  // Captures the id, so that complete still finds the actions when the owner is gone. In game
  // time, 0.2 seconds at mirror 0.1 become 0.02.
  DelayActionManager::I()->DelayAction(options.actionType, {this, [this, whose = ownerId] { complete(whose); }}, seconds,
                                       options.unscaledTime);
  return true;
}

void FixedMirrorManager::AddFixedCompletedAction(const Fighter& owner, Completed action) {
  if (owner) fixedOnCompletedDict[owner->id()].push_back(std::move(action));
}

void FixedMirrorManager::complete(int owner) {
  // A copy, since an action may call reset, which clears Owner.
  const Fighter whose = owner == ownerId ? Owner : nullptr;
  // Takes the list out of the map before running it: an action that calls reset comes back here,
  // finds nothing, and the recursion ends.
  if (const auto actions = fixedOnCompletedDict.extract(owner))
    for (const Completed& action : actions.mapped()) guarded("hit pause", [&] { action(whose); });
}

void FixedMirrorManager::onUpdate() {
  if (Owner.gone()) ResetFixedMirror();
}

void FixedMirrorManager::reset(const Ref<Animator>& animator) {
  if (!TimeManager::IsFixedMirror()) return;
  if (animator) animator->speed = 1;
  for (const auto& each : ownerAnimators)
    if (each) each->speed = 1;
  // Must come before Owner is cleared, so that the actions still receive it.
  complete(ownerId);
  Owner = nullptr;
  ownerAnimators.clear();
  owners.clear();
  fixedOwnerEffect = false;
  TimeManager::FixedAnimationSpeed(1);
  TimeManager::IsFixedMirror(false);
  TimeManager::FixedMirrorSpeed(1);
  for (const auto& effect : std::exchange(FixedMirrorEffect, {})) setEffect(effect, false, 1);
}

void FixedMirrorManager::CheckFixedOwnerEffect(const Fighter& owner, const Ref<SceneObject>& effect) {
  if (!TimeManager::IsFixedMirror() || !Owner || !effect || !std::ranges::count(owners, owner)) return;
  setEffect(effect, fixedOwnerEffect, fixedOwnerEffect ? TimeManager::FixedEffectSpeed() : 1);
  std::erase_if(FixedMirrorEffect, [](const auto& each) { return !each; });
  // An effect checked twice is listed once, so reset releases it once.
  if (!std::ranges::count(FixedMirrorEffect, effect)) FixedMirrorEffect.push_back(effect);
}

/*
 * Puts one override record on the current rig and takes it off again. With OverrideOnEnable set,
 * enabling and disabling drive this, and onFixed keeps trying until a rig was there to take it.
 * Otherwise the overloads that take an object do it: they remember who triggered the override, and
 * onFixed runs the deferred check or the timer on that memory.
 */
#include "stage/camera/OverrideCameraSetting.h"

#include "framework/TimeManager.h"
#include "stage/camera/OrbitRig.h"

DESCRIBE("M.Battle.Cameras.OverrideCameraSetting", OverrideCameraSetting, void, OverrideOnEnable, overrideSetting, conditionTriggerPlayer,
         removeOnTriggerExit, autoRemoveTime, removeTime, useAddTransition, addTransitionInfo, useRemoveTransition, removeTransitionInfo,
         overrideCameraProperty, (OverrideSetting, overload<bool()>), (OverrideSetting, overload<void(const Ref<SceneObject>&)>),
         (RemoveOverrideSetting, overload<void()>), (RemoveOverrideSetting, overload<void(const Ref<SceneObject>&)>));

// Copies the record, because all copies of the template share it.
void OverrideCameraSetting::onCreate() { overrideCameraProperty = make<OverrideCameraSettingProperty>(*overrideCameraProperty); }

void OverrideCameraSetting::onEnable() {
  if (OverrideOnEnable) isDoOverride = OverrideSetting();
}

void OverrideCameraSetting::onDisable() {
  if (OverrideOnEnable) RemoveOverrideSetting();
}

// The same record goes to the rig here and in RemoveOverrideSetting(). With overrideSetting off
// the rig stays null, so the result is false as well.
bool OverrideCameraSetting::OverrideSetting() {
  const Ref<OrbitRig> rig = overrideSetting ? rigs::current() : nullptr;
  if (rig) rig->AddOverrideSetting(overrideCameraProperty, useAddTransition ? &addTransitionInfo : nullptr, overrideCameraProperty->order);
  return bool(rig);
}

void OverrideCameraSetting::RemoveOverrideSetting() {
  if (const Ref<OrbitRig> rig = overrideSetting ? rigs::current() : nullptr)
    rig->RemoveOverrideSetting(overrideCameraProperty, useRemoveTransition ? &removeTransitionInfo : nullptr);
}

void OverrideCameraSetting::OverrideSetting(const Ref<SceneObject>& by) {
  if (conditionTriggerPlayer && (!by || by != rigs::player())) return;
  // A new trigger cancels a deferred check still waiting from an earlier exit.
  hasRemoveTr = false;
  overrideSettingTr = by;
  overrideSettingRemoveTr = nullptr;
  isDoOverride = OverrideSetting();
}

void OverrideCameraSetting::RemoveOverrideSetting(const Ref<SceneObject>& given) {
  // onTriggerExit passes overrideSettingTr itself, which is cleared below, so the value is copied
  // first.
  const Ref<SceneObject> by = given;
  if (!conditionTriggerPlayer || (by && by == rigs::player())) {
    overrideSettingTr = nullptr;
    return RemoveOverrideSetting();
  }
  if (!by || by != overrideSettingTr) return;
  overrideSettingRemoveTr = std::exchange(overrideSettingTr, nullptr);
  hasRemoveTr = true;
  delayRemoveTime = TimeManager::fixedTimeUnPause();
}

void OverrideCameraSetting::onTriggerExit(const Contact& contact) {
  if (removeOnTriggerExit && contact.other && &contact.other->object() == overrideSettingTr.get()) RemoveOverrideSetting(overrideSettingTr);
}

void OverrideCameraSetting::checkDeferred() {
  // With removeTime 2 and an exit at 20, this passes once the clock is beyond 22. A negative
  // removeTime passes at once.
  if (TimeManager::fixedTimeUnPause() - removeTime <= delayRemoveTime) return;
  hasRemoveTr = false;
  if (!overrideSettingTr && !overrideSettingRemoveTr) isDoOverride = OverrideSetting();
}

void OverrideCameraSetting::onFixed() {
  if (OverrideOnEnable) {
    if (!isDoOverride) isDoOverride = OverrideSetting();
  } else if (hasRemoveTr) {
    checkDeferred();
  } else if (overrideSettingTr && autoRemoveTime > 0) {
    // With a limit of .05 and steps of .02 the count reaches .06 in the third step, and the fourth
    // removes the override.
    if (currentAutoRemoveTime <= autoRemoveTime) return void(currentAutoRemoveTime += loop.fixedStep);
    currentAutoRemoveTime = 0;
    // Without this the timer would start again, because the overload without arguments leaves the
    // field alone.
    overrideSettingTr = nullptr;
    RemoveOverrideSetting();
  }
}

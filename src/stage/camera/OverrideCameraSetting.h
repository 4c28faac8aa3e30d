// Adds one override to the current rig. It lasts as long as this component is enabled or, if an object has triggered it, until that object
// leaves or the time is up.
#pragma once
#include "engine/physics/collider.h"
#include "stage/camera/settings.h"

class OverrideCameraSetting : public Component, public ContactListener {
 public:
  bool OverrideOnEnable = false;
  bool overrideSetting = true;         // false: does nothing
  bool conditionTriggerPlayer = true;  // only the player's figure begins and ends it
  bool removeOnTriggerExit = false;
  float autoRemoveTime = -1;
  float removeTime = -100;  // seconds after the object has left; if it no longer exists then, the override is added again
  bool useAddTransition = false, useRemoveTransition = false;
  TransitionInfo addTransitionInfo, removeTransitionInfo;
  Ref<OverrideCameraSettingProperty> overrideCameraProperty = make<OverrideCameraSettingProperty>();

  bool OverrideSetting();  // false: no rig
  void OverrideSetting(const Ref<SceneObject>& by);
  void RemoveOverrideSetting();
  void RemoveOverrideSetting(const Ref<SceneObject>& by);

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onFixed() override;
  void onTriggerExit(const Contact& contact) override;

 private:
  void checkDeferred();
  Ref<SceneObject> overrideSettingTr, overrideSettingRemoveTr;
  bool hasRemoveTr = false, isDoOverride = false;
  float delayRemoveTime = 0, currentAutoRemoveTime = 0;
};

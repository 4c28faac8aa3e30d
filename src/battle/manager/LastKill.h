// Shows the death that ends the fight, in close-up and slow motion.
#pragma once
#include "engine/core/ref.h"
#include "engine/scene/routine.h"

class BattleStageObject;
class OverrideCameraSetting;
class SceneObject;

struct LastKill {
  float lastKillFixedMirror = .2f;  // the slowest speed, as a fraction of the usual one
  float lastKillInToFixedMirrorTime = .2f, lastKillFixedMirrorDuration = .5f, lastKillOutToFixedMirrorTime = .3f;  // real seconds
  float fieldOfView = 60, fieldOfViewSmoothSpeed = 1, fieldOfViewSmoothTime = .2f;
  Ref<OverrideCameraSetting> lastKillCameraSetting;
  Ref<SceneObject> lastKillCameraEffect;  // a template
  float waitKillTime = 0;

  bool doEndFixedMirror = false;  // the last kill is being shown, or has been
  void DoFixedMirror(Object& battle, const Ref<BattleStageObject>& deadObj);
  static Routine ShowKillEffect(float waitKillTime);

 private:
  void DoDiedFixedMirror(Object& battle, const Ref<SceneObject>& owner);
  void FrameLastKill(const Ref<SceneObject>& focus);
  void SlowDown(Object& battle) const;
  void EndLastKill(Object& battle);
  Ref<SceneObject> killCameraEffect;  // the copy of lastKillCameraEffect
};

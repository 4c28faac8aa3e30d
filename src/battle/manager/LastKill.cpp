/*
 * Shows a last death in slow motion. DoFixedMirror() creates a focus object, points the camera
 * setting at it, asks FixedMirrorManager for a timed pause and tweens the game speed down and back
 * up. EndLastKill() is handed over as the callback of that pause, so this LastKill and the battle
 * must still exist when it runs. ShowKillEffect() is a separate routine that drives the HUD.
 */
#include "battle/manager/LastKill.h"

#include "battle/camera/InGameCameraManager.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/session/neighbours.h"
#include "engine/motion/tween.h"
#include "framework/FixedMirrorManager.h"
#include "framework/TimeManager.h"
#include "stage/camera/OverrideCameraSetting.h"

DESCRIBE("LastKill", LastKill, void, lastKillFixedMirror, lastKillInToFixedMirrorTime, lastKillFixedMirrorDuration,
         lastKillOutToFixedMirrorTime, fieldOfView, fieldOfViewSmoothSpeed, fieldOfViewSmoothTime, lastKillCameraSetting,
         lastKillCameraEffect, waitKillTime);

void LastKill::DoFixedMirror(Object& battle, const Ref<BattleStageObject>& deadObj) {
  // The focus takes x from the dead unit and the rest from the camera's move target. With the
  // target at (2, 0, 5) and a death at (7, 1, 6), it stands at (7, 0, 5).
  const Ref<SceneObject> home = InGameCameraManager::IsValid() ? InGameCameraManager::I()->moveTarget : nullptr;
  Vec3 place = home ? home->position() : deadObj->position();
  place.x = deadObj->position().x;
  const Ref<SceneObject> focus = create("endKillObj");
  focus->setPosition(place);
  DoDiedFixedMirror(battle, focus);
}

void LastKill::DoDiedFixedMirror(Object& battle, const Ref<SceneObject>& owner) {
  const Ref<InGameCameraManager> camera = InGameCameraManager::IsValid() ? InGameCameraManager::I() : nullptr;
  // Both conditions must hold for the request to be dropped. Without a camera manager, the slow
  // motion still runs, but nothing is framed.
  if (camera && camera->cinematicOwner && TimeManager::IsFixedMirror()) return;
  if (camera) FrameLastKill(owner);

  constexpr int slowMotion = 4;
  const float duration = lastKillInToFixedMirrorTime + lastKillFixedMirrorDuration + lastKillOutToFixedMirrorTime;
  const Ref<FixedMirrorManager> pause = FixedMirrorManager::I();
  pause->ResetFixedMirror();
  pause->DoFixedMirror(owner, {}, {}, {.duration = duration, .fixedOwnerEffect = false, .fixedEffectSpeed = 1, .actionType = slowMotion},
                       {&battle, [this, &battle] { EndLastKill(battle); }});
  SlowDown(battle);
}

void LastKill::FrameLastKill(const Ref<SceneObject>& focus) {
  InGameCameraManager& camera = *InGameCameraManager::I();
  Vec3 place = focus->position();
  const auto [from, to] = camera.moveLimit();
  // Keeps the focus inside the camera's range: with limits -10 and 10, x = 14 becomes 10. If the
  // limits were reversed, `from` would win.
  place.x = std::max(from, std::min(place.x, to));
  focus->setPosition(place);

  if (camera.cameraFXParent) {
    showSceneDecoration(false);
    if (lastKillCameraEffect && !killCameraEffect) {
      killCameraEffect = instantiate(lastKillCameraEffect, camera.cameraFXParent);
      killCameraEffect->local = {};
    }
  }
  if (!lastKillCameraSetting) return;
  camera.orbitRig->cameraType |= OrbitRig::EndKill;
  OverrideCameraSettingProperty& view = *lastKillCameraSetting->overrideCameraProperty;
  view.order = -1;
  view.overrideTarget = view.overrideFieldOfView = true;
  view.target = focus;
  view.fieldOfView = fieldOfView;
  view.fieldOfViewSmoothSpeed = fieldOfViewSmoothSpeed;
  view.fieldOfViewSmoothTime = fieldOfViewSmoothTime;
  // Comes last, so that the setting already has its new target and field of view when it appears.
  show(lastKillCameraSetting, true);
}

void LastKill::SlowDown(Object& battle) const {
  const auto glide = [&battle](float from, float to, float seconds, float delay) {
    const Callback<const float&> setSpeed{&battle, [](float speed) { TimeManager::FixedMirrorSpeed(speed); }};
    // Runs on unscaled time, as the tween would otherwise be stretched by the very speed it
    // changes. EndLastKill() finds both tweens by this id.
    return tween(from, to, seconds, setSpeed, {.ease = EaseType::linear, .delay = delay, .unscaled = true, .id = "lastKill"});
  };
  // The way back starts when the way down is complete, and its delay is the time spent at the
  // slowest speed. `glide` is captured by value because SlowDown() has returned by then.
  glide(1, lastKillFixedMirror, lastKillInToFixedMirrorTime, 0.1f)->onComplete.add(&battle, [this, glide] {
    glide(lastKillFixedMirror, 1, lastKillOutToFixedMirrorTime, lastKillFixedMirrorDuration);
  });
}

void LastKill::EndLastKill(Object& battle) {
  killTweens(&battle, "lastKill");
  FixedMirrorManager::I()->ResetFixedMirror();
  show(lastKillCameraSetting, false);
  showSceneDecoration(true);
  show(killCameraEffect, false);
}

// Waits in real seconds, so slow motion doesn't lengthen the wait. The routine is static and sees
// just its parameter, not the field of the same name.
Routine LastKill::ShowKillEffect(float waitKillTime) {
  co_await realSeconds(waitKillTime);
  hud().SetKillEffect(true);
  while (hud().IsPlayingKillEffect()) co_await frame();
  hud().SetKillEffect(false);
}

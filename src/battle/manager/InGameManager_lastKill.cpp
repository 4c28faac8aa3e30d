// The death that ends the fight is shown closely and slowly.
#include "battle/camera/InGameCameraManager.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/manager/SpawnManager.h"
#include "battle/manager/sides.h"
#include "battle/objects/messages.h"
#include "battle/session/neighbours.h"
#include "battle/units/SiegeCar.h"
#include "engine/motion/tween.h"
#include "framework/FixedMirrorManager.h"
#include "framework/TimeManager.h"
#include "stage/camera/OverrideCameraSetting.h"

// Shows a deciding death closely and in slow motion. The first death that decides sets
// doEndFixedMirror, which shuts out later ones; a focus object is placed at the dead unit, the
// camera is pointed at it, and the speed glides down and back up. When FixedMirrorManager reports
// the end, EndLastKill takes the view and the effects back.
void InGameManager_Base::OnCharacterStartDied(const Message& m) {
  const auto death = m.data.as<CharacterDiedEveneMessage>();
  if (doEndFixedMirror || !death || !CheckFixedMirror(death->died)) return;
  doEndFixedMirror = true;
  playSkill = false;
}

bool InGameManager_Base::CheckFixedMirror(const Ref<BattleStageObject>& deadObj) {
  if (!deadObj) return false;
  const bool isCar = isAmong(mySiegeCar, deadObj) || isAmong(opSiegeCar, deadObj);
  const bool wasLast = SpawnManager::I()->IsSpawnEndAny() && std::ranges::none_of(allList, isLivingOpponent);
  if (isCar || wasLast) DoFixedMirror(deadObj);
  return isCar || wasLast;
}

// Takes only x from the dead unit and the rest from the camera's target: target (3, 1, -2) and
// death at x = 8 give (8, 1, -2). This moves the view sideways without changing its height or
// depth.
void InGameManager_Base::DoFixedMirror(const Ref<BattleStageObject>& deadObj) {
  const Ref<SceneObject> home = InGameCameraManager::IsValid() ? InGameCameraManager::I()->moveTarget : nullptr;
  Vec3 place = home ? home->position() : deadObj->position();
  place.x = deadObj->position().x;
  const Ref<SceneObject> focus = create("endKillObj");
  focus->setPosition(place);
  DoDiedFixedMirror(focus);
}

void InGameManager_Base::DoDiedFixedMirror(const Ref<SceneObject>& owner) {
  const Ref<InGameCameraManager> camera = InGameCameraManager::IsValid() ? InGameCameraManager::I() : nullptr;
  // A cinematic that already holds the camera in slow motion is left undisturbed.
  if (camera && camera->cinematicOwner && TimeManager::IsFixedMirror()) return;
  if (camera) FrameLastKill(owner);

  constexpr int slowMotion = 4;
  const LastKillSetting& shot = lastKillSetting;
  const float duration = shot.lastKillInToFixedMirrorTime + shot.lastKillFixedMirrorDuration + shot.lastKillOutToFixedMirrorTime;
  const Ref<FixedMirrorManager> pause = FixedMirrorManager::I();
  // Ends an earlier slow motion first, so that the new one starts from a clean state.
  pause->ResetFixedMirror();
  pause->DoFixedMirror(owner, {}, {}, {.duration = duration, .fixedOwnerEffect = false, .fixedEffectSpeed = 1, .actionType = slowMotion},
                       {this, [this] { EndLastKill(); }});
  SlowDown();
}

void InGameManager_Base::FrameLastKill(const Ref<SceneObject>& focus) {
  InGameCameraManager& camera = *InGameCameraManager::I();
  Vec3 place = focus->position();
  // Keeps the focus within the camera's limits: with a range from -5 to 20, a death at x = 25 is
  // framed at 20.
  place.x = std::max(camera.moveLimit.xMin, std::min(place.x, camera.moveLimit.xMax));
  focus->setPosition(place);

  if (camera.cameraFXParent) {
    showSceneDecoration(false);
    // The effect is created once and kept in killCameraEffect.
    if (lastKillCameraEffect && !killCameraEffect) {
      killCameraEffect = instantiate(lastKillCameraEffect, camera.cameraFXParent);
      killCameraEffect->local = {};
    }
  }
  if (!lastKillCameraSetting) return;
  // Adds the flag and keeps the camera types that are already set.
  camera.orbitRig->cameraType |= OrbitRig::EndKill;
  OverrideCameraSettingProperty& view = *lastKillCameraSetting->overrideCameraProperty;
  view.order = -1;
  view.overrideTarget = view.overrideFieldOfView = true;
  view.target = focus;
  view.fieldOfView = lastKillSetting.fieldOfView;
  view.fieldOfViewSmoothSpeed = lastKillSetting.fieldOfViewSmoothSpeed;
  view.fieldOfViewSmoothTime = lastKillSetting.fieldOfViewSmoothTime;
  show(lastKillCameraSetting, true);
}

void InGameManager_Base::SlowDown() {
  // A copy, because the callback below uses it after this function has returned.
  const LastKillSetting shot = lastKillSetting;
  const auto glide = [this](float from, float to, float seconds, float delay) {
    const Callback<const float&> setSpeed{this, [](float speed) { TimeManager::FixedMirrorSpeed(speed); }};
    // Unscaled, so that the slow motion doesn't stretch its own tween. The id lets EndLastKill
    // stop both glides.
    return tween(from, to, seconds, setSpeed, {.ease = EaseType::linear, .delay = delay, .unscaled = true, .id = "lastKill"});
  };
  // The way back starts when the way down is complete, and its delay is the time spent in slow
  // motion. With 0.2 in, 1 held and 0.5 out, the speed falls from 0.1 to 0.3, stays low until 1.3
  // and is normal at 1.8.
  glide(1, shot.lastKillFixedMirror, shot.lastKillInToFixedMirrorTime, 0.1f)->onComplete.add(this, [glide, shot] {
    glide(shot.lastKillFixedMirror, 1, shot.lastKillOutToFixedMirrorTime, shot.lastKillFixedMirrorDuration);
  });
}

void InGameManager_Base::EndLastKill() {
  // Must come before the reset, or a glide still running would change the speed again afterwards.
  killTweens(this, "lastKill");
  FixedMirrorManager::I()->ResetFixedMirror();
  show(lastKillCameraSetting, false);
  showSceneDecoration(true);
  show(killCameraEffect, false);
}

Routine InGameManager_Base::ShowKillEffect() {
  // Real seconds, so the slow motion doesn't lengthen the wait.
  co_await realSeconds(waitKillTime);
  hud().SetKillEffect(true);
  while (hud().IsPlayingKillEffect()) co_await frame();
  hud().SetKillEffect(false);
}

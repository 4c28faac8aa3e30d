/*
 * Computes where the rig's tweens are at the shared running time. The Calculate methods store the
 * two ends of a path for a given anchor, and the Apply methods ease between ends by the part of
 * the duration that has passed. The ends don't follow the anchor by themselves, so they have to be
 * calculated again when it moves.
 */
#include "stage/camera/OrbiRigITween.h"

#include "framework/Util.h"

static float eased(EaseType type, float from, float to, float part) {
  // An ease type without a function falls back to a linear mix.
  const EasingFunction ease = easing(type);
  return ease ? ease(from, to, part) : mix(from, to, part);
}

static Vec3 eased(EaseType type, Vec3 from, Vec3 to, float part) {
  return {eased(type, from.x, to.x, part), eased(type, from.y, to.y, part), eased(type, from.z, to.z, part)};
}

Vec3 OrbiRigITween::anchorPoint(Vec3 anchor, CameraSettingProperty& setting) const {
  return anchor + setting.targetRotation() * setting.targetOffset + (cameraTr ? cameraTr->world().rotation * setting.cameraOffset : Vec3());
}

void OrbiRigITween::CalculateanchorFollowPosition(Vec3 anchor) {
  anchorFollowFromPosition = anchorPoint(anchor, fromeSetting);
  anchorFollowToPosition = anchorPoint(anchor, toSetting);
}

void OrbiRigITween::CalculateCameraPosition(Vec3 anchor) {
  const auto place = [&](CameraSettingProperty& setting) {
    return anchorPoint(anchor, setting) + Quat::euler(setting.cameraEulerAngles) * Vec3(0, 0, -setting.radius);
  };
  fromPosition = place(fromeSetting);
  toPosition = place(toSetting);
}

Vec3 OrbiRigITween::ApplyAnchorFollowPosition(Vec3 from, Vec3 to) const {
  return eased(toSetting.anchorFollowITweenType, from, to, progress(toSetting.anchorFollowSmoothTime));
}

Vec3 OrbiRigITween::ApplyMovePosition(Vec3 from, Vec3 to) const {
  // A negative duration holds the start, while zero gives the end at once.
  return eased(toSetting.moveITweenType, from, to, toSetting.moveSmoothTime < 0 ? 0 : progress(toSetting.moveSmoothTime));
}

Vec3 OrbiRigITween::ApplyEulerAngles(EaseType ease, Vec3 from, Vec3 to, float part) {
  // The trip through a quaternion brings the start into its normal range before the nearer form of
  // the goal is chosen.
  from = Quat::euler(from).euler();
  return eased(ease, from, Util::ClerpEulerAngles(from, to), part);
}

float OrbiRigITween::ApplyFieldOfView(float from, float to) const {
  return eased(toSetting.fieldOfViewITweenType, from, to, progress(toSetting.fieldOfViewSmoothTime));
}

// The rig's tweens of followed point, position, angles and field of view, on one clock. toSetting has their durations and eases.
#pragma once
#include "stage/camera/settings.h"

struct OrbiRigITween {
  // The object whose rotation turns cameraOffset, here the rig itself. While it is null, the
  // offset is left out.
  Ref<SceneObject> cameraTr;
  CameraSettingProperty fromeSetting, toSetting;
  // Seconds, shared by all channels, so a short tween can be over while a longer one still runs.
  // It grows until ResetTime.
  float runningTime = 0;

  void UpdateTime(float deltaTime) { runningTime += deltaTime; }
  void ResetTime() { runningTime = 0; }
  void CalculateanchorFollowPosition(Vec3 anchor);
  void CalculateCameraPosition(Vec3 anchor);

  Vec3 ApplyAnchorFollowPosition(Vec3 from, Vec3 to) const;
  // Uses the stored ends, so CalculateanchorFollowPosition has to run first. ApplyMovePosition
  // without arguments needs CalculateCameraPosition in the same way.
  Vec3 ApplyAnchorFollowPosition() const { return ApplyAnchorFollowPosition(anchorFollowFromPosition, anchorFollowToPosition); }
  Vec3 ApplyMovePosition(Vec3 from, Vec3 to) const;
  Vec3 ApplyMovePosition() const { return ApplyMovePosition(fromPosition, toPosition); }
  static Vec3 ApplyEulerAngles(EaseType ease, Vec3 from, Vec3 to, float part);  // turns the shorter way
  Vec3 ApplyEulerAngles(Vec3 from, Vec3 to) const {
    return ApplyEulerAngles(toSetting.turnITweenType, from, to, progress(toSetting.turnSmoothTime));
  }
  Vec3 ApplyEulerAngles() const { return ApplyEulerAngles(fromeSetting.cameraEulerAngles, toSetting.cameraEulerAngles); }
  float ApplyFieldOfView(float from, float to) const;
  float ApplyFieldOfView() const { return ApplyFieldOfView(fromeSetting.fieldOfView, toSetting.fieldOfView); }

 private:
  // From 0 to 1. At .5 seconds, a duration of 2 gives .25 and one of .4 gives 1. Zero or less
  // counts as finished, which also avoids the division.
  float progress(float duration) const { return duration <= 0 ? 1 : std::clamp(runningTime / duration, 0.f, 1.f); }
  Vec3 anchorPoint(Vec3 anchor, CameraSettingProperty& setting) const;
  Vec3 fromPosition, toPosition, anchorFollowFromPosition, anchorFollowToPosition;
};

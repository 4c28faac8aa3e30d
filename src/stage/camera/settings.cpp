/*
 * Copies camera values from one record to another as override flags allow.
 * CameraSettingProperty::takeFlagged goes by the flags of its source and moves related values in
 * groups, while OverrideCameraSettingProperty::copyFlagged goes by its own flags and moves values
 * singly. Both name each field by a pointer to a member of CameraValues, so a field added there
 * stays uncopied until it gets a line in each. The rest keeps state for later: the last known pose
 * of a target, and a copy of an override as it was at first request.
 */
#include "stage/camera/settings.h"

DESCRIBE_ENUM("ShakeType", ShakeType, None, NormalAttack, BlowAttack, NormalDamage, BlowDamage, NormalShoot, HardShoot, Other);
// The base is given as void although CameraManner derives from CameraSmoothing, so the smoothing
// fields are listed here along with its own.
DESCRIBE("CameraManner", CameraManner, void, anchorFollowSpeed, anchorFollowSmoothTime, moveSpeed, moveSmoothTime, turnSmoothSpeed,
         turnSmoothTime, fieldOfViewSmoothSpeed, fieldOfViewSmoothTime, useAnchorFollowITween, useMoveITween, useTurnITween,
         useFieldOfViewITween, anchorFollowITweenType, moveITweenType, turnITweenType, fieldOfViewITweenType, useITweenPosition,
         useITweenAnchorPosition, useITweenEulerAngles, useCameraEulerAngles, useTargetFieldOfView, includeEffectsInSize,
         zoomAmountMultiplier, lookAtTarget, lockPosition);
DESCRIBE("CameraValues", CameraValues, CameraManner, target, targetOffset, cameraOffset, radius, cameraEulerAngles, fieldOfView,
         ignoreAreaLimit);
DESCRIBE("M.Battle.Cameras.CameraSettingProperty", CameraSettingProperty, CameraValues, overrideTarget, overrideTargetOffset,
         overrideCameraOffset, overrideAnchorFollowSmooth, overrideRadius, overrideMoveSmooth, overrideCameraEulerAngles,
         overrideTurnSmooth, overrideFieldOfView, overrideFieldOfViewSmooth, overrideUseITweenPosition, overrideUseITweenAnchorPosition,
         overrideUseITweenEulerAngles, overrideUseCameraEulerAngles, overrideUseTargetFieldOfView, overrideLookAtTarget,
         overrideLockPosition, overrideIgnoreAreaLimit);
// currentOrder and m_originalSetting are left out of this list; they are state of the running
// game.
DESCRIBE("M.Battle.Cameras.OverrideCameraSettingProperty", OverrideCameraSettingProperty, CameraValues, order, overrideTarget,
         overrideTargetOffset, overrideCameraOffset, overrideRadius, overrideAnchorFollowSpeed, overrideAnchorFollowSmoothTime,
         overrideUseAnchorFollowITween, overrideAnchorFollowITweenType, overrideMoveSpeed, overrideMoveSmoothTime, overrideUseMoveITween,
         overrideMoveITweenType, overrideCameraEulerAnglesX, overrideCameraEulerAnglesY, overrideCameraEulerAnglesZ,
         overrideTurnSmoothSpeed, overrideTurnSmoothTime, overrideUseTurnITween, overrideTurnITweenType, overrideFieldOfView,
         overrideFieldOfViewSmoothSpeed, overrideFieldOfViewSmoothTime, overrideUseFieldOfViewITween, overrideFieldOfViewITweenType,
         overrideUseITweenPosition, overrideUseITweenAnchorPosition, overrideUseITweenEulerAngles, overrideUseCameraEulerAngles,
         overrideUseTargetFieldOfView, overrideIncludeEffectsInSize, overrideZoomAmountMultiplier, overrideLookAtTarget,
         overrideLockPosition, overrideIgnoreAreaLimit);
// Only the durations are listed, not the matching transition times.
DESCRIBE("M.Battle.Cameras.TransitionInfo", TransitionInfo, CameraManner, anchorFollowDuration, moveDuration, turnDuration,
         fieldOfViewDuration, transitionDuration);
DESCRIBE("M.Battle.Cameras.OverrideOrbitRigCameraSetting", OverrideOrbitRigCameraSetting, void, overrideCameraProperty);

// Replaces the inherited defaults, such as speed 120 and time .15, so that a transition's channels
// begin from zero unless values are set. The tween switches stay off and the ease types linear.
// These are assignments in the body because an initializer list cannot name members of a base.
TransitionInfo::TransitionInfo() {
  anchorFollowSpeed = anchorFollowSmoothTime = moveSpeed = moveSmoothTime = turnSmoothSpeed = turnSmoothTime = 0;
  fieldOfViewSmoothSpeed = fieldOfViewSmoothTime = zoomAmountMultiplier = 0;
}

// Refreshes the stored pose while the target exists and otherwise assigns it to itself, so the
// last one remains. That is the pose at the latest call of this or targetRotation, not at the
// moment the target went. Before any target was seen it is a default pose.
Vec3 CameraSettingProperty::targetPosition() { return (m_targetPose = target ? target->world() : m_targetPose).position; }
Quat CameraSettingProperty::targetRotation() { return (m_targetPose = target ? target->world() : m_targetPose).rotation; }

// The flags of `from` decide, and this record's own flags stay unchanged. The stored target pose
// is not taken over either, so it is still the old target's until a new one is read.
void CameraSettingProperty::takeFlagged(const CameraSettingProperty& from) {
  const auto take = [&](bool flagged, auto... fields) {
    // One flag can guard several fields of different types; the fold assigns them one after
    // another.
    if (flagged) ((this->*fields = from.*fields), ...);
  };
  // Only the flag counts: a flagged empty target replaces one that is set.
  take(from.overrideTarget, &CameraValues::target);
  take(from.overrideTargetOffset, &CameraValues::targetOffset);
  take(from.overrideCameraOffset, &CameraValues::cameraOffset);
  take(from.overrideRadius, &CameraValues::radius);
  take(from.overrideCameraEulerAngles, &CameraValues::cameraEulerAngles);
  take(from.overrideFieldOfView, &CameraValues::fieldOfView);
  // Speed, time, tween switch and ease type move together, because the time means something
  // different when tweened, and a mixed group would fit neither record.
  take(from.overrideAnchorFollowSmooth, &CameraValues::anchorFollowSpeed, &CameraValues::anchorFollowSmoothTime,
       &CameraValues::useAnchorFollowITween, &CameraValues::anchorFollowITweenType);
  take(from.overrideMoveSmooth, &CameraValues::moveSpeed, &CameraValues::moveSmoothTime, &CameraValues::useMoveITween,
       &CameraValues::moveITweenType);
  take(from.overrideTurnSmooth, &CameraValues::turnSmoothSpeed, &CameraValues::turnSmoothTime, &CameraValues::useTurnITween,
       &CameraValues::turnITweenType);
  take(from.overrideFieldOfViewSmooth, &CameraValues::fieldOfViewSmoothSpeed, &CameraValues::fieldOfViewSmoothTime,
       &CameraValues::useFieldOfViewITween, &CameraValues::fieldOfViewITweenType);
  take(from.overrideUseITweenPosition, &CameraValues::useITweenPosition);
  take(from.overrideUseITweenAnchorPosition, &CameraValues::useITweenAnchorPosition);
  take(from.overrideUseITweenEulerAngles, &CameraValues::useITweenEulerAngles);
  take(from.overrideUseCameraEulerAngles, &CameraValues::useCameraEulerAngles);
  // The last two have no flag of their own in this record, so they follow the switch they belong
  // to.
  take(from.overrideUseTargetFieldOfView, &CameraValues::useTargetFieldOfView, &CameraValues::includeEffectsInSize,
       &CameraValues::zoomAmountMultiplier);
  take(from.overrideLookAtTarget, &CameraValues::lookAtTarget);
  take(from.overrideLockPosition, &CameraValues::lockPosition);
  take(from.overrideIgnoreAreaLimit, &CameraValues::ignoreAreaLimit);
}

// This record supplies only the flags; the values come from `from`. Passing the record itself as
// `from` applies its values, while passing another setting picks out the same fields from that
// one. Fields without a flag set keep what `to` had, and neither flags nor order are copied.
void OverrideCameraSettingProperty::copyFlagged(const CameraValues& from, CameraValues& to) const {
  const auto take = [&](bool flagged, auto field) {
    if (flagged) to.*field = from.*field;
  };
  // The axes are separate, so an override can turn the rig and leave its tilt. With only Y
  // flagged, (10, 90, 0) onto (45, 0, 0) gives (45, 90, 0). A pointer to a member cannot reach
  // into the vector, hence no take() here.
  if (overrideCameraEulerAnglesX) to.cameraEulerAngles.x = from.cameraEulerAngles.x;
  if (overrideCameraEulerAnglesY) to.cameraEulerAngles.y = from.cameraEulerAngles.y;
  if (overrideCameraEulerAnglesZ) to.cameraEulerAngles.z = from.cameraEulerAngles.z;
  take(overrideTarget, &CameraValues::target);
  take(overrideTargetOffset, &CameraValues::targetOffset);
  take(overrideCameraOffset, &CameraValues::cameraOffset);
  take(overrideRadius, &CameraValues::radius);
  take(overrideFieldOfView, &CameraValues::fieldOfView);
  // Unlike in takeFlagged, each smoothing value has its own flag. With only overrideMoveSpeed set
  // and a speed of 200, `to` gets moveSpeed 200 but keeps its moveSmoothTime.
  take(overrideAnchorFollowSpeed, &CameraValues::anchorFollowSpeed);
  take(overrideAnchorFollowSmoothTime, &CameraValues::anchorFollowSmoothTime);
  take(overrideUseAnchorFollowITween, &CameraValues::useAnchorFollowITween);
  take(overrideAnchorFollowITweenType, &CameraValues::anchorFollowITweenType);
  take(overrideMoveSpeed, &CameraValues::moveSpeed);
  take(overrideMoveSmoothTime, &CameraValues::moveSmoothTime);
  take(overrideUseMoveITween, &CameraValues::useMoveITween);
  take(overrideMoveITweenType, &CameraValues::moveITweenType);
  take(overrideTurnSmoothSpeed, &CameraValues::turnSmoothSpeed);
  take(overrideTurnSmoothTime, &CameraValues::turnSmoothTime);
  take(overrideUseTurnITween, &CameraValues::useTurnITween);
  take(overrideTurnITweenType, &CameraValues::turnITweenType);
  take(overrideFieldOfViewSmoothSpeed, &CameraValues::fieldOfViewSmoothSpeed);
  take(overrideFieldOfViewSmoothTime, &CameraValues::fieldOfViewSmoothTime);
  take(overrideUseFieldOfViewITween, &CameraValues::useFieldOfViewITween);
  take(overrideFieldOfViewITweenType, &CameraValues::fieldOfViewITweenType);
  take(overrideUseITweenPosition, &CameraValues::useITweenPosition);
  take(overrideUseITweenAnchorPosition, &CameraValues::useITweenAnchorPosition);
  take(overrideUseITweenEulerAngles, &CameraValues::useITweenEulerAngles);
  take(overrideUseCameraEulerAngles, &CameraValues::useCameraEulerAngles);
  // These three are independent as well, so an override can change the zoom and leave the switch
  // to the setting below it.
  take(overrideUseTargetFieldOfView, &CameraValues::useTargetFieldOfView);
  take(overrideIncludeEffectsInSize, &CameraValues::includeEffectsInSize);
  take(overrideZoomAmountMultiplier, &CameraValues::zoomAmountMultiplier);
  take(overrideLookAtTarget, &CameraValues::lookAtTarget);
  take(overrideLockPosition, &CameraValues::lockPosition);
  take(overrideIgnoreAreaLimit, &CameraValues::ignoreAreaLimit);
}

// Call this before changing the record, since the copy holds the values of that moment: if order
// is 5 at the first call and 2 later, the result still says 5. The copy is made while
// m_originalSetting is empty, so it does not refer to itself. A record copied after that call
// shares the same original.
Ref<OverrideCameraSettingProperty> OverrideCameraSettingProperty::originalSetting() {
  if (!m_originalSetting) m_originalSetting = make<OverrideCameraSettingProperty>(*this);
  return m_originalSetting;
}

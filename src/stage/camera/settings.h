// Settings of the rig: how it frames its target, what overrides can change, and how one setting turns into the next.
#pragma once
#include "engine/motion/ease.h"
#include "engine/scene/scene.h"

class Animator;

enum class ShakeType : int { None = -1, NormalAttack, BlowAttack, NormalDamage, BlowDamage, NormalShoot, HardShoot, Other = 100 };

// How the followed point, position, angles and field of view change: smoothed up to a speed, or tweened over the smooth time.
struct CameraSmoothing {
  float anchorFollowSpeed = 120, anchorFollowSmoothTime = .15f;
  float moveSpeed = 120, moveSmoothTime = .15f;
  float turnSmoothSpeed = 120, turnSmoothTime = .15f;
  float fieldOfViewSmoothSpeed = 30, fieldOfViewSmoothTime = .15f;
  bool useAnchorFollowITween = false, useMoveITween = false, useTurnITween = false, useFieldOfViewITween = false;
  EaseType anchorFollowITweenType = EaseType::linear, moveITweenType = EaseType::linear, turnITweenType = EaseType::linear,
           fieldOfViewITweenType = EaseType::linear;
  bool tweened() const { return useAnchorFollowITween || useMoveITween || useTurnITween || useFieldOfViewITween; }
};

struct CameraManner : CameraSmoothing {
  bool useITweenPosition = false, useITweenAnchorPosition = false, useITweenEulerAngles = false;  // along a path fixed at the start
  bool useCameraEulerAngles = false;                                                              // false: looks at the anchor
  bool useTargetFieldOfView = false, includeEffectsInSize = false;                                // the first: the target fills the view
  float zoomAmountMultiplier = 2;
  bool lookAtTarget = false, lockPosition = false;
};

struct CameraValues : CameraManner {
  Ref<SceneObject> target;
  Vec3 targetOffset, cameraOffset;  // the first turns with the target, the second with the rig
  float radius = 4;
  Vec3 cameraEulerAngles;
  float fieldOfView = 60;  // size, for an orthographic camera
  bool ignoreAreaLimit = false;
};

// A whole setting. Its flags say which groups are copied to another one.
struct CameraSettingProperty : Object, CameraValues {
  bool overrideTarget = true, overrideTargetOffset = true, overrideCameraOffset = true, overrideAnchorFollowSmooth = true,
       overrideRadius = true, overrideMoveSmooth = true, overrideCameraEulerAngles = true, overrideTurnSmooth = true,
       overrideFieldOfView = true, overrideFieldOfViewSmooth = true, overrideUseITweenPosition = true,
       overrideUseITweenAnchorPosition = true, overrideUseITweenEulerAngles = true, overrideUseCameraEulerAngles = true,
       overrideUseTargetFieldOfView = true, overrideLookAtTarget = true, overrideLockPosition = true, overrideIgnoreAreaLimit = true;

  void takeFlagged(const CameraSettingProperty& from);
  Vec3 targetPosition();  // the last one, if the target is gone
  Quat targetRotation();

 private:
  Pose m_targetPose;
};

// A part of a setting, for the rig's stack. Only flagged values count, and the lowest order wins.
struct OverrideCameraSettingProperty : Object, CameraValues {
  int order = 0, currentOrder = 0;
  bool overrideTarget = false, overrideTargetOffset = false, overrideCameraOffset = false, overrideRadius = false;
  bool overrideAnchorFollowSpeed = false, overrideAnchorFollowSmoothTime = false, overrideUseAnchorFollowITween = false,
       overrideAnchorFollowITweenType = false;
  bool overrideMoveSpeed = false, overrideMoveSmoothTime = false, overrideUseMoveITween = false, overrideMoveITweenType = false;
  bool overrideCameraEulerAnglesX = false, overrideCameraEulerAnglesY = false, overrideCameraEulerAnglesZ = false;
  bool overrideTurnSmoothSpeed = false, overrideTurnSmoothTime = false, overrideUseTurnITween = false, overrideTurnITweenType = false;
  bool overrideFieldOfView = false, overrideFieldOfViewSmoothSpeed = false, overrideFieldOfViewSmoothTime = false,
       overrideUseFieldOfViewITween = false, overrideFieldOfViewITweenType = false;
  bool overrideUseITweenPosition = false, overrideUseITweenAnchorPosition = false, overrideUseITweenEulerAngles = false,
       overrideUseCameraEulerAngles = false, overrideUseTargetFieldOfView = false, overrideIncludeEffectsInSize = false,
       overrideZoomAmountMultiplier = false, overrideLookAtTarget = false, overrideLockPosition = false, overrideIgnoreAreaLimit = false;

  void copyFlagged(const CameraValues& from, CameraValues& to) const;
  Ref<OverrideCameraSettingProperty> originalSetting();  // a copy made at the first call

 private:
  Ref<OverrideCameraSettingProperty> m_originalSetting;
};

// A transition: each channel begins with these values and blends into the goal's during its time. It runs once.
struct TransitionInfo : Object, CameraManner {
  TransitionInfo();
  float anchorFollowDuration = 0, moveDuration = 0, turnDuration = 0, fieldOfViewDuration = 0, transitionDuration = 0;
  float anchorFollowTransitionTime = 0, moveTransitionTime = 0, turnTransitionTime = 0, fieldOfViewTransitionTime = 0, transitionTime = 0;
};

// An object with its own camera. While it is there, the rig's camera follows that camera.
struct CinematicGameObjectProperty {
  Ref<SceneObject> gameobject;
  Ref<Animator> animator;
  float fadeInTime = 0, currentFadeInTime = 0, fadeOutTime = 0, currentFadeOutTime = 0;
};

// The camera settings for one target. The component is on or below the target's child "overrideOrbitRigAnchor".
class OverrideOrbitRigCameraSetting : public Component {
 public:
  Ref<OverrideCameraSettingProperty> overrideCameraProperty = make<OverrideCameraSettingProperty>();
  void onCreate() override { overrideCameraProperty = make<OverrideCameraSettingProperty>(*overrideCameraProperty); }
};

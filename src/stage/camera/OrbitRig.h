// The camera rig of battles and the town. A smoothed point follows the anchor, and the rig is on a sphere around that point.
// Each step builds a goal and moves towards it: the player's setting with its overrides, or a cinematic's setting.
#pragma once
#include "engine/core/question.h"

#include <optional>
#include "stage/camera/BaseCameraRig.h"
#include "stage/camera/OrbiRigITween.h"

class OrbitRig;

// Answered by the battle or the town.
namespace rigs {
extern Question<Ref<OrbitRig>()> ofBattle, ofTown;
extern Question<Ref<SceneObject>()> battlePlayer, townPlayer;
extern Question<Ref<SceneObject>()> lockTarget;  // what the player has locked on to
extern Question<bool(Vec3& position)> inArea;    // false: the position was moved to the area's edge
struct WallTest {
  bool entered = false, changeWall = false, lockActorPos = false;
};
extern Question<WallTest(Vec3 from, Vec3& to, Vec3& anchor)> byWall;
extern Question<void(OrbitRig& rig)> keepClearOfWalls;
Ref<OrbitRig> current();
Ref<SceneObject> player();
}  // namespace rigs

class OrbitRig : public BaseCameraRig {
 public:
  enum CameraType : int { User = 1, Cinematic = 2, EndKill = 1024 };
  using Override = Ref<OverrideCameraSettingProperty>;
  using Transition = const TransitionInfo*;  // null: no transition
  static constexpr float MIN_PITCH = 10, MAX_PITCH = 170;

  int cameraType = User;
  CameraSettingProperty originalSetting, userSetting, forceToFollowAnchorSetting, cinematicSetting, currentSetting, targetSetting;
  CinematicGameObjectProperty cinematicGameObject;
  OrbiRigITween iTweenSetting;
  TransitionInfo transitionInfo;
  bool m_AutoTargetPlayer = false;
  bool goesOnInHitPauses = false;  // also moves during hit pauses, in real time
  bool fixedUserType = false;      // moves only in cinematics
  bool ForceToFollowAnchor = false, cameraResetImmediate = false, freeCameraEulearY = true;
  Vec3 anchorPosition, cameraVelocity, anchorVelocity;

  // --- the player's input
  float ViewX = 0, ViewY = 0;  // dragged in this frame
  float RotationSpeed = 120;
  bool InvertPitch = true;
  bool IsViewingActivated() const { return ViewX != 0 || ViewY != 0; }
  bool lockPlayerTarget = false, UseAttackLock = false, attackLock = false;
  float lockPlayerViewSmoothTime = .15f, attackLockSmoothTime = .15f, refLockViewStartVelocity = 1, trackX = .2f;

  // --- view from the side, with fixed yaw and z
  bool is2DMode = false;
  float anchorFollowSmoothTime = .8f, anchorFollowSpeed = 60;  // used while the anchor is outside rigs::inArea
  void Set2DModeOriginalData();
  virtual void UpdateTransformTargetPosRot();

  // --- the middle of the screen, where the anchor can move without being followed
  bool useAnchorSafeArea = true;
  float anchorSafeAreaFollowSmooth = 1, anchorSafeAreaFollowSpeed = 10;
  float anchorSafeAreaHL = -.1f, anchorSafeAreaHR = .1f, anchorSafeAreaVT = .5f, anchorSafeAreaVB = -.5f;

  // --- jumps without smoothing, for some steps
  int frameForceToCameraAnchorFrameCount = 0;
  bool FrameForceToCameraAnchor() const { return snaps; }
  void FrameForceToCameraAnchor(bool on);

  // --- overrides
  std::vector<Override> overrideSetting;  // by order; the first one wins
  virtual void SetTarget(const Ref<SceneObject>& target, int order);
  void FindAndTargetPlayer();
  void AddOverrideSetting(const Override& setting, Transition transition, int order);  // order below -1: applied, but not kept
  void RemoveOverrideSetting(const Override& setting, Transition transition = nullptr);
  void RemoveOverrideSetting(int order, Transition transition = nullptr);
  void UseOverrideSetting(const OverrideCameraSettingProperty& setting, Transition transition);
  void ReleaseOverrideSetting(const OverrideCameraSettingProperty& setting, Transition transition);
  virtual void OnCameraOptionChange();
  void SetSize(float size);  // half of the height that the camera shows in this scene; the player's option multiplies it
  void DoProtectCameraClipUpdate() { rigs::keepClearOfWalls(*this); }

  // --- cinematics
  void CinematicFadeInUpdate(const CameraSettingProperty& to);  // shows the setting immediately
  Vec3 OverrideUserSettingEulerAngles() const;
  void ResetRefVelocity();

  Vec3 toViewport(Vec3 world) const;  // from the lower left, 0 to 1; z: distance in front
  Vec3 fromViewport(Vec3 viewport) const;
  bool IsOutOfScreenX(Vec3 position) const;

  // Keeps the camera inside a painting that fills the screen, wherever the rig goes. The ground stays at its height on the screen.
  // The nearest object, at `front`, stays above the lowest `covered` part of the screen.
  void StayBefore(Vec3 middle, Vec2 half, std::optional<Vec3> front = {}, float covered = 0);

  void RigLateUpdate(float deltaTime) override;
  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onStart() override;
  void onLate() override;
  void onReturned() override { fixedUserType = false; }

 private:
  void applyOverrides(Transition ofFirst);
  bool chooseGoal(float deltaTime);
  void runRamps(float deltaTime);
  void prepareTween(float deltaTime);
  void takeInput();
  void followAnchor(Vec3& point, float deltaTime);
  bool lockOn();
  bool turnBehindAnchor(Vec3 point);
  void turn(bool byHand, float deltaTime);
  void settle();
  Vec3 orbitPosition();
  Vec3 movedPosition(float deltaTime);
  Quat turnedRotation(Vec3 position);
  void zoom(float deltaTime);
  void showCinematicObject(float deltaTime);
  float alignedYaw() const;
  float lockYaw(Vec3 direction) const;
  bool outOfSafeArea(Vec3 position) const;

  struct {
    float lift = 0, pitch = 0, view = 1;
  } tuning;  // what the stored options have added or, for `view`, multiplied by
  float naturalSize = 1;
  Quat mTilt, m_TransformTargetRot;
  Vec3 m_transfromTargetPos, lastActorPosition, lastNewActorPosition;
  Vec3 refTurnVelocity, refMoveVelocity, refFollowAnchorVelocity;
  float refFieldOfViewVelocity = 0, refLockViewVelocity = 0;
  float lockEulerAnglesY = 0, cameraOrginalPositionZ = 0;
  bool snaps = false, isSetOriginalPosition = false, doOverrideEulerAnglesY = false, isEnterRoom = false, isInTransition = false;
  bool currentFreeCameraEulearY = true;
};

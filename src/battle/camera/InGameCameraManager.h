// The battle's camera: its target, how far the player may drag it, cinematics, and shakes.
#pragma once
#include <optional>

#include "framework/BaseISingleton.h"
#include "stage/camera/OrbitRig.h"

class Character;
struct CameraMovement;
struct Message;

class InGameCameraManager : public BaseISingleton<InGameCameraManager> {
 public:
  Ref<OrbitRig> orbitRig;
  Ref<Camera> ui_Camera;            // always off
  Ref<SceneObject> cinemaTarget;    // while there is one, the player can't control the hero
  Ref<SceneObject> cameraFXParent;  // for effects that move with the camera
  Ref<Camera> mainCamera() const { return orbitRig->camera; }
  Vec3 mainCameraForward() const;
  Vec3 mainCameraRight() const;
  std::vector<Ref<Visible>> paintings;  // behind the fight, one for each room; the camera shows only the nearest
  float laneEdge = 0;                   // how far the view may reach from the middle, even if the painting ends before

  // --- following
  Ref<Character> cameraTarget;
  void SetCameraTarget(const Ref<Character>& target);  // also applies the fighter's own camera settings
  void SetCameraTarget(const Ref<SceneObject>& target);
  void ResetCameraTarget() { SetCameraTarget(cameraTarget); }
  void FrameForceToCameraAnchor();

  // --- dragged by the player, along x
  Ref<SceneObject> moveTarget;
  Vec3 moveToTargetPos, original_moveToTargetPos;
  struct Reach {
    float xMin = 0, xMax = 0;
  };
  // Returns where the middle of the view can go: from its resting place until the view reaches the lane's right edge. On foot, the view can
  // reach both ends of the room.
  Reach moveLimit() const;
  float moveArea_left = 0, moveArea_right = 50;  // percent of the view's width
  float moveSpeedFinger = 1, moveTargetSpeed = 1;
  void SetCameraMoveTarget(const Ref<SceneObject>& target);
  void MoveCameraTargetTo(float deltaX);  // in units of the screen
  bool doCameraTargetMoveTo() const { return dragging; }
  void doCameraTargetMoveTo(bool on);

  // --- moving to another area, for a wave
  using Arrived = Callback<const Ref<InGameCameraManager>&, const Ref<SceneObject>&>;
  std::optional<Vec3> moveFromTargetPos;  // set while the camera is moving
  void SetCameraAreaTarget(const Ref<SceneObject>& target) { cameraAreaTarget = target; }
  void MoveCameraTargetToArea(Vec3 startPos, Vec3 endPos, float time, Arrived onCompleted);
  bool doMoveTargetToArea() const { return moveFromTargetPos.has_value(); }

  // --- cinematics: one owner at a time
  Ref<SceneObject> cinematicOwner, fixedOwner;
  int cinematicMovement = 0, fixedMovement = 0;
  bool isIncinematic() const { return orbitRig->cameraType == OrbitRig::Cinematic; }
  bool MoveCameraToLocation(const Ref<Object>& send, const Ref<SceneObject>& owner, int movementOwner, const Ref<SceneObject>& target,
                            const CameraMovement& movement);
  bool ResetCameraCinematic() { return ResetCameraCinematic(cinematicOwner); }
  bool ResetCameraCinematic(const Ref<SceneObject>& owner);

  void ShakeCamera(ShakeType shakeType, float shakeDensity, float time);  // does nothing while the camera is shaking
  void NetRPC_ShakeCamera(Vec3 position, float distance, ShakeType shakeType, float shakeDensity, float time);
  void ShowScaleEffect(const Message& message);
  void Blur(float seconds);  // blurs all but the middle of the view
  void DealyCloseScaleEffect() { show(scaleFxTr, false); }

  void onCreate() override;
  void onEnable() override;
  void onDisable() override;
  void onStart() override;
  void onLate() override;
  void onReturned() override;

 private:
  struct Room {
    Vec3 middle;
    Vec2 half;  // half the size of the visible area
  };
  std::optional<Room> room() const;  // the room whose painting is nearest
  void stayInRoom();
  void moveToArea();
  void moveDragged();
  Vec3 restingPlace() const;
  CameraSettingProperty aimed(CameraSettingProperty setting, const Ref<SceneObject>& target) const;

  Ref<SceneObject> scaleFxTr, cameraAreaTarget;
  std::optional<TransitionInfo> fadeOutTransitionInfo = TransitionInfo();  // none: the camera snaps back
  Arrived onMoveTargetToAreaCompleted;
  float moveTargetToAreaTime = 0, moveTargetToAreaTime_current = 0, homeInView = 0;
  bool overrideUserSetting = false, m_CameraShaking = false, dragging = false;
};

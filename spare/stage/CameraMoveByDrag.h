// A view of the world that a finger drags within bounds. Its rig is the objects "MainCamera_pos" and "WorldCamera".
#pragma once
#include "engine/world/camera.h"

struct CameraGesture {
  Vec2 deltaPosition = {};  // since the last frame, y upwards
  float deltaPinch = 0, twistAngle = 0;
  Ref<SceneObject> pickedObject = {};
};

struct Touch;
struct TwoFingerGesture;

class CameraMoveByDrag : public Component {
 public:
  static inline Ref<CameraMoveByDrag> Instance;
  static void SetTouchActive(bool on) { touchActive = on; }

  enum class Zoom : int { none, pinch, steps };
  Zoom zoom = Zoom::none;  // what two fingers do here: the scene says
  bool turns = false;

  float MinDistance = 20, MaxDistance = 110, MoveSpeed = 10, OriginDistance = 0;
  Vec2 BoundaryX, BoundaryZ;  // least and most, as the scene sets them
  Vec2 BoundX, BoundZ;        // as they are now
  Vec3 TargetPos, EulerAngles;
  Event<const CameraGesture&> On_SwipeStart, On_Swipe, On_Pinch, On_Twist, On_SimpleTap, On_TouchUp;
  Event<> On_SwipeCamera;
  Callback<const CameraGesture&, bool&> CheckCameraCanDrag;  // when it says no, On_Swipe gets the gesture

  void MoveCameraToPosition(Vec3 pos, Callback<> callback = {});
  void SetTargetPOS(Vec3 pos) { TargetPos = {pos.x, TargetPos.y, pos.z}; }
  float GetCameraDistance();
  void InitWorldCamera();

  // Drags reach it by themselves, the others as `zoom` and `turns` say.
  void OnSwipe(const CameraGesture& gesture);
  void OnPinch(const CameraGesture& gesture);
  void OnPinchIn();
  void OnPinchOut();
  void OnPinchEnd() { twists = true; }
  void OnTwist(const CameraGesture& gesture);
  void OnTwistEnd() { pinches = true; }
  void OnSimpleTap(const CameraGesture& gesture);  // tells in the log what was tapped

  void onCreate() override;
  void onFixed() override;

 private:
  static inline bool touchActive = true;
  void touched(const Touch& touch);
  void gestured(const TwoFingerGesture& gesture);
  Ref<SceneObject> CameraRoot();
  Ref<Camera> WorldCamera();
  Ref<SceneObject> root;
  Ref<Camera> camera;
  Event<> updateCamera;
  bool pinches = true, twists = true;
};

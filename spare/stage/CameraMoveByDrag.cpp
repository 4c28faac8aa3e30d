/*
 * Turns touches into movements of a camera rig. Drags and MoveCameraToPosition only set TargetPos,
 * within bounds, and onFixed eases the root towards it step by step. Pinches act on the camera
 * itself and twists on the root, both at once. The flags pinches and twists let whichever comes
 * first shut out the other until the gesture ends.
 */
#include "spare/stage/CameraMoveByDrag.h"

#include "engine/core/log.h"
#include "engine/core/space.h"
#include "engine/interface/multitouch.h"
#include "engine/scene/loop.h"
#include "stage/camera/CameraPlayerInfo.h"

DESCRIBE_ENUM("CameraMoveByDrag.Zoom", CameraMoveByDrag::Zoom, none, pinch, steps);
DESCRIBE("CameraMoveByDrag", CameraMoveByDrag, void, zoom, turns, MinDistance, MaxDistance, MoveSpeed, BoundaryX, BoundaryZ, On_SwipeCamera,
         SetTargetPOS, InitWorldCamera, OnPinchIn, OnPinchOut, OnPinchEnd);

// Looked up on first use and then remembered; while nothing is found, each call searches again.
Ref<SceneObject> CameraMoveByDrag::CameraRoot() { return root ? root : root = loop.find("MainCamera_pos"); }

Ref<Camera> CameraMoveByDrag::WorldCamera() {
  // Once the camera is known the loop runs over an empty list, which spares the search through the
  // scene.
  for (const Ref<Camera>& each : camera ? std::vector<Ref<Camera>>() : loop.findAll<Camera>())
    if (each->object().name == "WorldCamera") camera = each;
  return camera;
}

float CameraMoveByDrag::GetCameraDistance() {
  // The calls in the condition fill root and camera, so the members can be used directly after it.
  return CameraRoot() && WorldCamera() ? space::distance(root->position(), camera->object().position()) : 0;
}

void CameraMoveByDrag::onCreate() {
  Instance = this;
  // Measured before InitWorldCamera moves the root.
  OriginDistance = GetCameraDistance();
  screen.onWorldTouch.add(this, &CameraMoveByDrag::touched);
  multiTouch.onGesture.add(this, &CameraMoveByDrag::gestured);
  InitWorldCamera();
}

void CameraMoveByDrag::InitWorldCamera() {
  TargetPos = {3, 0, 0};
  EulerAngles = {};
  BoundX = BoundaryX;
  BoundZ = BoundaryZ;
  if (CameraRoot()) root->setWorld({TargetPos, {}, root->world().scale});
}

void CameraMoveByDrag::MoveCameraToPosition(Vec3 pos, Callback<> callback) {
  // With BoundX at -20 and 20, an x of 35 becomes 20. SetTargetPOS keeps the target's own height,
  // so the 0 given here has no effect.
  SetTargetPOS({std::clamp(pos.x, BoundX.x, BoundX.y), 0, std::clamp(pos.z, BoundZ.x, BoundZ.y)});
  // Not called at once: it waits until onFixed finds the root at its target.
  if (callback) updateCamera.add(std::move(callback));
}

void CameraMoveByDrag::onFixed() {
  constexpr float near = .1f, degreesASecond = 50;
  if (!CameraRoot()) return;
  Pose pose = root->world();
  const bool arrived = space::distance(pose.position, TargetPos) <= near;
  // Covers a share of what is left, so the root slows down as it nears: with a step of 0.02 s it
  // is a fifth each time. It would never quite get there, hence the tolerance.
  if (!arrived) pose.position = mix(pose.position, TargetPos, std::min(1.f, loop.fixedStep * 10));
  const Quat goal = Quat::euler(EulerAngles);
  // The angle still to turn, in degrees. A quaternion and its negative are the same rotation, so
  // the sign of w is dropped, and min keeps rounding from pushing acos out of its range.
  const float off = 2 * std::acos(std::min(1.f, std::abs((pose.rotation.inverse() * goal).w))) * 57.29578f;
  // Turns at an even speed: a step of 0.02 s allows 1 degree, which is a tenth of the way when 10
  // are left.
  if (off > near) pose.rotation = slerp(pose.rotation, goal, std::min(1.f, degreesASecond * loop.fixedStep / off));
  root->setWorld(pose);
  if (!arrived) return On_SwipeCamera();
  // Taken out of the member before they run, so a callback may start another move with a callback
  // of its own without changing the list being called.
  const Event<> waiting(std::move(updateCamera));
  waiting();
}

void CameraMoveByDrag::touched(const Touch& touch) {
  if (!touchActive || multiTouch.gesturing()) return;
  // The y is turned round because CameraGesture counts it upwards.
  CameraGesture gesture{{touch.by.x, -touch.by.y}};
  // Only a click looks for what lies under the finger; for other touches pickedObject stays empty.
  if (touch.kind == Touch::click && WorldCamera())
    if (const std::vector<RayHit> hits = hitsUnder(*camera, touch.at, layers::all); !hits.empty())
      gesture.pickedObject = &hits.front().collider->object();
  if (touch.kind == Touch::dragStart) On_SwipeStart(gesture);
  if (touch.kind == Touch::drag) OnSwipe(gesture);
  if (touch.kind == Touch::click) On_SimpleTap(gesture);
  if (touch.kind == Touch::up) On_TouchUp(gesture);
}

void CameraMoveByDrag::gestured(const TwoFingerGesture& gesture) {
  // Comes before the touchActive test, so a gesture that ends after touch was switched off still
  // releases both flags.
  if (gesture.kind == TwoFingerGesture::end) {
    OnPinchEnd();
    return OnTwistEnd();
  }
  if (!touchActive || gesture.amount == 0) return;
  if (gesture.kind == TwoFingerGesture::twist) {
    if (turns) OnTwist({.twistAngle = gesture.amount});
  } else if (zoom == Zoom::pinch) {
    OnPinch({.deltaPinch = gesture.amount});
  } else if (zoom == Zoom::steps) {
    // Only the sign counts: each report is one step, however large its amount.
    gesture.amount < 0 ? OnPinchIn() : OnPinchOut();
  }
}

void CameraMoveByDrag::OnSimpleTap(const CameraGesture& gesture) {
  if (gesture.pickedObject) logError(gesture.pickedObject->name);
}

void CameraMoveByDrag::OnSwipe(const CameraGesture& gesture) {
  if (!WorldCamera() || !CameraRoot()) return;
  bool may = true;
  // The answer stays yes unless the callback changes it.
  CheckCameraCanDrag(gesture, may);
  if (!may) return On_Swipe(gesture);
  const Rect area = camera->area();
  const Pose pose = root->world();
  const Vec3 share(gesture.deltaPosition.x / area.w, 0, gesture.deltaPosition.y / area.h);
  // The root moves against the finger, so the ground seems to follow it. A drag over a tenth of
  // the width, at speed 10 and distance 50, moves it 0.1 * 500 = 50 units.
  const Vec3 to = pose.position - pose.rotation * share * (MoveSpeed * GetCameraDistance());
  // An x outside its bounds drops the whole step, while z is merely held at its limit.
  if (to.x > BoundX.x && to.x < BoundX.y) TargetPos = {to.x, to.y, std::clamp(to.z, BoundZ.x, BoundZ.y)};
}

void CameraMoveByDrag::OnPinch(const CameraGesture& gesture) {
  if (!pinches || !WorldCamera() || !CameraRoot()) return;
  // Set before the distance is tested, so even a refused pinch shuts out twisting until the
  // gesture ends.
  twists = false;
  const Pose eye = camera->object().world();
  const Vec3 to =
      eye.position + eye.rotation * space::forward * (gesture.deltaPinch * loop.delta * 10 * camera->area().h / camera->area().w);
  const float distance = space::distance(to, root->position());
  // A step that would leave the allowed distance is dropped whole, and On_Pinch isn't told.
  if (distance < MinDistance || distance > MaxDistance) return;
  camera->size = distance;
  camera->object().setPosition(to);
  On_Pinch(gesture);
}

void CameraMoveByDrag::OnPinchIn() {
  twists = false;
  if (!WorldCamera() || camera->size >= 30) return;
  // The bounds widen with the size: going from 19 to 20 gives (2 - 1) * 5 = 5 more, so x runs from
  // -25 to 25 and z from -20 to 20.
  const float more = (++camera->size / 10 - 1) * 5;
  BoundX = {-20 - more, 20 + more};
  BoundZ = {-15 - more, 15 + more};
}

void CameraMoveByDrag::OnPinchOut() {
  twists = false;
  if (WorldCamera() && camera->size > 10) --camera->size;
}

void CameraMoveByDrag::OnTwist(const CameraGesture& gesture) {
  if (!twists || !CameraRoot()) return;
  pinches = false;
  // Multiplied on the right, so the turn is about the root's own upward axis.
  root->local.rotation = root->local.rotation * Quat::around(space::up, gesture.twistAngle);
  On_Twist(gesture);
}

/*
 * Keeps a tilted camera on the town by moving an aim object, which the rig has as its target. In
 * each late update the aim is placed first, then OrbitRig moves the camera, and last the view is
 * held before the painting. That order matters, as the limit must apply to the position the rig
 * has just reached.
 */
#include "features/town/map/Town_Camera.h"

#include "engine/core/answer.h"
#include "engine/world/camera.h"
#include "features/town/map/LocalRoleCreater.h"
#include "framework/SettingGlobalCamera.h"
#include "shell/scenery.h"

DESCRIBE("Town_Camera", town::Town_Camera, OrbitRig);

namespace town {

constexpr float halfHeight = 4.5f;  // makes a person 80 units high on the screen
constexpr float aimAhead = 3.3f;    // the player is below the middle, which leaves room for the sky

void Town_Camera::onCreate() {
  instance = this;
  camera = create("Main Camera", &object())->add<Camera>();
  camera->size = halfHeight;
  camera->object().add<SettingGlobalCamera>();
  originalSetting.radius = 60;
  originalSetting.fieldOfView = halfHeight;
  originalSetting.cameraEulerAngles = {pitch, 0, 0};
  originalSetting.useCameraEulerAngles = true;
  originalSetting.anchorFollowSmoothTime = .3f;
  originalSetting.ignoreAreaLimit = true;
  useAnchorSafeArea = freeCameraEulearY = false;
  object().local.rotation = Quat::euler({pitch, 0, 0});
  OrbitRig::onCreate();
  aim = create("Aim", object().parent());
  SetTarget(aim, 10000);
}

void Town_Camera::lookAt(Vec3 place) {
  aim->setPosition(place + Vec3(0, 0, aimAhead));
  FrameForceToCameraAnchor(true);
  frameForceToCameraAnchorFrameCount = 2;
}

void Town_Camera::follow(const Ref<SceneObject>& role) {
  followed = role;
  lookAt(role->position());
}

void Town_Camera::RigLateUpdate(float deltaTime) {
  // A talker goes before the followed figure. With neither, the aim stays where lookAt put it.
  if (talker) aim->setPosition(talker->position() + besideTalker);
  else if (followed) aim->setPosition(followed->position() + Vec3(0, 0, aimAhead));
  OrbitRig::RigLateUpdate(deltaTime);
  if (const auto painting = TownStage::instance) StayBefore(painting->object().position(), painting->size() * .5f);
}

Vec3 Town_Camera::groundAt(Vec2 screen) const {
  // Follows the line of sight down to height 0. With from.y 10 and way.y -2 the factor is -5, so
  // five steps along way reach the ground. A level view would have no such point.
  const Vec3 from = camera->toWorld(screen, 0), way = camera->toWorld(screen, 1) - from;
  return from - way * (from.y / way.y);
}

static const Answer answersRigs[]{
    {rigs::ofTown, []() -> Ref<OrbitRig> { return Town_Camera::instance; }},
    {rigs::townPlayer, []() -> Ref<SceneObject> { return ownRole() ? &ownRole()->object() : nullptr; }},
};

}  // namespace town

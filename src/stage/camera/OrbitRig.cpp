// The rig's life cycle, and its stack of overrides.
#include "stage/camera/OrbitRig.h"

#include "engine/core/space.h"
#include "engine/scene/messages.h"
#include "framework/Extensions.h"
#include "framework/TimeManager.h"
#include "services/ConstUtility.h"
#include "stage/camera/lenses.h"
#include "stage/camera/options.h"

DESCRIBE("M.Cameras.BaseCameraRig", BaseCameraRig, void, camera, Anchor, Mode, LockMode);
DESCRIBE("M.Battle.Cameras.OrbitRig", OrbitRig, BaseCameraRig, goesOnInHitPauses, cameraType, originalSetting, forceToFollowAnchorSetting,
         cinematicSetting, currentSetting, targetSetting, m_AutoTargetPlayer, freeCameraEulearY, RotationSpeed, InvertPitch,
         lockPlayerTarget, UseAttackLock, lockPlayerViewSmoothTime, attackLockSmoothTime, refLockViewStartVelocity, trackX, is2DMode,
         anchorFollowSmoothTime, anchorFollowSpeed, useAnchorSafeArea, anchorSafeAreaFollowSmooth, anchorSafeAreaFollowSpeed,
         anchorSafeAreaHL, anchorSafeAreaHR, anchorSafeAreaVT, anchorSafeAreaVB);

namespace rigs {
Question<Ref<OrbitRig>()> ofBattle, ofTown;
Question<Ref<SceneObject>()> battlePlayer, townPlayer, lockTarget;
// Starts with an answer that accepts each position and moves none.
Question<bool(Vec3&)> inArea{[](Vec3&) { return true; }};
Question<WallTest(Vec3, Vec3&, Vec3&)> byWall;
Question<void(OrbitRig&)> keepClearOfWalls;

// The battle's rig goes before the town's when both exist.
Ref<OrbitRig> current() { return ofBattle() ? ofBattle() : ofTown(); }
Ref<SceneObject> player() { return ofBattle() ? battlePlayer() : townPlayer(); }
}  // namespace rigs

// --- life cycle

void BaseCameraRig::onCreate() {
  if (!camera) camera = object().getBelow<Camera>();
}

void BaseCameraRig::OnControllerLateUpdate(float deltaTime) {
  DeltaTime = deltaTime;
  RigLateUpdate(deltaTime);
  OnPostLateUpdate(deltaTime, this);
}

void OrbitRig::onCreate() {
  BaseCameraRig::onCreate();
  // The rig carries the position, so a camera on a lower object starts at its origin. A camera on
  // the rig's own object must be left out, or this would move the rig.
  if (camera && &camera->object() != &object()) camera->object().local.position = {};
  iTweenSetting.cameraTr = &object();
  userSetting = originalSetting;
  naturalSize = originalSetting.fieldOfView;
  if (Anchor && enabled()) {
    mTilt = space::fromTo(object().world().rotation * space::up, Anchor->world().rotation * space::up);
    // How far the rig must turn to face as the anchor does. For an upright rig at yaw 30 and an
    // aligned yaw of 90, this is 60, and an original yaw of 10 becomes 70.
    const float off = alignedYaw() - object().world().rotation.euler().y;
    userSetting.cameraEulerAngles = {originalSetting.cameraEulerAngles.x, originalSetting.cameraEulerAngles.y + off, 0};
    FrameForceToCameraAnchor(true);
  }
  // showCinematicObject runs the clone's update itself, at the end of a step, so the clone must
  // not also run on its own.
  if (const auto clone = object().get<AutoCameraAttributeClone>()) clone->autoDoLateUpdate = false;
}

void OrbitRig::onEnable() {
  if (!Anchor && m_AutoTargetPlayer) FindAndTargetPlayer();
  m_transfromTargetPos = object().position();
  m_TransformTargetRot = object().world().rotation;
  messages.add(ConstUtility::MESSAGECAMERAOPTION, this, &OrbitRig::OnCameraOptionChange);
  // The message is heard only while the rig is enabled, so options that changed before are taken
  // over here.
  OnCameraOptionChange();
}

void OrbitRig::onDisable() { messages.remove(ConstUtility::MESSAGECAMERAOPTION, this, &OrbitRig::OnCameraOptionChange); }

void OrbitRig::onStart() {
  // If UpdateTransformTargetPosRot has already run, the position and yaw recorded by then stay.
  if (isSetOriginalPosition) return;
  UpdateTransformTargetPosRot();
  Set2DModeOriginalData();
}

void OrbitRig::onLate() {
  const bool hitPause = TimeManager::IsFixedMirror();
  if (hitPause && !goesOnInHitPauses) return;
  OnControllerLateUpdate(hitPause || TimeManager::GamePause() ? loop.realDelta : loop.delta);  // in a pause, the player can adjust the view
  // After the step, so that it works on the new pose.
  DoProtectCameraClipUpdate();
}

void OrbitRig::UpdateTransformTargetPosRot() {
  isSetOriginalPosition = true;
  m_transfromTargetPos = object().position();
  cameraOrginalPositionZ = m_transfromTargetPos.z;
}

void OrbitRig::Set2DModeOriginalData() {
  m_TransformTargetRot = object().world().rotation;
  lockEulerAnglesY = m_TransformTargetRot.euler().y;
}

void OrbitRig::FrameForceToCameraAnchor(bool on) {
  // Asks for one step, but leaves a longer count that is already running. Switching off clears the
  // count.
  if (!on || frameForceToCameraAnchorFrameCount < 1) frameForceToCameraAnchorFrameCount = on;
  snaps = on;
}

void OrbitRig::ResetRefVelocity() {
  // Makes the damping start from rest. lockOn resets its own velocity, refLockViewVelocity.
  cameraVelocity = anchorVelocity = refFollowAnchorVelocity = refMoveVelocity = refTurnVelocity = {};
  refFieldOfViewVelocity = 0;
}

// Applies the stored options relative to the scene's own values, so that they suit rigs of any size. Defaults change nothing.
void OrbitRig::OnCameraOptionChange() {
  using namespace cameraOptions;
  // Only the difference from the last applied options goes in, so repeated calls don't add up. If
  // view goes from 1 to 1.2 and then to .9, a field of view of 60 becomes 72, then 72 * .75 = 54,
  // which is 60 * .9.
  const auto before = std::exchange(tuning, {lift.changed(), pitch.changed(), view() / view.setting.byDefault()});
  for (CameraSettingProperty* setting : {&originalSetting, &userSetting}) {
    setting->cameraOffset.y += tuning.lift - before.lift;
    setting->cameraEulerAngles.x += tuning.pitch - before.pitch;
    setting->fieldOfView *= tuning.view / before.view;
  }
}

void OrbitRig::SetSize(float size) {
  naturalSize = size;
  // The settings get the size with the option's factor in it, because OnCameraOptionChange divides
  // by the old factor. All four get the same value, so the next step has nothing to zoom. With a
  // size of 5 and a factor of 1.2, each holds 6.
  camera->size = size * tuning.view;
  for (CameraSettingProperty* setting : {&originalSetting, &userSetting, &currentSetting, &targetSetting})
    setting->fieldOfView = camera->size;
}

void OrbitRig::StayBefore(Vec3 middle, Vec2 half, std::optional<Vec3> front, float covered) {
  const Vec2 shape = camera->shape();
  // Shrinks the view until it fits into the painting. With half {12, 6}, a shape of {1.5, 1} and a
  // size of 10, the size becomes min(10, 6, 8) = 6.
  camera->size = std::min({camera->size, half.y / shape.y, half.x / shape.x});
  // How far the camera can shift each way before an edge shows. In the same example it is {3, 0}.
  // It can't be negative, so the clamps below have ordered limits.
  const Vec2 room{std::max(0.f, half.x - camera->size * shape.x), std::max(0.f, half.y - camera->size * shape.y)};
  const Pose rig = camera->object().parent()->world();  // includes a shake of the rig
  const Vec3 around = rig.inverse(middle);
  // Zero at the natural size. With an offset of 2 and a size 1.5 times the natural one, the camera
  // rises by 1.
  float lift = currentSetting.cameraOffset.y * (camera->size / naturalSize - 1);
  // With a front height of -1, a size of 5, shape.y of 1 and covered at .25, the lift is at most
  // -1 + 5 * .5 = 1.5. The screen then starts at -3.5, and its lowest quarter ends at -1.
  if (front) lift = std::min(lift, rig.inverse(*front).y + camera->size * (shape.y - 2 * covered));
  // The clamp to the painting comes last, so its edges win over both rules for the lift.
  camera->object().local.position = {std::clamp(0.f, around.x - room.x, around.x + room.x),
                                     std::clamp(lift, around.y - room.y, around.y + room.y), 0};
}

void OrbitRig::CinematicFadeInUpdate(const CameraSettingProperty& to) {
  // Drops a shift that StayBefore may have left on the camera.
  if (camera && &camera->object() != &object()) camera->object().local = {};
  cinematicSetting = to;
  FrameForceToCameraAnchor(true);
  cameraType = Cinematic;
  // Steps directly, without the event or the check against walls. The snap requested above makes
  // this step jump, so the short time hardly matters.
  RigLateUpdate(.02f);
}

Vec3 OrbitRig::OverrideUserSettingEulerAngles() const {
  return {userSetting.cameraEulerAngles.x, currentSetting.cameraEulerAngles.y, userSetting.cameraEulerAngles.z};
}

// --- the screen

Vec3 OrbitRig::toViewport(Vec3 world) const {
  const Rect area = camera->area();
  const Vec2 at = camera->toScreen(world);
  // Screen y grows downwards and viewport y upwards, hence the subtraction from the bottom. With
  // an area at x 100 that is 800 wide, x 500 gives .5.
  return {(at.x - area.x) / area.w, (area.bottom() - at.y) / area.h, camera->toCamera(world).z};
}

Vec3 OrbitRig::fromViewport(Vec3 viewport) const {
  const Rect area = camera->area();
  return camera->toWorld({area.x + viewport.x * area.w, area.bottom() - viewport.y * area.h}, viewport.z);
}

bool OrbitRig::outOfSafeArea(Vec3 position) const {
  // Measured from the middle of the screen. The default limits of -.1 and .1 leave the viewport's
  // x from .4 to .6.
  const Vec3 at = toViewport(position) - Vec3(.5f, .5f);
  return at.x < anchorSafeAreaHL || at.x > anchorSafeAreaHR || at.y < anchorSafeAreaVB || at.y >= anchorSafeAreaVT;
}

bool OrbitRig::IsOutOfScreenX(Vec3 position) const {
  const Vec3 at = toViewport(position);
  // The same margin as in lockYaw. With trackX at .2, only x between .3 and .7 counts as on the
  // screen.
  const float margin = trackX + .1f;
  return at.x <= margin || at.x >= 1 - margin || at.z < 0;
}

// --- overrides

void OrbitRig::FindAndTargetPlayer() {
  // The high order puts the player behind overrides with a lower one, which therefore win.
  if (const Ref<SceneObject> player = loop.findTagged("Player")) SetTarget(player, 10000);
}

void OrbitRig::SetTarget(const Ref<SceneObject>& target, int order) {
  const Ref<SceneObject> anchor = target ? FindDeepChild(target, "overrideOrbitRigAnchor") : nullptr;
  const auto wishes = anchor ? anchor->getBelow<OverrideOrbitRigCameraSetting>() : nullptr;
  const Override setting = wishes ? wishes->overrideCameraProperty : make<OverrideCameraSettingProperty>();
  // Fills in the target only if the property didn't already override it, so a target chosen there
  // stays.
  if (!std::exchange(setting->overrideTarget, true)) setting->target = anchor ? anchor : target;
  AddOverrideSetting(setting, nullptr, order);
  isEnterRoom = false;
}

void OrbitRig::UseOverrideSetting(const OverrideCameraSettingProperty& setting, Transition transition) {
  // Null leaves a running transition as it is.
  if (transition) transitionInfo = *transition;
  setting.copyFlagged(setting, userSetting);
  // Keeps turnBehindAnchor from changing the yaw until settle finds that it has arrived.
  doOverrideEulerAnglesY |= setting.overrideCameraEulerAnglesY;
}

void OrbitRig::ReleaseOverrideSetting(const OverrideCameraSettingProperty& setting, Transition transition) {
  if (transition) transitionInfo = *transition;
  const float yaw = userSetting.cameraEulerAngles.y;
  setting.copyFlagged(originalSetting, userSetting);
  // Keeps the yaw that the player has reached, instead of swinging back to the scene's.
  if (currentFreeCameraEulearY) userSetting.cameraEulerAngles.y = yaw;
}

void OrbitRig::applyOverrides(Transition ofFirst) {
  // Goes from last to first, so the lowest order is written last and wins. Only that one can bring
  // the transition.
  for (size_t i = overrideSetting.size(); i--;) UseOverrideSetting(*overrideSetting[i], i ? nullptr : ofFirst);
}

void OrbitRig::AddOverrideSetting(const Override& setting, Transition transition, int order) {
  if (!setting) return;
  // Merged into userSetting without an entry in the list, so removal by order won't undo it.
  if (order < -1) return UseOverrideSetting(*setting, transition);
  // The list is in ascending order. With 0, 5 and 10000 in it, 3 goes before 5, while another 5
  // takes the old one's place.
  auto at = std::ranges::find_if(overrideSetting, [order](const Override& each) { return each->currentOrder >= order; });
  const bool first = at == overrideSetting.begin(), replaces = at != overrideSetting.end() && (*at)->currentOrder == order;
  if (replaces) {
    // The new override may set fewer fields than the old one, so the old one's fields go back to
    // the original first.
    ReleaseOverrideSetting(**at, nullptr);
    at = overrideSetting.erase(at);
  }
  setting->currentOrder = order;
  overrideSetting.insert(at, setting);
  // A new first entry lies on top of what is already applied. In the other cases all are applied
  // again, because a release has reset fields or a stronger entry must stay on top.
  if (first && !replaces) UseOverrideSetting(*setting, transition);
  else applyOverrides(first ? transition : nullptr);
}

void OrbitRig::RemoveOverrideSetting(const Override& setting, Transition transition) {
  const auto at = std::ranges::find(overrideSetting, setting);
  if (at == overrideSetting.end()) return;
  const bool first = at == overrideSetting.begin();
  ReleaseOverrideSetting(**at, nullptr);
  overrideSetting.erase(at);
  // The release may have reset fields that other overrides also set, so these are applied again.
  applyOverrides(first ? transition : nullptr);
}

void OrbitRig::RemoveOverrideSetting(int order, Transition transition) {
  // Goes through a copy, because each removal changes the list.
  for (const Override& each : std::vector(overrideSetting))
    if (each->currentOrder == order) RemoveOverrideSetting(each, transition);
}

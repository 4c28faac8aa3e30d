// One step of the rig: goal, followed point, angles, position, lens.
#include "engine/core/space.h"
#include "engine/motion/animator.h"
#include "engine/motion/smooth.h"
#include "stage/camera/OrbitRig.h"
#include "stage/camera/composer.h"
#include "stage/camera/lenses.h"

static constexpr float settled = .0447f;  // degrees; an angle that is nearer to its goal has arrived

void OrbitRig::RigLateUpdate(float deltaTime) {
  // A fixed user rig stops here, before its input is used up or its snap count goes down.
  if (!chooseGoal(deltaTime)) return;
  Anchor = targetSetting.target;
  // Comes before the check below, so the tween clock also runs without an anchor.
  prepareTween(deltaTime);
  if (!Anchor || !camera) return;

  const CameraValues before = currentSetting;
  // Takes over the goal's values at once, except those put back below. turn and zoom move these
  // towards the goal.
  static_cast<CameraValues&>(currentSetting) = targetSetting;
  currentSetting.cameraEulerAngles = before.cameraEulerAngles;  // the angles and the field of view are smoothed
  currentSetting.fieldOfView = before.fieldOfView;
  currentSetting.useITweenAnchorPosition = before.useITweenAnchorPosition;
  currentFreeCameraEulearY = freeCameraEulearY;

  const Pose anchor = Anchor->world(), rig = object().world();
  // targetOffset turns with the anchor, cameraOffset with the rig as the last step left it.
  Vec3 point = anchor.position + anchor.rotation * currentSetting.targetOffset + rig.rotation * currentSetting.cameraOffset;
  if (cameraType & User) takeInput();
  // Remembers the followed point before it moves, so that orbitPosition can hold its x at a wall.
  if (isEnterRoom) lastActorPosition = anchorPosition;
  followAnchor(point, deltaTime);
  // A lock-on that sets the yaw keeps turnBehindAnchor from running and from replacing it.
  const bool byHand = !lockOn() && turnBehindAnchor(point);
  // Adds just the turn from the old up direction to the anchor's. While the anchor's up direction
  // stays the same, the tilt does too.
  mTilt = space::fromTo(mTilt * space::up, anchor.rotation * space::up) * mTilt;
  turn(byHand, deltaTime);
  settle();
  const Vec3 position = movedPosition(deltaTime);
  // Needs the new position, because the rig may have to look from there at the followed point.
  m_TransformTargetRot = turnedRotation(position);
  zoom(deltaTime);

  // With a locked position, the stored one is written again, so the rig stays where it was held.
  if (!currentSetting.lockPosition) m_transfromTargetPos = position;
  object().setWorld({m_transfromTargetPos, m_TransformTargetRot, rig.scale});
  // The way moved in this step, not a speed per second.
  cameraVelocity = m_transfromTargetPos - rig.position;
  anchorVelocity = anchorPosition - lastActorPosition;
  showCinematicObject(deltaTime);
  // turnBehindAnchor compares the next step's point with this one to see whether the anchor moved.
  lastNewActorPosition = point;
  ViewX = ViewY = 0;
  // A count of 3 gives three steps with jumps. Switching off sets the count back to 0, so it
  // doesn't sink further with each step.
  if (--frameForceToCameraAnchorFrameCount <= 0) FrameForceToCameraAnchor(false);
}

// --- the goal

bool OrbitRig::chooseGoal(float deltaTime) {
  isInTransition = false;
  if (cameraType & User) {
    if (fixedUserType) return false;
    // Built anew in each step, so the ramps below blend from the plain setting and not from their
    // own last result.
    targetSetting = userSetting;
    if (ForceToFollowAnchor) {
      const CameraSettingProperty& forced = forceToFollowAnchorSetting;
      // Only the smoothing and the four flags below are forced. The rest of the goal stays the
      // player's.
      static_cast<CameraSmoothing&>(targetSetting) = forced;
      targetSetting.useCameraEulerAngles = forced.useCameraEulerAngles;
      targetSetting.useITweenPosition = forced.useITweenPosition;
      targetSetting.useITweenEulerAngles = forced.useITweenEulerAngles;
      targetSetting.useTargetFieldOfView = forced.useTargetFieldOfView;
    }
    runRamps(deltaTime);
  } else if (cameraType == Cinematic) {
    targetSetting.takeFlagged(cinematicSetting);
  }
  // Pinned in the stored settings too, so yaw that input adds is overwritten in the next step.
  if (is2DMode)
    for (CameraSettingProperty* setting : {&userSetting, &cinematicSetting, &currentSetting, &targetSetting})
      setting->cameraEulerAngles.y = lockEulerAnglesY;
  return true;
}

void OrbitRig::runRamps(float deltaTime) {
  TransitionInfo& ramp = transitionInfo;
  CameraSettingProperty& goal = targetSetting;
  float part = 0;
  const auto runs = [&](float& time, float& duration) {
    // A finished ramp clears both times, so it stays off until a new transition is set.
    if (duration <= 0 || duration <= time) {
      time = duration = 0;
      return false;
    }
    // Can pass 1 in the last step. With a duration of .5, a time of .49 and a step of .02, it is
    // 1.02, which is why the angles below limit it.
    part = (time += deltaTime) / duration;
    return true;
  };
  // Blends from the ramp's value to the goal's as part grows, while hand takes the ramp's value
  // unchanged for as long as the ramp runs.
  const auto blend = [&](auto... fields) { ((goal.*fields = smooth::step(ramp.*fields, goal.*fields, part)), ...); };
  const auto hand = [&](auto... fields) { ((goal.*fields = ramp.*fields), ...); };
  using M = CameraManner;

  if (runs(ramp.anchorFollowTransitionTime, ramp.anchorFollowDuration)) {
    blend(&M::anchorFollowSpeed, &M::anchorFollowSmoothTime);
    hand(&M::useAnchorFollowITween, &M::anchorFollowITweenType, &M::useITweenAnchorPosition);
    // Only a ramp with a tween counts as a transition. prepareTween then captures new starts, and
    // turnBehindAnchor doesn't act.
    isInTransition |= goal.useAnchorFollowITween;
  }
  if (runs(ramp.moveTransitionTime, ramp.moveDuration)) {
    blend(&M::moveSpeed, &M::moveSmoothTime);
    hand(&M::useMoveITween, &M::moveITweenType, &M::useITweenPosition);
    isInTransition |= goal.useMoveITween;
    if (goal.useMoveITween) goal.radius = smooth::step(currentSetting.radius, goal.radius, part);
  }
  if (runs(ramp.turnTransitionTime, ramp.turnDuration)) {
    blend(&M::turnSmoothSpeed, &M::turnSmoothTime);
    hand(&M::useTurnITween, &M::turnITweenType, &M::useCameraEulerAngles, &M::useITweenEulerAngles);
    isInTransition |= goal.useTurnITween;
    if (goal.useTurnITween)
      goal.cameraEulerAngles =
          OrbiRigITween::ApplyEulerAngles(EaseType::linear, currentSetting.cameraEulerAngles, goal.cameraEulerAngles, std::min(part, 1.f));
  }
  if (runs(ramp.fieldOfViewTransitionTime, ramp.fieldOfViewDuration)) {
    blend(&M::fieldOfViewSmoothSpeed, &M::fieldOfViewSmoothTime);
    hand(&M::useFieldOfViewITween, &M::fieldOfViewITweenType);
  }
  if (runs(ramp.transitionTime, ramp.transitionDuration)) {
    // Goes back to the time before this step, so the first one has a part of 0 and the zoom starts
    // exactly at the ramp's value.
    part -= deltaTime / ramp.transitionDuration;
    hand(&M::useTargetFieldOfView, &M::lookAtTarget, &M::lockPosition);
    // Tests the flag that the line above has just handed over, not the one from the setting.
    if (goal.useTargetFieldOfView) {
      hand(&M::includeEffectsInSize);
      blend(&M::zoomAmountMultiplier);
    }
  }
}

void OrbitRig::prepareTween(float deltaTime) {
  // Without a tween in the goal, the shared clock stands still.
  if (!targetSetting.tweened()) return;
  iTweenSetting.toSetting = targetSetting;
  if (isInTransition) {
    // During a transition, each step starts again from the present values and places the ends
    // around the anchor's present position. Afterwards the last ends stay.
    iTweenSetting.fromeSetting = currentSetting;
    if (!currentSetting.target) currentSetting.target = Anchor;
    if (Anchor && targetSetting.useITweenAnchorPosition) iTweenSetting.CalculateanchorFollowPosition(Anchor->position());
    if (Anchor && targetSetting.useITweenPosition) iTweenSetting.CalculateCameraPosition(Anchor->position());
  }
  iTweenSetting.UpdateTime(deltaTime);
}

// --- the followed point

void OrbitRig::followAnchor(Vec3& point, float deltaTime) {
  float speed = currentSetting.anchorFollowSpeed, seconds = currentSetting.anchorFollowSmoothTime;
  // inArea can move its argument. That is wanted for point, which is then followed only to the
  // edge, but anchorPosition is tested through a copy.
  if (Vec3 present = anchorPosition; is2DMode && !currentSetting.ignoreAreaLimit && (!rigs::inArea(point) || !rigs::inArea(present))) {
    speed = anchorFollowSpeed;
    seconds = anchorFollowSmoothTime;
  }
  if (useAnchorSafeArea && (cameraType & User) && !snaps) {
    // While both the followed point and the anchor's new point are in the middle of the screen,
    // nothing is followed. Clearing the velocity makes the next pursuit start from rest.
    if (!outOfSafeArea(anchorPosition) && !outOfSafeArea(point)) return void(refFollowAnchorVelocity = {});
    speed = anchorSafeAreaFollowSpeed;
    seconds = anchorSafeAreaFollowSmooth;
  }
  // A jump goes before a tween, and a tween before damping. Constant speed is left for a smooth
  // time of 0.
  if (snaps) anchorPosition = point;
  else if (currentSetting.useAnchorFollowITween)
    anchorPosition = currentSetting.useITweenAnchorPosition ? iTweenSetting.ApplyAnchorFollowPosition()
                                                            : iTweenSetting.ApplyAnchorFollowPosition(anchorPosition, point);
  else if (currentSetting.anchorFollowSmoothTime != 0)
    anchorPosition = smooth::damp(anchorPosition, point, refFollowAnchorVelocity, seconds, speed, deltaTime);
  else anchorPosition = smooth::towards(anchorPosition, point, speed * deltaTime);
}

// --- angles

static float yawOf(Vec3 direction) { return std::atan2(direction.x, direction.z) * 57.29578f; }

// Measures the signed angle between the two forward directions around the anchor's up, and adds it
// to the rig's own turn. With both upright, a rig at yaw 30 and an anchor at 90 differ by 60, and
// the result is 90.
float OrbitRig::alignedYaw() const {
  const Quat rig = object().world().rotation, anchor = Anchor->world().rotation;
  const Vec3 own = rig * space::forward, its = anchor * space::forward;
  const float off = std::atan2(own.cross(its).dot(anchor * space::up), own.dot(its)) * 57.29578f;
  return (rig * Quat::around(space::up, std::abs(off) < .0001f ? 0 : off)).euler().y;
}

void OrbitRig::takeInput() {
  Vec3& angles = userSetting.cameraEulerAngles;
  if (ForceToFollowAnchor) angles.y = alignedYaw();
  // The request is used up here. userSetting isn't turned by it, so a later step can return to the
  // player's yaw.
  if (std::exchange(FrameForceToFollowAnchor, false)) {
    FrameForceToCameraAnchor(true);
    currentSetting.cameraEulerAngles.y = targetSetting.cameraEulerAngles.y = alignedYaw();
  } else if (IsViewingActivated()) {
    // Scaled by the drag and not by time. At the default speed of 120, a drag of 1 turns by 2
    // degrees. The goal was already copied from userSetting, so the change reaches it in the next
    // step.
    angles.y += ViewX * RotationSpeed / 60;
    const float pitch = InvertPitch ? -ViewY : ViewY, steep = space::angle(angles, space::up);
    if (!(steep < MIN_PITCH && pitch > 0) && !(steep > MAX_PITCH && pitch < 0)) angles.x += pitch;
  }
}

float OrbitRig::lockYaw(Vec3 direction) const {
  const composer::Lens lens{camera->fieldOfView, camera->area().w / camera->area().h};
  // The direction is flattened, so a target's height doesn't affect the yaw. The width matches the
  // margin in IsOutOfScreenX.
  const Quat view = composer::GetQuaternion(camera->object().world().rotation, lens, trackX + .1f, space::flat(direction), DeltaTime);
  return yawOf(view * space::forward);
}

bool OrbitRig::lockOn() {
  const bool byAttack = UseAttackLock && attackLock;
  if (!(cameraType & User) || !(lockPlayerTarget || byAttack) || !rigs::ofBattle()) return false;
  const Ref<SceneObject> target = rigs::lockTarget();
  // A target that is well inside the screen needs no turn. This also ends the attack lock, and the
  // zero velocity marks the next turn as a new one.
  if (!target || !IsOutOfScreenX(target->position())) {
    refLockViewVelocity = 0;
    return attackLock = false;
  }
  float& yaw = targetSetting.cameraEulerAngles.y;
  const float wanted = lockYaw(target->position() - Anchor->position());
  if (refLockViewVelocity == 0) {
    // Called only for the velocity it leaves, and the angle it returns is dropped. The limit below
    // then lets the turn begin slowly, at 1 by default.
    smooth::dampAngle(yaw, wanted, refLockViewVelocity, DeltaTime, smooth::unlimited, DeltaTime);
    refLockViewVelocity = std::clamp(refLockViewVelocity, -refLockViewStartVelocity, refLockViewStartVelocity);
  }
  yaw = smooth::dampAngle(yaw, wanted, refLockViewVelocity, byAttack ? attackLockSmoothTime : lockPlayerViewSmoothTime, smooth::unlimited,
                          DeltaTime);
  // Stored for the player too, or chooseGoal would bring back the old yaw in the next step.
  userSetting.cameraEulerAngles.y = yaw;
  return true;
}

// Turns the view towards the anchor while that moves. Returns true if the player is turning the view instead.
bool OrbitRig::turnBehindAnchor(Vec3 point) {
  if (Mode != 1 || (cameraType & Cinematic) || snaps || isInTransition || doOverrideEulerAnglesY) return false;
  // A standing anchor doesn't turn the view, so the player's yaw stays.
  if (space::distance(point, lastNewActorPosition) <= .0001f) return false;
  float& yaw = targetSetting.cameraEulerAngles.y;
  // The goal was copied before takeInput added the same drag to userSetting, so adding it here
  // doesn't count it twice. Without a drag, the view turns to the line from the rig to the point.
  yaw = ViewX != 0 ? yaw + ViewX * RotationSpeed / 60 : yawOf(point - m_transfromTargetPos);
  if (cameraType & User) userSetting.cameraEulerAngles.y = yaw;
  return ViewX != 0;
}

void OrbitRig::turn(bool byHand, float deltaTime) {
  Vec3 &angles = currentSetting.cameraEulerAngles, &goal = targetSetting.cameraEulerAngles;
  const float speed = currentSetting.turnSmoothSpeed, seconds = currentSetting.turnSmoothTime;
  // A jump wins over the tweens. Otherwise the tween with stored ends goes first, then the one
  // from the present angles. Without a tween, each axis moves alone, at constant speed when the
  // player turns the view or the smooth time is 0.
  if (snaps) angles = goal;
  else if (currentSetting.useTurnITween && currentSetting.useITweenEulerAngles)
    m_TransformTargetRot = Quat::euler(angles = iTweenSetting.ApplyEulerAngles());
  else if (currentSetting.useTurnITween) angles = iTweenSetting.ApplyEulerAngles(angles, goal);
  else
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z})
      angles.*axis = byHand || seconds == 0 ? smooth::towardsAngle(angles.*axis, goal.*axis, speed * deltaTime)
                                            : smooth::dampAngle(angles.*axis, goal.*axis, refTurnVelocity.*axis, seconds, speed, deltaTime);
  // The flag is tested last, so a reset that is asked for during a lock waits until the lock is
  // over.
  if ((cameraType & User) && !lockPlayerTarget && std::exchange(cameraResetImmediate, false)) {
    userSetting.cameraEulerAngles.y = goal.y = Anchor->world().rotation.euler().y;
    angles = goal;
  }
}

// Angles can pass 360 on their way. After arrival, folds them back.
void OrbitRig::settle() {
  Vec3 &angles = currentSetting.cameraEulerAngles, &goal = targetSetting.cameraEulerAngles;
  const Vec3 off(smooth::deltaAngle(angles.x, goal.x), smooth::deltaAngle(angles.y, goal.y), smooth::deltaAngle(angles.z, goal.z));
  // From here on, turnBehindAnchor can change the yaw again, even if the pitch is still moving.
  if (std::abs(off.y) <= settled) doOverrideEulerAnglesY = false;
  if (off.length() > settled) return;
  // Takes off whole turns and keeps the sign: 725 becomes 5 and -370 becomes -10. The view stays
  // the same.
  const auto fold = [](Vec3& all) { all = {std::fmod(all.x, 360.f), std::fmod(all.y, 360.f), std::fmod(all.z, 360.f)}; };
  if (cameraType & User) fold(userSetting.cameraEulerAngles);
  fold(angles);
  fold(goal);
}

// --- position

Vec3 OrbitRig::orbitPosition() {
  // With zero angles, no tilt and a radius of 5, the rig is 5 behind the followed point on z.
  Vec3 position = anchorPosition + mTilt * Quat::euler(currentSetting.cameraEulerAngles) * Vec3(0, 0, -currentSetting.radius);
  if (!is2DMode || currentSetting.ignoreAreaLimit) return position;
  position.z = cameraOrginalPositionZ;
  // Can move both the position and the followed point.
  const rigs::WallTest wall = rigs::byWall(m_transfromTargetPos, position, anchorPosition);
  if (wall.changeWall) isEnterRoom = false;
  // Inside a room, the followed point keeps the x it had before this step's follow.
  if (wall.lockActorPos && isEnterRoom) anchorPosition.x = lastActorPosition.x;
  else if (!wall.lockActorPos && wall.entered) isEnterRoom = true;
  return position;
}

Vec3 OrbitRig::movedPosition(float deltaTime) {
  CameraSettingProperty& now = currentSetting;
  const Vec3 present = object().position();
  // The tween's flag comes back with the goal's values in the next step.
  if (snaps) now.useMoveITween = false;
  // On this path orbitPosition isn't called, so the walls don't change the position.
  if (now.useITweenPosition)
    return now.lockPosition ? present : now.useMoveITween ? iTweenSetting.ApplyMovePosition() : m_transfromTargetPos;
  // Runs even if the position is locked, because it also updates the followed point and the room
  // state in the view from the side.
  const Vec3 goal = orbitPosition();
  if (now.lockPosition) return present;
  if (snaps) return goal;
  if (now.useMoveITween) return iTweenSetting.ApplyMovePosition(present, goal);
  if (now.moveSmoothTime != 0) return smooth::damp(present, goal, refMoveVelocity, now.moveSmoothTime, now.moveSpeed, deltaTime);
  return smooth::towards(present, goal, now.moveSpeed * deltaTime);
}

Quat OrbitRig::turnedRotation(Vec3 position) {
  CameraSettingProperty& now = currentSetting;
  if (is2DMode || now.useCameraEulerAngles) return Quat::euler(now.cameraEulerAngles);
  // The rotation that turn has just set from the tween, or the last one if it set none.
  if (now.useITweenEulerAngles && !now.lookAtTarget) return m_TransformTargetRot;
  // Looks in the untilted frame and then tilts back, so the view's up follows the anchor's.
  const Quat looking = mTilt * space::looking(mTilt.inverse() * (anchorPosition - position));
  // Stores the angles that are shown, so later smoothing starts from them.
  if (now.lookAtTarget || now.lockPosition) now.cameraEulerAngles = looking.euler();
  return looking;
}

// --- lens

void OrbitRig::zoom(float deltaTime) {
  float &lens = currentSetting.fieldOfView, &goal = targetSetting.fieldOfView;
  if (currentSetting.useTargetFieldOfView) {
    const Ref<TargetFieldOfView> framing = object().getOrAdd<TargetFieldOfView>();
    framing->m_ZoomAmountMultiplier = currentSetting.zoomAmountMultiplier;
    framing->SetTarget(currentSetting.target);
    framing->Update(deltaTime);
    // The framing's result can change with each step, so a tween gets the present lens as its
    // start and the new result as its end.
    iTweenSetting.fromeSetting.fieldOfView = lens;
    iTweenSetting.toSetting.fieldOfView = goal = framing->fieldOfView;
  }
  const float speed = targetSetting.fieldOfViewSmoothSpeed, seconds = currentSetting.fieldOfViewSmoothTime;
  // Here a tween goes before a jump, unlike in the other channels.
  if (currentSetting.useFieldOfViewITween) lens = iTweenSetting.ApplyFieldOfView();
  else if (snaps) lens = goal;
  else if (seconds != 0) lens = smooth::damp(lens, goal, refFieldOfViewVelocity, seconds, speed, deltaTime);
  else lens = smooth::towards(lens, goal, speed * deltaTime);
  (camera->orthographic ? camera->size : camera->fieldOfView) = lens;
}

void OrbitRig::showCinematicObject(float deltaTime) {
  const Ref<AutoCameraAttributeClone> clone = object().get<AutoCameraAttributeClone>();
  CinematicGameObjectProperty& shown = cinematicGameObject;
  if (!clone) return;
  clone->fadeDeltaTime = 0;
  clone->F_Camera = shown.gameobject ? shown.gameobject->getBelow<Camera>(false) : nullptr;
  if (shown.gameobject) {
    // Runs once, when the animator is found, so that it has been evaluated before the clone's
    // update.
    if (!shown.animator && (shown.animator = shown.gameobject->getBelow<Animator>())) shown.animator->advance(0);
    if (shown.fadeInTime > 0) shown.currentFadeInTime += deltaTime;
    // A fade in without an animator ends at once. Otherwise it ends when the time is reached.
    if (!shown.animator || shown.currentFadeInTime >= shown.fadeInTime) shown.fadeInTime = 0;
    clone->fadeInTime = shown.fadeInTime;
    clone->currentFadeInTime = shown.currentFadeInTime;
    clone->DoLateUpdate();
  } else if (shown.fadeOutTime > 0) {
    // Zero means that the fade out hasn't begun. It uses the clone's fade in fields with a time
    // that runs down: .5 with steps of .1 gives .4, then .3.
    if (shown.currentFadeOutTime <= 0) shown.currentFadeOutTime = shown.fadeOutTime;
    clone->fadeInTime = shown.fadeOutTime;
    clone->currentFadeInTime = shown.currentFadeOutTime -= deltaTime;
    clone->DoLateUpdate();
    // Clearing the duration keeps the fade out from starting again in the next step.
    if (shown.currentFadeOutTime <= 0) clone->fadeInTime = shown.fadeOutTime = 0;
  }
}

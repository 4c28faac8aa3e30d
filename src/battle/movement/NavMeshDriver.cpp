/*
 * Steers a fighter along paths that a navigation agent plans. In each fixed step OnUpdate() hands
 * the target point to the agent, nextStep() works out a step towards the next corner, and
 * PhysicsScript::Move() receives it as a velocity. When the CharacterController has finished its
 * move, OnCharacterControllerMoveEnd() tests for arrival. _TargetPosition holds the wanted point
 * and mAgentDestination the one last given to the agent; space::nowhere in either means none, and
 * resetting the second makes the next step plan again while a target is set.
 */
#include "battle/movement/NavMeshDriver.h"

#include <numbers>

#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/objects/space.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"
#include "engine/scene/loop.h"

DESCRIBE("M.Battle.NavMeshDriver", NavMeshDriver, void, character, UseNavMeshPosition, ClearTargetOnStop, nav2D, StopDistance, SlowDistance,
         SlowFactor, _MovementSpeed, _RotationSpeed, _JumpForce, _Target, _TargetPosition);

bool NavMeshDriver::hasFighter() const { return character && character->controlsScript() && character->characterInfo; }

float NavMeshDriver::MovementSpeed() const {
  if (overrideMovementSpeed >= 0) return overrideMovementSpeed;
  return hasFighter() ? character->currentRunForwardSpeed() : _MovementSpeed;
}
float NavMeshDriver::RotationSpeed() const { return hasFighter() ? character->currentRotateSpeed() : _RotationSpeed; }
float NavMeshDriver::JumpForce() const { return hasFighter() ? character->characterInfo->physics.jumpForce : _JumpForce; }

Pose NavMeshDriver::pose() const { return character ? character->object().world() : object().world(); }

float NavMeshDriver::flatDistanceTo(Vec3 point) const {
  const Pose at = pose();
  return space::across(point - at.position, at.rotation * space::up).length();
}

// --- set-up

void NavMeshDriver::onCreate() {
  mActorController = object().get<CharacterController>();
  mNavMeshAgent = object().get<NavAgent>();
  mAnimator = object().get<Animator>();
  if (!character) character = object().get<Character>();
  if (!mNavMeshAgent) return;
  // The agent only plans. If it moved or turned the object itself, it would compete with the
  // fighter's physics.
  mNavMeshAgent->updatePosition = mNavMeshAgent->updateRotation = false;
  if (mActorController) mNavMeshAgent->radius = mActorController->motor().capsule()->radius;
}

void NavMeshDriver::onStart() {
  if (_Target) Target(_Target);
  else if (space::zero(_TargetPosition)) _TargetPosition = space::nowhere;  // the origin means that no target was set
  else if (!mIsTargetSet && _TargetPosition != space::nowhere) TargetPosition(_TargetPosition);
}

void NavMeshDriver::onEnable() {
  if (mActorController) mActorController->OnCharacterControllerMoveEnd.addOnce(this, &NavMeshDriver::moveEnded);
}

void NavMeshDriver::onDisable() {
  overrideMovementSpeed = -1;
  if (mNavMeshAgent) mNavMeshAgent->enable(false);
  if (mActorController) mActorController->OnCharacterControllerMoveEnd.remove(this, &NavMeshDriver::moveEnded);
}

// --- the target

void NavMeshDriver::IsEnabled(bool on) {
  // Without an agent, the flag isn't even changed. A repeated call ends here, so walkTo() can
  // enable a running driver without resetting its walk.
  if (!mNavMeshAgent || std::exchange(_IsEnabled, on) == on) return;
  mAgentDestination = space::nowhere;
  mNavMeshAgent->isStopped = !on;
  if (on) {
    mNavMeshAgent->enable(true);
    mNavMeshAgent->warp(pose().position);
    if (mIsTargetSet) SetDestination(_TargetPosition);
  } else {
    // _Target and _TargetPosition are kept, and OnUpdate() sets this flag again from them once the
    // driver is back on.
    mIsTargetSet = false;
  }
  hasNewTargetSet = false;
  standStill();
}

void NavMeshDriver::Target(const Ref<SceneObject>& target) {
  NavMeshDriver::TargetPosition(target ? target->position() : space::nowhere);
  _Target = target;
}

void NavMeshDriver::TargetPosition(Vec3 point) {
  _Target = nullptr;
  // The flag stays set until OnUpdate() has passed the point on. Until then the agent's path may
  // lead to the old target, so the arrival test is skipped.
  hasNewTargetSet |= !space::same(std::exchange(_TargetPosition, point), point);
  mIsTargetSet = point != space::nowhere;
  if (mIsTargetSet) return;
  hasNewTargetSet = false;
  halt();
}

bool NavMeshDriver::walkTo(Vec3 destination, float speed) {
  if (destination == space::nowhere || !mNavMeshAgent || (character && !character->CanControlMovement())) return false;
  IsEnabled(true);
  if (!mNavMeshAgent->isOnNavMesh()) return false;
  overrideMovementSpeed = speed;
  if (!mIsTargetSet || !space::same(_TargetPosition, destination)) TargetPosition(destination);
  return true;
}

void NavMeshDriver::ClearTarget(bool clearAll) {
  if (ClearTargetOnStop || clearAll) {
    _Target = nullptr;
    mIsTargetSet = false;
    _TargetPosition = space::nowhere;
  }
  halt();
}

void NavMeshDriver::halt() {
  if (mNavMeshAgent) mNavMeshAgent->isStopped = true;
  mHasArrived = mIsInSlowDistance = false;
  mAgentDestination = space::nowhere;
  if (mActorController) mActorController->SetRelativeVelocity({});
}

void NavMeshDriver::standStill() {
  if (!character) return;
  character->HorizontaDirection = {};
  character->RotateDirection = character->VerticalDirection = 0;
}

bool NavMeshDriver::SetAgentDestination(Vec3 destination) {
  // False can also mean that the agent already has this point. After an arrival, the same point is
  // accepted again.
  if (!mNavMeshAgent || (!mHasArrived && space::same(destination, mAgentDestination))) return false;
  NavAgent& agent = *mNavMeshAgent;
  mHasArrived = false;
  if (destination == space::nowhere) {
    mAgentDestination = destination;
    agent.isStopped = true;
    return false;
  }
  if (!agent.warp(pose().position)) return false;
  // Stored only after a successful warp, so that a failed one is tried again in the next step. It
  // keeps the wanted point even if the agent gets a substitute below; otherwise the comparison
  // above would fail and each step would plan again.
  mAgentDestination = destination;
  agent.isStopped = false;
  agent.speed = MovementSpeed();
  agent.angularSpeed = RotationSpeed();
  // With UseNavMeshPosition, arrival needs a remaining path of almost no length, so the agent
  // mustn't stop earlier.
  agent.stoppingDistance = UseNavMeshPosition ? 0 : StopDistance;
  if (agent.setDestination(destination)) return true;
  if (const std::optional<Vec3> nearest = navigation::nearest(destination, 2 * agent.height)) agent.setDestination(*nearest);
  return true;
}

void NavMeshDriver::RotateFollowCamera2D(Vec3 targetPoint) {
  if (!character || !character->characterInfo || character->characterInfo->physics.stopRotate) return;
  const Vec3 towards = space::flat(targetPoint - character->position());
  character->SetRotation(BattleUtility::GetRotation2D(BattleUtility::GetMoveCameraRotation(), character->rotation(), towards));
}

// --- each step

void NavMeshDriver::OnUpdate() {
  if (!_IsEnabled || !mActorController || !mNavMeshAgent) return;
  mNavMeshAgent->enable(true);
  mIsTargetSet = mIsTargetSet || _Target || _TargetPosition != space::nowhere;
  if (!mIsTargetSet || !hasFighter() || !character->physicsScript() || character->physicsScript()->freeze()) return;
  if (!mNavMeshAgent->isOnNavMesh() || !character->IsGrounded()) {
    mNavMeshAgent->enable(false);  // it plans again from the place where the fighter lands
    mAgentDestination = space::nowhere;
    return;
  }
  if (_Target) _TargetPosition = _Target->position();
  SetAgentDestination(_TargetPosition);
  hasNewTargetSet = false;
  if (mAgentDestination == space::nowhere || mHasArrived || !mNavMeshAgent->hasPath()) return;

  mNavMeshAgent->speed = MovementSpeed();  // the fighter may be slowed on the way
  if (mAnimator) {
    RootMotionMovement = pose().rotation.inverse() * mAnimator->deltaPosition;
    RootMotionRotation = mAnimator->deltaRotation;
  }
  // nextStep() returns the distance for one step, but Move() takes a velocity: 0.1 in a step of
  // 0.02 seconds becomes 5.
  character->physicsScript()->Move(nextStep() / loop.fixedStep, true, false);
}

// Returns the next step in the fighter's local coordinates.
Vec3 NavMeshDriver::nextStep() {
  mWaypoint = mNavMeshAgent->steeringTarget();
  const float distance = flatDistanceTo(mWaypoint);
  const bool slow = distance < SlowDistance;
  // The old value is replaced first, so the call comes once on entering the range, not in each
  // step. The range is measured to the next corner and can be entered several times on one path.
  if (!std::exchange(mIsInSlowDistance, slow) && slow) OnSlowDistanceEntered();

  const Steering steering = nav2D ? CalculateMove2D(mWaypoint) : CalculateMove(mWaypoint);
  const float yaw = std::abs(steering.yaw);
  // Without nav2D the step shrinks while the fighter turns: a yaw of 30 degrees leaves 1 - 0.5, or
  // half of it, and from 90 degrees on a tenth remains.
  const float share = nav2D ? 1 : yaw >= 90 ? 0.1f : 1 - std::sin(yaw * std::numbers::pi_v<float> / 180);
  // A step beyond the corner is cut to end just before it: at a distance of 0.5, a step of 0.6
  // becomes 0.499.
  const float length = steering.step * share > distance ? distance * 0.998f : steering.step * share;
  return distance < 0.0001f ? Vec3() : pose().rotation.inverse() * (steering.direction * length);
}

NavMeshDriver::Steering NavMeshDriver::CalculateMove2D(Vec3 waypoint) const {
  const Pose at = pose();
  const Vec3 forward = at.rotation * space::forward, ahead = space::across(waypoint - at.position, at.rotation * space::up);
  float yaw = space::angle(forward, ahead);
  // The turn is limited to what one step allows: 120 degrees per second and 0.02 seconds give 2.4
  // degrees. An angular speed of 0 means no limit.
  if (mNavMeshAgent->angularSpeed != 0) yaw = std::min(yaw, loop.fixedStep * mNavMeshAgent->angularSpeed);
  // The angle has no sign, so the cross product supplies it: for an upright fighter, a corner on
  // its -x side gives a negative yaw.
  if (forward.cross(ahead).y < -0.0001f) yaw = -yaw;
  if (UseNavMeshPosition) {
    // Here the agent walks ahead by itself, and the step covers the whole gap to it, whatever the
    // speed.
    const Vec3 behindAgent = mNavMeshAgent->nextPosition() - at.position;
    return {behindAgent.unit(), behindAgent.length(), yaw};
  }
  float speed = space::zero(RootMotionMovement) ? mNavMeshAgent->speed : RootMotionMovement.length() / loop.fixedStep;
  // SlowFactor replaces the speed and doesn't scale it: with a factor of 0.25, a speed of 5
  // becomes 0.25, not 1.25.
  if (mIsInSlowDistance && SlowFactor > 0) speed = SlowFactor;
  return {(waypoint - at.position).unit(), std::min(loop.fixedStep * speed, ahead.length()), yaw};
}

// The fighter moves in the direction that it will face after turning.
NavMeshDriver::Steering NavMeshDriver::CalculateMove(Vec3 waypoint) const {
  Steering steering = NavMeshDriver::CalculateMove2D(waypoint);
  if (!UseNavMeshPosition) steering.direction = pose().rotation * Quat::around(space::up, steering.yaw) * space::forward;
  return steering;
}

void NavMeshDriver::OnCharacterControllerMoveEnd() {
  if (!_IsEnabled || mHasArrived || !mNavMeshAgent || !mNavMeshAgent->enabled()) return;
  // With UseNavMeshPosition the fighter follows the agent, so pulling the agent back to it would
  // hold up both.
  if (!UseNavMeshPosition) mNavMeshAgent->nextPosition(pose().position);
  if (hasNewTargetSet || mAgentDestination == space::nowhere || !mNavMeshAgent->hasPath()) return;
  const NavPath& path = mNavMeshAgent->path();
  // A partial path may be short without leading to the target, so it must also be complete. The
  // other mode measures to the path's last corner, not to the target, so that a substitute point
  // from SetAgentDestination() counts as reached too.
  const bool arrived = UseNavMeshPosition ? path.status == PathStatus::complete && path.length() < 1e-4f
                                          : flatDistanceTo(path.corners.back()) < StopDistance;
  if (!arrived) return;
  OnArrived();
  ClearTarget(false);
  // This must come after ClearTarget(), because halt() resets the flag. While it is set, the test
  // above reports no second arrival.
  mHasArrived = true;
}

void NavMeshDriver::OnArrived() {
  standStill();
  overrideMovementSpeed = -1;
}

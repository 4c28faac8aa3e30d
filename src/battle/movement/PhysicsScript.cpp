/*
 * Turns walking orders into moveVelocity, which is in the fighter's local coordinates, adds up
 * pushes in horizontalForce and verticalForce, and predicts how long the fighter will stay in the
 * air. InputMove() takes a direction relative to the camera and Move() a local velocity; both may
 * turn the fighter before they end in walkWith(). An accepted push renews the prediction through
 * SetVerticalData(). SetComponent() has to find the character and its controller first, because
 * the walking and push methods use them without a check.
 */
#include "battle/movement/PhysicsScript.h"

#include "battle/buffs/BuffController.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/movement/CharacterController.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/space.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/ModelController.h"

DESCRIBE("PhysicsScript", PhysicsScript, void, character, actorController);

void PhysicsScript::SetComponent() {
  if (!character) character = object().get<Character>();
  if (!character) return;
  m_ctroScript = object().get<ControlsScript>();
  m_moveSetScript = object().get<MoveSetScript>();
  if (!actorController) actorController = object().get<CharacterController>();
}

void PhysicsScript::ClearPhysicsData() {
  if (actorController) actorController->ResetData();
  resetMovement();
  horizontalForce = {};
  verticalForce = verticalTotalForce = airTime = airUpTime = 0;
}

const PhysicsData& PhysicsScript::physicData() const { return character->characterInfo->physics; }
bool PhysicsScript::freeze() const { return character && character->buff && character->buff->isFreeze; }
// PrevIsGrounded counts too, so losing the ground for a single update doesn't yet make the fighter
// airborne here.
bool PhysicsScript::IsGrounded() const { return !actorController || actorController->IsGrounded || actorController->PrevIsGrounded; }
bool PhysicsScript::IsMoving() const { return !space::zero(moveDirection); }

// --- walking and turning

void PhysicsScript::resetMovement() { moveVelocity = moveDirection = {}; }

void PhysicsScript::walkWith(Vec3 velocity) {
  moveVelocity = velocity;
  moveDirection = velocity.unit();
  m_ctroScript->currentSubState = SubStates::MovingForward;
}

bool PhysicsScript::turnsByItself() const { return character->CanControlRotation() && physicData().autoRotateToMoveDirection; }

void PhysicsScript::updateModelView() {
  const Ref<MecanimControl> driver = m_moveSetScript ? m_moveSetScript->mecanimControl : nullptr;
  if (driver && driver->modelController) driver->modelController->UpdateModelView();
}

void PhysicsScript::Rotate(float angleNormal) {
  if (angleNormal == 0) return;
  // Only the sign matters: 0.2 and 1 both turn the fighter by 90 degrees from the camera's
  // direction.
  actorController->SetRotation(BattleUtility::GetMoveCameraRotation() * Quat::around(space::up, angleNormal > 0 ? 90 : -90));
  updateModelView();
}

void PhysicsScript::Rotate(Quat rotation) { actorController->Rotate(rotation); }

void PhysicsScript::InputMove(Vec3 direction, bool resetVelocity) {
  if (resetVelocity) resetMovement();
  if (turnsByItself()) Rotate(direction.z);
  if (!character->CanControlMovement()) return;
  // direction.z runs along the camera's x axis and direction.x along its z axis. For a fighter
  // that faces the camera's +x side, an input of z = 1 becomes (0, 0, 1), which is straight ahead.
  Vec3 stick = character->rotation().inverse() * (BattleUtility::GetMoveCameraRotation() * Vec3(direction.z, 0, direction.x));
  if (stick.z * stick.z <= 1e-5f) stick.z = 0;
  // The stick's length scales the speed only during a move. With a run speed of 6 and a stick of
  // 0.5, that gives 3, otherwise 6; the next line adds the stick itself, for 3.5 or 6.5.
  const float speed = character->currentRunForwardSpeed() * (m_ctroScript->moves.currentMove ? std::min(stick.length(), 1.f) : 1);
  walkWith(stick.unit() * speed + stick);
}

void PhysicsScript::Move(Vec3 localVelocity, bool toRotateToVDir, bool resetVelocity) {
  const Quat before = actorController->Rotation();
  if (toRotateToVDir && turnsByItself()) {
    const Vec3 heading = character->rotation() * space::flat(localVelocity).unit();
    actorController->SetRotation(BattleUtility::GetRotation2D(BattleUtility::GetMoveCameraRotation(), before, heading));
  }
  if (!character->CanControlMovement()) return;
  if (resetVelocity) resetMovement();
  updateModelView();
  // localVelocity was measured against the old facing. After a turn of 90 degrees or more, its z
  // part could drive the fighter the wrong way, so it is left out.
  if ((before * space::forward).dot(actorController->CharacterForward()) <= 0) localVelocity.z = 0;  // the fighter has just turned round
  walkWith(moveVelocity + localVelocity);
}

// --- pushes

void PhysicsScript::AddForce(Vec3 push) {
  if (character->ignoreForce()) return;
  if (!physicData().cumulativeForce) {
    horizontalForce = {};
    verticalForce = 0;
  }
  // An upward push first cancels a stored downward force: with -3 stored, a push of 5 gives 5
  // instead of 2.
  if (push.y > 0 && verticalForce < 0 && FightHub::config->comboOptions.resetFallingForceOnHit) verticalForce = 0;
  horizontalForce += space::flat(push);
  verticalForce += push.y;
  SetVerticalData(verticalForce);
}

void PhysicsScript::ResetForces(bool resetXZ, bool resetY) {
  if (character->ignoreForce() || !(resetXZ || resetY)) return;
  const Vec3 now = actorController->Velocity();
  // Axes that aren't chosen keep their speed: (3, -5, 0) with resetY becomes (3, 0, 0). The sums
  // in horizontalForce and verticalForce aren't touched.
  actorController->SetVelocity({resetXZ ? 0 : now.x, resetY ? 0 : now.y, resetXZ ? 0 : now.z});
}

void PhysicsScript::SetVerticalData(float appliedForce) {
  const AirTime expected = GetPossibleAirTime(appliedForce);
  airTime = expected.total;
  airUpTime = expected.up;
  const float before = std::exchange(verticalTotalForce, verticalTotalForce + appliedForce);
  if (before != 0 && verticalTotalForce == 0) verticalTotalForce = std::copysign(1e-6f, before);  // not 0, as the landing is still to come
}

void PhysicsScript::ApplyNewWeight(float weight) {
  if (!character->ignoreForce()) actorController->Mass = weight / CharacterController::weightOfMass;
}

void PhysicsScript::ResetWeight() { ApplyNewWeight(physicData().weight); }

void PhysicsScript::ForceGrounded() {
  horizontalForce = {};
  SetVerticalData(verticalForce = 0);
  currentAirJumps = 0;
  isTakingOff = isLanding = false;
  // Without ground below, the position stays as it is, but the state still becomes Stand.
  if (const RayHit ground = groundBelow()) actorController->SetPosition(ground.point);
  m_ctroScript->currentState = PossibleStates::Stand;
}

Vec3 PhysicsScript::TransformForceDirection(const Ref<SceneObject>& owner, const Ref<SceneObject>& target, Vec3 force,
                                            Vec3 useForceDirPosOffset, bool useForceDirection, bool useForceDirY) {
  const Pose pose = owner->world();
  if (!useForceDirection || !target) return pose.rotation * force;
  const Vec3 line = target->position() - (pose.position + pose.rotation * useForceDirPosOffset);
  // force.z is the strength along the line, force.y lifts straight up and force.x is unused. For a
  // line of (3, 4, 0) and a force of (0, 2, 10), the result is (6, 10, 0), or (10, 2, 0) with the
  // line flattened.
  return (useForceDirY ? line : space::flat(line)).unit() * force.z + space::up * force.y;
}

// --- expected time in the air

RayHit PhysicsScript::groundBelow() const { return actorController->TestGrounding(object().position(), actorController->CharacterUp()); }

PhysicsScript::AirTime PhysicsScript::GetAirTimeByVelocity(float velocity, float gravity, float gravityScale) const {
  const float pull = std::max(1e-6f, std::abs(gravity * gravityScale)), up = std::max(0.f, velocity) / pull;
  if (IsGrounded()) return {2 * up, up};
  const float found = groundBelow().distance, height = found > 0 ? found : 20;
  // A rising fighter comes back to its starting height with its starting speed, so one formula
  // covers rising and falling. With a pull of 10, a height of 15 and a velocity of 10, up is 1,
  // fall is (20 - 10) / 10 = 1 and the total is 3. At -10, up is 0 and the total is 1.
  const float fall = (std::sqrt(velocity * velocity + 2 * pull * height) - std::abs(velocity)) / pull;
  return {2 * up + fall, up};
}

PhysicsScript::AirTime PhysicsScript::GetAirTimeByImpulseForce(float velocity, float force, float gravity, float gravityScale) const {
  // Dividing by the weight turns the impulse into a speed: 140 at a Mass of 2 adds 140 / 70 = 2.
  return GetAirTimeByVelocity(velocity + force / (actorController->Mass * CharacterController::weightOfMass), gravity, gravityScale);
}

// Returns the air time if the force acts in each step for `time` seconds.
PhysicsScript::AirTime PhysicsScript::GetAirTimeByForce(float velocity, float force, float gravity, float time, float gravityScale) const {
  // 0.1 seconds in steps of 0.02 make 5 steps, so a force of 14 counts as an impulse of 70.
  return GetAirTimeByImpulseForce(velocity, force * time / loop.fixedStep, gravity, gravityScale);
}

PhysicsScript::AirTime PhysicsScript::GetPossibleAirTime(float appliedForce) const {
  return GetPossibleAirTime(actorController->Velocity().y, appliedForce);
}

PhysicsScript::AirTime PhysicsScript::GetPossibleAirTime(float velocity, float appliedForce) const {
  return GetAirTimeByImpulseForce(velocity, appliedForce, actorController->Gravity.y);
}

float PhysicsScript::GetCurrentAirUpTime() const {
  return GetAirTimeByVelocity(actorController->Velocity().y, actorController->Gravity.length()).up;
}

float PhysicsScript::GetCurrentAirFallTime() const {
  const AirTime left = GetAirTimeByVelocity(actorController->Velocity().y, actorController->Gravity.length());
  // This covers the way down from the top of the jump as well as the drop below the starting
  // height.
  return left.total - left.up;
}

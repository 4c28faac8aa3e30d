/*
 * Forwards what the battle asks of a unit to the component that holds the answer. Controls come
 * first: the move set, physics and hit boxes are reached through them, the character controller
 * through the physics, and the animation through the move set. Many queries fall back to a neutral
 * or inherited value while a link is absent, but a good part of the commands go straight through
 * and need the controls to be in place. Physical constants and gauge amounts come from
 * characterInfo instead, so they work without controls.
 */
#include "battle/units/ControlledUnit.h"

#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/ModelController.h"

// Nothing is cached: each call follows m_ctroScript afresh, so a replaced or removed set of
// controls shows at once. Null means that a link of the chain is absent.
Ref<MoveSetScript> ControlledUnit::moveSetScript() const { return m_ctroScript ? m_ctroScript->moveSetScript() : nullptr; }
Ref<PhysicsScript> ControlledUnit::physicsScript() const { return m_ctroScript ? m_ctroScript->physicsScript() : nullptr; }
Ref<HitBoxesScript> ControlledUnit::hitBoxesScript() const { return m_ctroScript ? m_ctroScript->hitBoxesScript() : nullptr; }
// Two links deep: controls, then physics. Null if either is absent, which isFixed and BodyRadius
// rely on.
Ref<CharacterController> ControlledUnit::characterController() const {
  return physicsScript() ? physicsScript()->actorController : nullptr;
}
// Null without a move set. SetRotation uses the result unchecked, so a unit must have its model
// before it is turned.
Ref<MecanimControl> ControlledUnit::mecanimControl() const { return moveSetScript() ? moveSetScript()->mecanimControl : nullptr; }
Ref<Animator> ControlledUnit::animator() const { return moveSetScript() ? moveSetScript()->animator : nullptr; }

// Either source is enough. Switching the unit's own flag off doesn't end an invincibility that
// comes from the hits part.
bool ControlledUnit::IsInvincable() const { return isInvincable || (m_ctroScript && m_ctroScript->hits.isInvincable()); }
Ref<MoveInfo> ControlledUnit::currentMove() const { return m_ctroScript ? m_ctroScript->moves.currentMove : nullptr; }
// The getter and the setter choose their store by the same test, so a name set without controls is
// read back correctly as long as there are none. Once controls exist, their name counts and the
// inherited one is ignored.
std::string ControlledUnit::currentMoveName() const {
  return m_ctroScript ? m_ctroScript->moves.currentMoveName : StageObject::currentMoveName();
}
Ref<MoveInfo> ControlledUnit::currentDiedMove() const { return m_ctroScript ? m_ctroScript->dying.currentDiedMoveInfo : nullptr; }
float ControlledUnit::lastMoveCD() const { return m_ctroScript ? m_ctroScript->moves.lastMoveCD : StageObject::lastMoveCD(); }
// Without controls a unit reports standing and resting, so callers see an idle unit and needn't
// test for controls.
PossibleStates ControlledUnit::currentState() const { return m_ctroScript ? m_ctroScript->currentState : PossibleStates::Stand; }
SubStates ControlledUnit::currentSubState() const { return m_ctroScript ? m_ctroScript->currentSubState : SubStates::Resting; }
Ref<PullIn> ControlledUnit::activePullIn() const { return m_ctroScript ? m_ctroScript->activePullIn : nullptr; }
bool ControlledUnit::isBlocking() const { return m_ctroScript && m_ctroScript->isBlocking; }
bool ControlledUnit::blockStunned() const { return m_ctroScript && m_ctroScript->blockStunned; }
float ControlledUnit::potentialParry() const { return m_ctroScript ? m_ctroScript->potentialParry : 0; }

void ControlledUnit::currentMoveName(const std::string& name) {
  if (m_ctroScript) m_ctroScript->moves.currentMoveName = name;
  else StageObject::currentMoveName(name);
}

// Without controls the move is dropped, as there is no inherited store for it; the getter then
// keeps returning null. The setters for the substate and the pull-in behave the same way.
void ControlledUnit::currentDiedMove(const Ref<MoveInfo>& move) {
  if (m_ctroScript) m_ctroScript->dying.currentDiedMoveInfo = move;
}

void ControlledUnit::currentSubState(SubStates state) {
  if (m_ctroScript) m_ctroScript->currentSubState = state;
}

void ControlledUnit::activePullIn(const Ref<PullIn>& pullIn) {
  if (m_ctroScript) m_ctroScript->activePullIn = pullIn;
}

// From here to GetHitFreezingTime the controls are used without a test, so these may be called
// only while m_ctroScript is set.
BasicMoveReference ControlledUnit::CurrentBasicMove() const { return m_ctroScript->currentBasicMove; }
float ControlledUnit::NormalizedDistance() const { return m_ctroScript->normalizedDistance; }
float ControlledUnit::NormalizedJumpArc() const { return m_ctroScript->normalizedJumpArc; }
int ControlledUnit::comboAttack() const { return m_ctroScript->hits.comboAttack(); }
void ControlledUnit::comboAttack(int hits) { m_ctroScript->hits.comboAttack(hits); }
float ControlledUnit::StunTime1() const { return m_ctroScript->hits.stunTime1; }
void ControlledUnit::StunTime1(float seconds) { m_ctroScript->hits.stunTime1 = seconds; }
float ControlledUnit::StunTime2() const { return m_ctroScript->hits.stunTime2; }
void ControlledUnit::StunTime2(float seconds) { m_ctroScript->hits.stunTime2 = seconds; }
float ControlledUnit::RealStunTime() const { return m_ctroScript->hits.realStunTime(); }
bool ControlledUnit::ValidateHit(const Ref<Hit>& hit) { return m_ctroScript->hits.ValidateHit(hit); }
// The controls' GetHit does the whole work of a hit, from counter moves to damage and stagger, and
// it can kill the unit before it returns.
void ControlledUnit::GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) { m_ctroScript->GetHit(fromAttack, data); }
bool ControlledUnit::TestBlockStances(HitType hitType) { return m_ctroScript->hits.TestBlockStances(hitType); }
bool ControlledUnit::TestParryStances(HitType hitType) { return m_ctroScript->hits.TestParryStances(hitType); }
float ControlledUnit::GetHitAnimationSpeed(HitStrengh strength) const { return m_ctroScript->hits.GetHitAnimationSpeed(strength); }
float ControlledUnit::GetHitFreezingTime(HitStrengh strength) const { return m_ctroScript->hits.GetHitFreezingTime(strength); }
// space::nowhere stands for a unit without hit boxes. Compare with it before using the result as a
// place; GetTransform answers null in the same case.
Vec3 ControlledUnit::GetPosition(BodyPart bodyPart) const {
  return hitBoxesScript() ? hitBoxesScript()->GetPosition(bodyPart) : space::nowhere;
}
Ref<SceneObject> ControlledUnit::GetTransform(BodyPart bodyPart) const {
  return hitBoxesScript() ? hitBoxesScript()->GetTransform(bodyPart) : nullptr;
}
// The commands from here to CastMove also need the controls.
void ControlledUnit::KillCurrentMove() { m_ctroScript->moves.KillCurrentMove(); }
void ControlledUnit::AddGauge(const Ref<MoveInfo>& move, float gauge) { m_ctroScript->AddGauge(move, gauge); }
void ControlledUnit::AddRage(float value) { m_ctroScript->AddRage(value); }
void ControlledUnit::Rotate(Quat by) { m_ctroScript->Rotate(by); }
void ControlledUnit::Move(Vec3 move) { m_ctroScript->Move(move); }
bool ControlledUnit::CanControlMovement() const { return m_ctroScript->CanControlMovement(); }
bool ControlledUnit::CanControlRotation() const { return m_ctroScript->CanControlRotation(); }
// The killer arrives as a plain Object and is cast to BattleStageObject, the type that the dying
// part takes.
void ControlledUnit::DoKill(const Ref<Object>& killer, bool immediately) {
  m_ctroScript->dying.DoKill(cast<BattleStageObject>(killer), immediately);
}

void ControlledUnit::CastMove(const Ref<MoveInfo>& move, bool overrideCurrentMove, bool forceGrounded, bool castWarning) {
  m_ctroScript->moves.CastMove(move, overrideCurrentMove, forceGrounded, castWarning);
}

// Both lookups need a move set, unlike the cool-down and use-count tests below, which answer false
// without one.
Ref<MoveInfo> ControlledUnit::GetMove(const std::string& name) const { return moveSetScript()->GetMove(name); }
Ref<MoveInfo> ControlledUnit::GetMove(int nameHashCode) const { return moveSetScript()->GetMove(nameHashCode); }
bool ControlledUnit::HasEnoughCD(const std::string& name) const { return moveSetScript() && moveSetScript()->HasEnoughCD(name); }
bool ControlledUnit::HasEnoughTimes(const std::string& name) const { return moveSetScript() && moveSetScript()->HasEnoughTimes(name); }

// Tests against the first attack target only, or against no opponent if there is no target. An
// unknown name gives false.
bool ControlledUnit::ValidateMoveExecution(const std::string& name) {
  const Ref<MoveInfo> move = GetMove(name);
  const StageObjects targets = GetAttackTarget();
  return move && ValidateMoveExecution(move, targets.empty() ? nullptr : targets.front());
}

bool ControlledUnit::ValidateMoveExecution(const Ref<MoveInfo>& move, const Ref<StageObject>& opponent) {
  return moveSetScript() && moveSetScript()->ValidateMoveExecution(move, opponent);
}

// Judges the info passed in, which need not be this unit's own. The check is static, so it works
// without a move set.
bool ControlledUnit::ValidadeConditionRequiredMoveInfo(const PlayerConditions& conditions, const Ref<CharacterInfo>& info) {
  return MoveSetScript::ValidadeConditionRequiredMoveInfo(conditions, info);
}

// The unit's own flag is stored first and holds even without a controller. The controller gets a
// copy and is enabled only while the unit isn't pinned.
void ControlledUnit::isFixed(bool pinned) {
  m_isFixed = pinned;
  const Ref<CharacterController> controller = characterController();
  if (!controller) return;
  controller->m_isFixed = pinned;
  controller->enable(!pinned);
}

// Without physics a unit has spent no time in the air, and below it also counts as not frozen.
float ControlledUnit::airTime() const { return physicsScript() ? physicsScript()->airTime : 0; }
bool ControlledUnit::freeze() const { return physicsScript() && physicsScript()->freeze(); }

// Does nothing without characterInfo: the unit's own hit can have removed the unit before it is pushed back.
void ControlledUnit::AddForce(Vec3 force) {
  if (characterInfo && physicsScript()) physicsScript()->AddForce(force);
}

// Has the same characterInfo test as AddForce, for the same reason.
void ControlledUnit::ResetForces(bool horizontal, bool vertical) {
  if (characterInfo && physicsScript()) physicsScript()->ResetForces(horizontal, vertical);
}

// This and the next call need physics, and the setters for position and rotation need a character
// controller; none of them tests for it.
bool ControlledUnit::IsGrounded() const { return physicsScript()->IsGrounded(); }
void ControlledUnit::ForceGrounded() { physicsScript()->ForceGrounded(); }
// Goes through the character controller instead of moving the scene object directly, so the body
// used for collisions is placed too.
void ControlledUnit::SetPosition(Vec3 to) { characterController()->SetPosition(to); }
void ControlledUnit::SetPositionAndRotation(Vec3 position, Quat rotation) {
  characterController()->SetPositionAndRotation(position, rotation);
}
float ControlledUnit::BodyRadius() const {
  return characterController() ? characterController()->CharacterRadius() : StageObject::BodyRadius();
}

// The controller turns first; then the model's view is refreshed, so the model doesn't keep the
// old facing until a later update. A unit without a model controller skips the refresh.
void ControlledUnit::SetRotation(Quat to) {
  characterController()->SetRotation(to);
  if (const Ref<ModelController> model = mecanimControl()->modelController) model->UpdateModelView();
}

// The five physical values share one rule: characterInfo's own if there is one, otherwise the
// StageObject default. They don't need the physics component.
float ControlledUnit::friction_C() const { return characterInfo ? characterInfo->physics.friction_C : StageObject::friction_C(); }
float ControlledUnit::weight() const { return characterInfo ? characterInfo->physics.weight : StageObject::weight(); }
float ControlledUnit::simulatedMass() const { return characterInfo ? characterInfo->physics.simulatedMass : StageObject::simulatedMass(); }
float ControlledUnit::airResistance_S() const {
  return characterInfo ? characterInfo->physics.airResistance_S : StageObject::airResistance_S();
}
float ControlledUnit::airResistance_C() const {
  return characterInfo ? characterInfo->physics.airResistance_C : StageObject::airResistance_C();
}
// Without characterInfo, using a move and landing a hit count as 0, whatever the amount passed in.
float ControlledUnit::GetMoveGaugeUsage(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeUsage(gauge) : 0; }
float ControlledUnit::GetMoveGaugeHit(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeHit(gauge) : 0; }
// Here and for being hurt, the amount passes through unchanged without characterInfo: 10 stays 10,
// where the two calls above would give 0.
float ControlledUnit::GetMoveGaugeKill(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeKill(gauge) : gauge; }
float ControlledUnit::GetMoveGaugeHurt(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeHurt(gauge) : gauge; }

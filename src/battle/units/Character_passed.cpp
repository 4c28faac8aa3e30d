// What the battle asks of any stage object, a fighter passes on to the component that knows.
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

// Either source is enough: the fighter's own flag, or the control script's state. This getter and
// those after it also work before SetComponent or Initialize has set the control script; they then
// answer with no move, standing, resting, not blocking or the base class's value.
bool Character::IsInvincable() const { return isInvincable || (m_ctroScript && m_ctroScript->isInvincable()); }
Ref<MoveInfo> Character::currentMove() const { return m_ctroScript ? m_ctroScript->currentMove : nullptr; }
std::string Character::currentMoveName() const { return m_ctroScript ? m_ctroScript->currentMoveName : StageObject::currentMoveName(); }
Ref<MoveInfo> Character::currentDiedMove() const { return m_ctroScript ? m_ctroScript->currentDiedMoveInfo : nullptr; }
float Character::lastMoveCD() const { return m_ctroScript ? m_ctroScript->lastMoveCD : StageObject::lastMoveCD(); }
PossibleStates Character::currentState() const { return m_ctroScript ? m_ctroScript->currentState : PossibleStates::Stand; }
SubStates Character::currentSubState() const { return m_ctroScript ? m_ctroScript->currentSubState : SubStates::Resting; }
Ref<PullIn> Character::activePullIn() const { return m_ctroScript ? m_ctroScript->activePullIn : nullptr; }
bool Character::isBlocking() const { return m_ctroScript && m_ctroScript->isBlocking; }
bool Character::blockStunned() const { return m_ctroScript && m_ctroScript->blockStunned; }
float Character::potentialParry() const { return m_ctroScript ? m_ctroScript->potentialParry : 0; }

// Without a control script the name goes to the base class, where the getter looks too. It is not
// carried over here once the script arrives.
void Character::currentMoveName(const std::string& name) {
  if (m_ctroScript) m_ctroScript->currentMoveName = name;
  else StageObject::currentMoveName(name);
}

// Unlike the move name, this value has no place in the base class to go to: without a control
// script it is dropped. The same holds for the sub-state and the pull-in below.
void Character::currentDiedMove(const Ref<MoveInfo>& move) {
  if (m_ctroScript) m_ctroScript->currentDiedMoveInfo = move;
}

void Character::currentSubState(SubStates state) {
  if (m_ctroScript) m_ctroScript->currentSubState = state;
}

void Character::activePullIn(const Ref<PullIn>& pullIn) {
  if (m_ctroScript) m_ctroScript->activePullIn = pullIn;
}

// From here on, calls go to the control script without a check, so they may be made only after
// SetComponent or Initialize. The getters above are the ones to use on a fighter that may not be
// set up.
BasicMoveReference Character::CurrentBasicMove() const { return m_ctroScript->currentBasicMove; }
float Character::NormalizedDistance() const { return m_ctroScript->normalizedDistance; }
float Character::NormalizedJumpArc() const { return m_ctroScript->normalizedJumpArc; }
int Character::comboAttack() const { return m_ctroScript->comboAttack(); }
void Character::comboAttack(int hits) { m_ctroScript->comboAttack(hits); }
float Character::StunTime1() const { return m_ctroScript->stunTime1; }
void Character::StunTime1(float seconds) { m_ctroScript->stunTime1 = seconds; }
float Character::StunTime2() const { return m_ctroScript->stunTime2; }
void Character::StunTime2(float seconds) { m_ctroScript->stunTime2 = seconds; }
float Character::RealStunTime() const { return m_ctroScript->realStunTime(); }
bool Character::ValidateHit(const Ref<Hit>& hit) { return m_ctroScript->ValidateHit(hit); }
void Character::GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) { m_ctroScript->GetHit(fromAttack, data); }
bool Character::TestBlockStances(HitType hitType) { return m_ctroScript->TestBlockStances(hitType); }
bool Character::TestParryStances(HitType hitType) { return m_ctroScript->TestParryStances(hitType); }
float Character::GetHitAnimationSpeed(HitStrengh strength) const { return m_ctroScript->GetHitAnimationSpeed(strength); }
float Character::GetHitFreezingTime(HitStrengh strength) const { return m_ctroScript->GetHitFreezingTime(strength); }
// A fighter without hit boxes answers space::nowhere, which is a marker and not a place. Callers
// must test for it before they measure a distance or put an effect there.
Vec3 Character::GetPosition(BodyPart bodyPart) const { return hitBoxesScript() ? hitBoxesScript()->GetPosition(bodyPart) : space::nowhere; }
Ref<SceneObject> Character::GetTransform(BodyPart bodyPart) const {
  return hitBoxesScript() ? hitBoxesScript()->GetTransform(bodyPart) : nullptr;
}
void Character::KillCurrentMove() { m_ctroScript->KillCurrentMove(); }
void Character::AddGauge(const Ref<MoveInfo>& move, float gauge) { m_ctroScript->AddGauge(move, gauge); }
void Character::AddRage(float value) { m_ctroScript->AddRage(value); }
void Character::Rotate(Quat by) { m_ctroScript->Rotate(by); }
void Character::Move(Vec3 move) { m_ctroScript->Move(move); }
bool Character::CanControlMovement() const { return m_ctroScript->CanControlMovement(); }
bool Character::CanControlRotation() const { return m_ctroScript->CanControlRotation(); }
void Character::DoKill(const Ref<Object>& killer, bool immediately) { m_ctroScript->DoKill(cast<BattleStageObject>(killer), immediately); }

void Character::CastMove(const Ref<MoveInfo>& move, bool overrideCurrentMove, bool forceGrounded, bool castWarning) {
  m_ctroScript->CastMove(move, overrideCurrentMove, forceGrounded, castWarning);
}

// Both lookups need the move set to be there, whereas the two checks below answer "no" without it.
Ref<MoveInfo> Character::GetMove(const std::string& name) const { return moveSetScript()->GetMove(name); }
Ref<MoveInfo> Character::GetMove(int nameHashCode) const { return moveSetScript()->GetMove(nameHashCode); }
bool Character::HasEnoughCD(const std::string& name) const { return moveSetScript() && moveSetScript()->HasEnoughCD(name); }
bool Character::HasEnoughTimes(const std::string& name) const { return moveSetScript() && moveSetScript()->HasEnoughTimes(name); }

// Tests the move against the first attack target only: with three targets the other two play no
// part, and with none the opponent is null. An unknown move name gives false.
bool Character::ValidateMoveExecution(const std::string& name) {
  const Ref<MoveInfo> move = GetMove(name);
  const StageObjects targets = GetAttackTarget();
  return move && ValidateMoveExecution(move, targets.empty() ? nullptr : targets.front());
}

// A fighter without a move set can execute nothing, so the answer is false and not an error.
bool Character::ValidateMoveExecution(const Ref<MoveInfo>& move, const Ref<StageObject>& opponent) {
  return moveSetScript() && moveSetScript()->ValidateMoveExecution(move, opponent);
}

// Judges the info that is passed in, which may belong to another fighter, and not this one's own
// characterInfo.
bool Character::ValidadeConditionRequiredMoveInfo(const PlayerConditions& conditions, const Ref<CharacterInfo>& info) {
  return MoveSetScript::ValidadeConditionRequiredMoveInfo(conditions, info);
}

// The flag is stored before the controller is looked for, so it is kept even if there is none.
// InitializeData calls this again with the stored flag, and a controller that has come in the
// meantime then gets it.
void Character::isFixed(bool pinned) {
  m_isFixed = pinned;
  const Ref<CharacterController> controller = characterController();
  if (!controller) return;
  controller->m_isFixed = pinned;
  // A pinned fighter has its controller switched off altogether, and freeing it switches the
  // controller on again.
  controller->enable(!pinned);
}

// Without a physics script a fighter counts as on the ground for 0 s of air time and as not
// frozen.
float Character::airTime() const { return physicsScript() ? physicsScript()->airTime : 0; }
bool Character::freeze() const { return physicsScript() && physicsScript()->freeze(); }

// His own blow may have ended him before it throws him back.
void Character::AddForce(Vec3 force) {
  // ClearCharacterData sets characterInfo to null but leaves the physics script in place, so the
  // script alone does not show that the fighter is still in use. A force that comes too late is
  // dropped, and so is a reset below.
  if (characterInfo && physicsScript()) physicsScript()->AddForce(force);
}

void Character::ResetForces(bool horizontal, bool vertical) {
  if (characterInfo && physicsScript()) physicsScript()->ResetForces(horizontal, vertical);
}

// No check here, unlike the force calls above: the fighter must have a physics script.
bool Character::IsGrounded() const { return physicsScript()->IsGrounded(); }
void Character::ForceGrounded() { physicsScript()->ForceGrounded(); }
// Places the fighter through its controller and not by writing the transform, so a controller must
// exist. BodyRadius alone copes without one and falls back on the base class's radius.
void Character::SetPosition(Vec3 to) { characterController()->SetPosition(to); }
void Character::SetPositionAndRotation(Vec3 position, Quat rotation) { characterController()->SetPositionAndRotation(position, rotation); }
float Character::BodyRadius() const { return characterController() ? characterController()->CharacterRadius() : StageObject::BodyRadius(); }

// The controller turns first, and then the model's view is refreshed, so that it can follow the
// new rotation. A model controller is optional, but mecanimControl() must be there.
void Character::SetRotation(Quat to) {
  characterController()->SetRotation(to);
  if (const Ref<ModelController> model = mecanimControl()->modelController) model->UpdateModelView();
}

// These five values come from the fighter's own copy of its info, or from the base class while it
// has none. InitializePhysicsData copies them into the controller, so a change in
// characterInfo->physics does not by itself reach the controller until that runs again.
float Character::friction_C() const { return characterInfo ? characterInfo->physics.friction_C : StageObject::friction_C(); }
float Character::weight() const { return characterInfo ? characterInfo->physics.weight : StageObject::weight(); }
float Character::simulatedMass() const { return characterInfo ? characterInfo->physics.simulatedMass : StageObject::simulatedMass(); }
float Character::airResistance_S() const { return characterInfo ? characterInfo->physics.airResistance_S : StageObject::airResistance_S(); }
float Character::airResistance_C() const { return characterInfo ? characterInfo->physics.airResistance_C : StageObject::airResistance_C(); }
// Without info, using a move or landing a hit counts for 0.
float Character::GetMoveGaugeUsage(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeUsage(gauge) : 0; }
float Character::GetMoveGaugeHit(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeHit(gauge) : 0; }
// Without info, kills and hurts pass the gauge through unchanged: for a gauge of 10 they give 10,
// where the two above give 0.
float Character::GetMoveGaugeKill(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeKill(gauge) : gauge; }
float Character::GetMoveGaugeHurt(float gauge) const { return characterInfo ? characterInfo->GetMoveGaugeHurt(gauge) : gauge; }

// What a fighter's physics do in each step.
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/ground.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/motion/animator.h"

bool PhysicsScript::stunned() const { return m_ctroScript->currentSubState == SubStates::Stunned; }

// Hands the gathered pushes and the walk to the controller, clears them, and then treats the
// fighter as flying or grounded. An early return leaves verticalForce and horizontalForce as they
// are, so a push given during a freeze still waits when the freeze is over.
void PhysicsScript::ApplyForces(const Ref<MoveInfo>& move) {
  if (!running() || !actorController || freeze() || character->ignoreForce()) return;
  ControlsScript& controls = *m_ctroScript;
  actorController->airResistance_P = FightHub::config->airDensity;
  actorController->IsGravityEnabled = !(move ? controls.GetIgnoreGravity(move) : physicData().ignoreGravity);
  actorController->ignoreFriction = move && move->ignoreFriction;
  controls.normalizedJumpArc = jumpArc();
  weighGravity(move);

  if (controls.activePullIn) pullIn(move);
  else if (!(move && move->ignoreGravity) && verticalForce < 0 && IsGrounded() && !stunned()) verticalForce = 0;
  if (horizontalForce != Vec3() || verticalForce != 0) actorController->AddImpulse(horizontalForce + space::up * verticalForce);
  const Vec3 step = moveVelocity * controls.deltaTime;
  if (!controls.applyBasicMoveRootMotion || (move && MoveInfo::IsCanControlMovement(move))) actorController->RelativeMove(step);

  const bool walks = moveDirection.z != 0;
  // confirmLanding needs this step's push, so it is kept while the field is zeroed. Otherwise the
  // same push would be added again in the next step.
  const float push = std::exchange(verticalForce, 0);
  horizontalForce = {};
  resetMovement();
  if (isFloored(controls.currentState)) return;
  if (!IsGrounded()) return fly(move);
  controls.hits.isAirRecovering = false;
  // A nonzero verticalTotalForce means that a landing is due. While it is unconfirmed the walk
  // clip may still start, but when land returns false the current move goes on and no clip is
  // started.
  if (verticalTotalForce != 0 && confirmLanding(push) && !land()) return;
  if (walks) playWalk(move, step);
}

void PhysicsScript::DoCCtroUpdate(float deltaTime, bool isFixedUpdate) {
  if (!actorController) return;
  actorController->DoUpdate(deltaTime, isFixedUpdate);
  const Ref<PullIn> pull = m_ctroScript ? m_ctroScript->activePullIn : nullptr;
  // A pull along a direction has no point of arrival, so its end is left to drag and pullIn. Other
  // pulls are measured again here, because the controller has just been updated.
  if (!pull || pull->directionMove) return;
  if (space::distance(pull->position, actorController->Position()) <= pull->targetDistance || pull->durationTemp <= 0)
    m_ctroScript->activePullIn = nullptr;
}

float PhysicsScript::jumpArc() const {
  const float flown = actorController->FallDuration;
  if (airTime <= 0) return 1;
  if (airUpTime > 0 && flown < airUpTime) return 0.5f - flown / airUpTime;
  return (flown - airUpTime) / (airTime - airUpTime) + 0.5f;
}

// Sets how much gravity acts on the fighter. A move's curve can reduce it; a tenth of a second after the move it is normal again.
void PhysicsScript::weighGravity(const Ref<MoveInfo>& move) {
  const auto byCurve = [this] { return m_moveSetScript->animator ? m_moveSetScript->animator->GetFloat("GW") : 1; };
  float& weight = actorController->gravityWeight;
  if (!actorController->IsGravityEnabled) {
    weight = 0;
  } else if (move && move->useGravityByCurve) {
    weight = byCurve();
    if (weight < 1) _gravityWeightTime = -1;
  } else if (move || weight < 1) {
    // The first step after the curve stores the time and takes the curve's value once more. Later
    // steps mix towards 1 from the already mixed weight, so it rises faster than a straight line:
    // from 0.4, with steps of 0.02 seconds, it goes to 0.52 and then 0.712. If the stored time is
    // more than a tenth of a second old, as it can be after ignored gravity set the weight to 0,
    // the weight is 1 at once.
    if (_gravityWeightTime < 0) {
      _gravityWeightTime = loop.fixedTime;
      weight = byCurve();
    } else weight = mix(weight, 1.f, std::clamp(float(loop.fixedTime - _gravityWeightTime) / 0.1f, 0.f, 1.f));
  }
}

// --- pull-ins

void PhysicsScript::pullIn(const Ref<MoveInfo>& move) {
  const Ref<PullIn> pull = m_ctroScript->activePullIn;
  actorController->ignoreOtherController = true;
  // The direction is worked out once and then kept, so a fighter that passes the target is not
  // turned back.
  if (space::zero(pull->directionTemp)) pull->directionTemp = (pull->position - object().position()).unit();
  if (pull->delayTemp > 0) pull->delayTemp -= m_ctroScript->deltaTime;
  // drag isn't called until the delay has run out, and it starts in the very step that uses it up:
  // a delay of 0.03 with steps of 0.02 drags from the second step on.
  const bool arrived = pull->delayTemp <= 0 && drag(*pull);
  // A pull with lockMove ends with its move. A moveHash of 0 accepts whatever move is playing, but
  // still needs one.
  const bool outlived = pull->lockMove && (!move || (pull->moveHash && pull->moveHash != move->hashCode));
  if (arrived || outlived || (!pull->ignoreStun && !stunned())) m_ctroScript->activePullIn = nullptr;
}

// Moves the fighter one step along the pull. Returns true when the pull is over.
bool PhysicsScript::drag(PullIn& pull) {
  const Vec3 here = actorController->Position(), toTarget = pull.position - here;
  const float step = m_ctroScript->deltaTime * float(pull.speed);
  pull.durationTemp -= m_ctroScript->deltaTime;
  const bool lasts = pull.durationTemp > 0;
  // While time remains, a pull to a point follows the line from startPosition by the share of time
  // used: with a duration of 0.5 and 0.3 left, it is 0.4 of the way along. This is computed from
  // the start and not from here, so a step that fell short is made good by the next.
  Vec3 next = pull.position;
  if (pull.directionMove && lasts) next = here + pull.directionTemp * step;
  else if (lasts) next = mix(pull.startPosition, pull.position, std::clamp(1 - pull.durationTemp / pull.duration, 0.f, 1.f));
  else if (!pull.directionMove && step <= toTarget.length()) next = here + toTarget.unit() * step;
  if (pull.forceStand && !IsGrounded()) next = BattleUtility::GetGroundPoint(next, 10);
  actorController->Move(next - here);
  return !lasts || (!pull.directionMove && toTarget.length() <= pull.targetDistance);
}

// --- on the ground

// Returns whether the fighter has landed. A fighter that was in the air lands immediately; one that was pushed along the ground lands only
// after a few steps without a push.
bool PhysicsScript::confirmLanding(float push) {
  // Each unconfirmed call adds one, so a fighter that stayed on the ground lands on the fifth call
  // at the earliest, and later if it is still rising or being pushed. fly sets the count back to
  // 0.
  if (!actorController->PrevIsGrounded || (prevIsGroundTimes >= 4 && actorController->Velocity().y <= 0.001f && push == 0)) return true;
  ++prevIsGroundTimes;
  return false;
}

// Ends the flight. Returns false if the current move simply continues.
bool PhysicsScript::land() {
  verticalTotalForce = airTime = airUpTime = 0;
  prevIsGroundTimes = currentAirJumps = m_moveSetScript->totalAirMoves = 0;
  ControlsScript& controls = *m_ctroScript;
  // The times and counters above are reset even when the move continues; the state is left as it
  // was.
  if (!MoveInfo::IsInCancelableFrame(controls.moves.currentMove) && controls.moves.currentMove->hitAnimationOverride) return false;
  if (!stunned()) {
    if (controls.currentState >= PossibleStates::StraightJump) controls.currentState = PossibleStates::Stand;
    return true;
  }
  if (!controls.isDead()) {
    const SubKnockdownOptions& options = FightHub::config->knockDownOptions.air;
    controls.hits.stunTime2 = options.knockedOutTime + options.standUpTime;
    m_moveSetScript->PlayBasicMove(m_moveSetScript->basicMoves->idle);
  }
  controls.currentState = PossibleStates::Down;
  return true;
}

void PhysicsScript::playWalk(const Ref<MoveInfo>& move, Vec3 step) {
  const ControlsScript& controls = *m_ctroScript;
  if (stunned() || controls.isBlocking || controls.blockStunned || !MoveInfo::IsInCancelableFrame(move)) return;
  if (isTakingOff || isLanding || controls.currentState != PossibleStates::Stand) return;
  const Ref<BasicMoveInfo> walk = m_moveSetScript->basicMoves->moveForward;
  if (!walk || m_moveSetScript->IsBasicMovePlaying(walk)) return;
  // ApplyForces has already moved the fighter by this step, so it is taken back here. Otherwise
  // the walk would count twice when the clip adds its own movement.
  if (!controls.applyBasicMoveRootMotion && walk->applyRootMotion) actorController->RelativeMove(-step);  // the clip moves the fighter
  m_moveSetScript->PlayBasicMove(walk);
}

// --- in the air

void PhysicsScript::fly(const Ref<MoveInfo>& move) {
  prevIsGroundTimes = 0;
  PossibleStates& state = m_ctroScript->currentState;
  const float rise = actorController->Velocity().y, height = actorController->maxtGroundDistance, step = m_ctroScript->deltaTime;
  const bool thrown = stunned() && MoveInfo::IsInCancelableFrame(move);
  if (thrown && rise > 0) {
    const float up = GetCurrentAirUpTime();
    playThrown(up != 0 ? up : 0.02f, 1e-4f);
  } else if (thrown && rise <= -1e-4f && height > actorController->MaxStepHeight()) {
    actorController->ignoreOtherController = true;
    if (playThrown(std::max(GetCurrentAirFallTime() - step, step), -1e-4f) && state == PossibleStates::Stand)
      state = PossibleStates::StraightJump;
  }
  if (state == PossibleStates::Stand && height > 2 * actorController->MaxStepHeight()) {  // the fighter has walked off a ledge
    state = PossibleStates::StraightJump;
    // With a value of 0, ApplyForces would skip the landing check, and land would not bring the
    // state back to Stand.
    if (verticalTotalForce == 0) verticalTotalForce = 0.001f;
  }
}

// Plays the flinch, stretched to these seconds. Returns false if it is playing already. `mark` replaces a verticalTotalForce of 0, so that
// the next contact with the ground counts as a landing.
bool PhysicsScript::playThrown(float seconds, float mark) {
  const Ref<BasicMoveInfo> flinch = m_moveSetScript->basicMoves->getHitHigh;
  // This comes before any change, since fly can call in every step of a throw and the clip must
  // not be restarted each time.
  if (!flinch || m_moveSetScript->IsBasicMovePlaying(flinch)) return false;
  if (verticalTotalForce == 0) verticalTotalForce = mark;
  m_ctroScript->moves.KillCurrentMove();
  // A clip of length 0.6 that has to fill 0.3 seconds gets speed 2. The division needs seconds
  // above 0, which fly ensures by its lower limits.
  BasicPlay how;
  if (flinch->autoSpeed)
    how = {.autoSpeed = BasicPlay::NormalizedSpeed, .speed = m_moveSetScript->GetAnimationLengh(flinch->name) / seconds};
  m_moveSetScript->PlayBasicMove(flinch, how);
  return true;
}

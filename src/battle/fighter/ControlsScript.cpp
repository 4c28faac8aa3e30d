// A fighter's set-up, step, resting and input.
#include "battle/fighter/ControlsScript.h"

#include "battle/buffs/BuffController.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/moves/inputs.h"
#include "battle/objects/space.h"
#include "battle/records/CharacterBattleData.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "engine/core/space.h"
#include "engine/world/camera.h"
#include "engine/world/material.h"
#include "framework/Util.h"
#include "stage/models/MecanimControl.h"
#include "stage/models/ModelController.h"

// Ties a fighter's components together and advances them one step at a time. SetComponent and
// Initialize have to run first, since the step uses the move set and physics they prepare.
// DoFixedUpdate then resolves the stored move, turns buttons into a newly stored move and axes
// into movement, falls back to idle when nothing else claims the body, reads the current move, and
// ends with physics, stun and freeze. The step and its helpers share moves, currentState and
// currentSubState, which together decide whether he may walk, turn or rest.
DESCRIBE("ControlsScript", ControlsScript, void, NetRPC_PlayIdle, NetRPC_PlayIdle2, NetRPC_ResolveMoveSetMove,
         NetRPC_KillCurrentMovePlayBasicMove);

// A character assigned beforehand is kept. The hit boxes are the one component looked up without
// being added, so users of m_hitBoxesScript have to test it for null.
void ControlsScript::SetComponent() {
  if (!character) character = object().get<Character>();
  m_physicsScript = object().getOrAdd<PhysicsScript>();
  m_moveSetScript = object().getOrAdd<MoveSetScript>();
  m_hitBoxesScript = object().get<HitBoxesScript>();
  fightHubController = object().getOrAdd<FightHubController>();
}

void ControlsScript::Initialize() {
  SetComponent();
  if (m_hitBoxesScript) {
    // The hit boxes need to know their owner before CreateHitBox builds them.
    m_hitBoxesScript->stageObject = character;
    m_hitBoxesScript->CreateHitBox(character);
  }
  if (m_physicsScript) m_physicsScript->Initialize();
  m_moveSetScript->Initialize();
  // Comes after the move set's own set-up, because listenToClips subscribes only if a
  // mecanimControl exists by then.
  listenToClips();
}

void ControlsScript::listenToClips() {
  if (m_moveSetScript->mecanimControl)
    m_moveSetScript->mecanimControl->OnAnimationDataUpdate.addOnce(this, &ControlsScript::readCurrentMove);
}

void ControlsScript::ResetData() {
  // Stops waiting routines before anything is cleared, so that one left over from the last battle,
  // such as a death, can't resume and act on the renewed fighter.
  stopRoutines();
  moves.drop();
  dying.currentDiedMoveInfo = nullptr;
  activePullIn = nullptr;
  hits.reset();
  afkTimer = 0;
  isMoving = lastFreeze = false;
  ResetData(true);
  hits.forgetHits();
}

void ControlsScript::ResetData(bool) {
  blockStunned = false;
  hits.stunTime1 = hits.comboDamage = hits.comboHitDamage = 0;
  hits.comboHits = hits.airJuggleHits = 0;
  moves.previousvMoveName.clear();
  dying.isDead(false);
  currentState = PossibleStates::Stand;
  currentSubState = SubStates::Resting;
  // Take-off, landing and weight belong to physics, so a fighter without a controller is finished
  // here.
  if (!controller()) return;
  m_physicsScript->isTakingOff = m_physicsScript->isLanding = false;
  if (characterInfo()) m_physicsScript->ResetWeight();
}

// Forgets who listens to the moves and hits, so anyone who wants to hear of later ones must
// subscribe again. The death mark, stun time and combo counts aren't set here; ResetData does
// that.
void ControlsScript::ClearControlsScriptData() {
  hits.currentHit = nullptr;
  moves.KillStoredRunMove();
  moves.KillCurrentRunMove();
  currentState = PossibleStates::Stand;
  currentSubState = SubStates::Resting;
  moves.dropListeners();
  hits.OnHurt.clear();
  hits.OnHit.clear();
}

void ControlsScript::onDisable() {
  // A character that keeps its state can be switched off and on again in the middle of a move. For
  // the others both the stored and the current move end here.
  if (character && character->keepStateOnDisable) return;
  moves.KillStoredRunMove();
  moves.KillCurrentRunMove();
  moves.dropListeners();
}

void ControlsScript::onDestroy() {
  hits.currentHit = nullptr;
  moves.drop();
}

// --- access to the fighter's parts and values

Ref<CharacterInfo> ControlsScript::characterInfo() const { return character ? character->characterInfo : nullptr; }
Ref<CharacterController> ControlsScript::controller() const { return m_physicsScript ? m_physicsScript->actorController : nullptr; }
// Without a controller he counts as standing on the ground. ValidateHit then asks for groundHit,
// and guarding needs no permission for the air.
bool ControlsScript::grounded() const { return !controller() || m_physicsScript->IsGrounded(); }
bool ControlsScript::frozen() const { return m_physicsScript && m_physicsScript->freeze(); }
bool ControlsScript::ignoreCollisionMass2() const { return character && character->ignoreCollisionMass2; }
bool ControlsScript::realIgnoreCollisionMass() const { return character && character->realIgnoreCollisionMass(); }
float ControlsScript::movementScale() const { return character ? character->movementScale() : 1; }
float ControlsScript::rotateScale() const { return character ? character->rotateScale() : 1; }
float ControlsScript::currentRotateSpeed() const { return character ? character->currentRotateSpeed() : 18000; }

void ControlsScript::ignoreCollisionMass2(bool ignore) {
  if (character) character->ignoreCollisionMass2 = ignore;
}

void ControlsScript::movementScale(float to) {
  if (character) character->movementScale(to);
}

void ControlsScript::rotateScale(float to) {
  if (character) character->rotateScale(to);
}

// The fighter's own flag can only switch root motion on: true wins over a move that says false,
// while false leaves the choice to the move, or to the basic move's flag when no move is given.
bool ControlsScript::GetRealApplyRootMotion(const Ref<MoveInfo>& move) const {
  return applyRootMotion || (move ? move->applyRootMotion : applyBasicMoveRootMotion);
}

bool ControlsScript::GetIgnoreGravity(const Ref<MoveInfo>& move) const {
  // Unlike applyRootMotion, a set value wins both ways, so false forces gravity on. The fallback
  // is worked out even when it isn't used, so characterInfo() must exist whenever move is null.
  return ignoreGravity.value_or(move ? move->ignoreGravity : characterInfo()->physics.ignoreGravity);
}

void ControlsScript::HideHitBoxes(bool hide) {
  if (m_hitBoxesScript) m_hitBoxesScript->HideHitBoxes(hide);
}

void ControlsScript::HideHitBoxes(const std::vector<Ref<HitBox>>& boxes, bool hide) { HitBoxesScript::HideHitBoxes(boxes, hide); }

// --- the step

void ControlsScript::DoFixedUpdate(float seconds) {
  // translateInputs dereferences the config, so no step may run before there is one.
  if (!FightHub::config) return;
  // Kept in the fighter because the parry countdown, regeneration, idle timer and hit reset read
  // it instead of taking a parameter.
  deltaTime = seconds;
  hits.comboAttack();
  // Takes up what was stored until now. A button read in the next call stores its move after this,
  // so that move waits for a later ResolveMove.
  moves.ResolveMove();
  translateInputs(fightHubController);
  if (character->buff->canMovement) followRootMotion();
  // Comes after the input, so that a movement begun in this step already keeps him from falling
  // back to idle.
  if (!isMoving && mayReturnToIdle()) PlayIdle();
  playRestingClips();
  countDownParry();

  m_moveSetScript->UpdateCurrentBasicMove();
  ReadMove(moves.currentMove);
  if (!characterInfo()) return;  // an effect of the move has removed the fighter from the battle

  regenerate();
  // Set before ApplyForces, so that this step's movement goes by the current collision setting and
  // not by that of the step before.
  controller()->ignoreOtherController = realIgnoreCollisionMass();
  m_physicsScript->ApplyForces(moves.currentMove);
  hits.ApplyStun();
  // Comes last, so that a freeze begun anywhere in this step stops the clip in the same step.
  ProcessFreeze();
}

void ControlsScript::followRootMotion() {
  // Only a clip that carries the fighter along moves him here, and in that case he needs a
  // controller.
  if (!realApplyRootMotion()) return;
  controller()->Move(m_moveSetScript->GetDeltaPosition());
  controller()->Rotate(m_moveSetScript->GetDeltaRotation());
}

void ControlsScript::playClipOf(const Ref<MoveInfo>& move, float blendingTime) {
  MoveSetScript& moveSet = *m_moveSetScript;
  // A missing clip is logged but doesn't stop the method. Moves with isLoopInit are exempt from
  // the report.
  if (!move->isLoopInit && !moveSet.AnimationExists(move->moveName)) logError("Animation for move '" + move->moveName + "' not found!");
  // Set before the clip starts, so that it doesn't begin with the root motion setting of the
  // previous one.
  moveSet.mecanimControl->applyRootMotion = GetRealApplyRootMotion(move);
  // The clip can start partway through: overrideStartupFrame is converted to a normalized time for
  // it.
  moveSet.PlayAnimation(move->moveName, blendingTime, MoveSetScript::GetAnimationNormalizedTime(move->overrideStartupFrame, move));
  moveSet.SetAnimationSpeed(move->moveName, move->animationSpeed);
}

// Stops at zero: with 0.03 seconds left and steps of 0.02 it goes to 0.01 and then to 0, not to
// -0.01.
void ControlsScript::countDownParry() { potentialParry = std::max(0.f, potentialParry - deltaTime); }

// The rates are per second: a gaugeRecover of 3 adds 0.06 in a step of 0.02 seconds. It needs
// characterInfo(), which is why the step calls it only after its check.
void ControlsScript::regenerate() {
  const Ref<CharacterInfo> info = characterInfo();
  AddGauge(nullptr, info->gaugeRecover * deltaTime);
  AddRage(info->rageRecover * deltaTime);
  if (info->characterBattleData) info->characterBattleData->SetFall(currentState);
}

// A negative gain spends gauge, and the result never drops below zero: 10 with a gain of -30 would
// be -20 and is stored as 0.
void ControlsScript::AddGauge(const Ref<MoveInfo>& moveInfo, float gaugeGain) {
  float gauge = character->GetCurrentGaugePointsPublic(moveInfo) + gaugeGain;
  if (gauge <= 0) gauge = 0;
  else if (gauge >= character->GetGaugePointsPublic(moveInfo)) gauge = character->gaugePointsMax();
  character->SetCurrentGaugePointsPublic(moveInfo, gauge);
}

void ControlsScript::RefillGauge() { AddGauge(nullptr, character->gaugePointsMax()); }

void ControlsScript::AddRage(float rage) {
  // Held between 0 and ragePoint(): with a limit of 100, 95 plus 10 gives 100, and 5 minus 10
  // gives 0.
  character->currentRagePoint(std::max(0.f, std::min(character->currentRagePoint() + rage, float(character->ragePoint()))));
}

void ControlsScript::ProcessFreeze() {
  // The clip's speed is written only when the freeze changes. As the two flags differ past this
  // line, flipping lastFreeze makes them equal again.
  if (character->freeze() == lastFreeze) return;
  lastFreeze = !lastFreeze;
  m_moveSetScript->mecanimControl->SetFreezeSpeed(lastFreeze ? 0 : 1);
}

void ControlsScript::PausePlayAnimation(bool pause, float animSpeed) {
  // A pause without a positive speed uses 0.00001 instead of 0. The clip then looks still, as one
  // second of it would take 100,000 seconds, but its speed stays above zero.
  if (pause) m_moveSetScript->SetAnimationSpeed(animSpeed > 0 ? animSpeed : 0.00001f);
  else m_moveSetScript->RestoreAnimationSpeed();
}

void ControlsScript::HighlightOn(const Ref<SceneObject>& target, bool on) {
  // Gives back the earlier materials before lighting anything. Otherwise a second call would save
  // the highlight as the renderer's own material, and the real ones would be lost.
  for (const auto& [renderer, own] : std::exchange(unlit, {}))
    if (renderer) renderer->materials = own;
  if (!on || !target) return;
  const auto lit = make<Material>();
  lit->shader = "VertexLit";
  lit->SetColor("_Color", FightHub::config->blockOptions.parryColor);
  // One lit material is shared by all renderers below the target. It replaces each one's whole
  // list, and the old list goes into unlit for the next call.
  for (const Ref<Visible>& renderer : target->allBelow<Visible>()) unlit.emplace_back(renderer, std::exchange(renderer->materials, {lit}));
}

// --- resting

bool ControlsScript::mayReturnToIdle() const {
  // In these cases something else owns the pose. PlayIdle would end the move and set Stand and
  // Resting, and so cut a crouch or a stun short.
  if (moves.currentMove || frozen() || isDead() || currentSubState == SubStates::Stunned || currentState == PossibleStates::Crouch)
    return false;
  if (blockStunned || isBlocking) return false;
  const PhysicsScript& physics = *m_physicsScript;
  if (!physics.IsGrounded() || physics.IsMoving() || physics.isTakingOff || physics.isLanding) return false;
  // An idle clip that is already running isn't started again, and a straight fall may finish
  // first.
  if (m_moveSetScript->IsAnimationPlaying(BasicMoves::IDLE) || m_moveSetScript->IsAnimationPlaying(BasicMoves::FALLSTRAIGHT)) return false;
  return IsAxisRested(fightHubController);
}

void ControlsScript::playResting(const Ref<BasicMoveInfo>& basicMove) {
  moves.KillCurrentRunMove();
  m_moveSetScript->PlayBasicMove(basicMove);
  currentState = PossibleStates::Stand;
  currentSubState = SubStates::Resting;
  // With AutoBlock, resting is enough to be ready to block, without any input. The flag is only
  // raised here; nothing in this method lowers it.
  const bool autoBlock = FightHub::config && FightHub::config->blockOptions.blockType == BlockType::AutoBlock;
  if (autoBlock && m_moveSetScript->basicMoves->blockEnabled) potentialBlock = true;
}
void ControlsScript::PlayIdle() { playResting(m_moveSetScript->basicMoves->idle); }
void ControlsScript::PlayMoving() { playResting(m_moveSetScript->basicMoves->moveing); }
void ControlsScript::PlayMoveEnd() { playResting(m_moveSetScript->basicMoves->moveEnd); }

// Unlike PlayIdle, it leaves the current move and both states as they are and only changes the
// clip.
void ControlsScript::PlayIdle2(int clipNum) {
  m_moveSetScript->PlayBasicMove(m_moveSetScript->basicMoves->idle, {.clipName = "idle_" + text(clipNum), .replay = false});
}

void ControlsScript::playRestingClips() {
  const bool locked = FightHub::config && (FightHub::config->lockInputs || FightHub::config->lockMovements);
  const bool waits = !locked && !frozen() && m_moveSetScript->IsAnimationPlaying(BasicMoves::IDLE);
  // Counts unbroken idling only: a lock, a freeze or another clip sets it back to 0. With an
  // interval of 5 seconds and steps of 0.02, a variation comes after about 250 steps.
  afkTimer = waits ? afkTimer + deltaTime : 0;
  if (!waits || afkTimer < m_moveSetScript->basicMoves->idle->restingClipInterval) return;
  afkTimer = 0;
  const int clipNum = 2 + randomBelow(4);  // doesn't use the battle's dice, as the waiting time depends on how long loading took
  // The draw gives idle_2 to idle_5. If he lacks that clip, nothing plays and the whole interval
  // runs again, since the timer is already back at 0.
  if (m_moveSetScript->AnimationExists("idle_" + text(clipNum))) PlayIdle2(clipNum);
}

// --- input

bool ControlsScript::IsAxisRested(const Ref<AbstractInputController>& inputs) const {
  // A held axis can't move him while he is floored or movement is locked, so it counts as
  // released. Otherwise holding it would keep him out of idle during the lock.
  if (isFloored(currentState) || (FightHub::config && FightHub::config->lockMovements)) return true;
  return std::ranges::none_of(inputs->inputReferences, [&](const Ref<InputReferences>& input) {
    return input->inputType != InputType::Button && inputs->GetAxisRaw(input) != 0;
  });
}

// Reads the inputs in their order. Once a button has found a move, the rest do nothing.
void ControlsScript::translateInputs(const Ref<AbstractInputController>& inputs) {
  const GlobalInfo& options = *FightHub::config;
  // Locked inputs still let the axes through if the round allows movement; the buttons are then
  // skipped in the loop.
  if (isDead() || options.lockMovements || (options.lockInputs && !options.roundOptions.allowMovement)) return;
  const PhysicsData& physics = characterInfo()->physics;
  // Walking waits until each axis that he uses has been read, so that a diagonal is one movement.
  // With both in use, a 1 on FB alone sends nothing; once LR also gives 1, (1, 0, 1) is sent once.
  bool awaitsFB = physics.useHorizontalAxisFB, awaitsLR = physics.useHorizontalAxisLR, moved = false;
  horizontalAxis = {};
  for (const Ref<InputReferences>& input : inputs->inputReferences) {
    switch (input->inputType) {
      case InputType::Button:
        // A button that finds no move lets the remaining inputs be read.
        if (!options.lockInputs && input->tempDoButtonDown && testMoveExecution(input->engineRelatedButton, InputState::Press)) return;
        continue;
      case InputType::HorizontalAxisFB:
        horizontalAxis.z = input->tempAxisRaw;
        awaitsFB = false;
        break;
      case InputType::HorizontalAxisLR:
        horizontalAxis.x = input->tempAxisRaw;
        awaitsLR = false;
        break;
      case InputType::RotateAxis:
        if (input->tempAxisRaw != 0 && CanControlRotation()) m_physicsScript->Rotate(input->tempAxisRaw);
        break;
      case InputType::VerticalAxis: break;
    }
    if (moved || awaitsFB || awaitsLR || horizontalAxis == Vec3()) continue;
    // Set even if he may not walk, so that the question is asked once per step and later inputs
    // don't send the same vector again.
    moved = true;
    if (CanControlMovement()) m_physicsScript->InputMove(horizontalAxis, false);
  }
}

Ref<MoveInfo> ControlsScript::testMoveExecution(ButtonPress button, InputState inputState) {
  return testMoveExecution(std::vector{button}, inputState);
}

Ref<MoveInfo> ControlsScript::testMoveExecution(const std::vector<ButtonPress>& buttons, InputState inputState) {
  // If nothing fits, a move stored earlier stays in place with its remaining time.
  const Ref<MoveInfo> move = m_moveSetScript->GetMove(buttons, moves.currentMove, inputState);
  if (!move) return nullptr;
  moves.SetStoredMove(move);
  // The move is only stored here, not started. Each one found gets the full buffer time anew.
  moves.storedMoveTime = FightHub::config->bufferTime();
  return move;
}

bool ControlsScript::mayAct(bool inWindow) const {
  if (!character->buff->canMovement || isDead() || isBlocking || blockStunned || currentSubState == SubStates::Stunned) return false;
  if (m_physicsScript && (frozen() || m_physicsScript->isTakingOff || m_physicsScript->isLanding)) return false;
  // With a cancelable move he must be standing, whatever inWindow says: a crouching fighter gets
  // false. In the middle of any other move, only the window counts.
  return MoveInfo::IsInCancelableFrame(moves.currentMove) ? currentState == PossibleStates::Stand : inWindow;
}

bool ControlsScript::CanControlMovement() const {
  const Ref<BasicMoves>& basicMoves = m_moveSetScript->basicMoves;
  return basicMoves && basicMoves->moveEnabled && mayAct(MoveInfo::IsCanControlMovement(moves.currentMove));
}

// Turning has a window of its own in the move, so a move can allow turning while it forbids
// walking, or the reverse.
bool ControlsScript::CanControlRotation() const {
  const Ref<BasicMoves>& basicMoves = m_moveSetScript->basicMoves;
  return basicMoves && basicMoves->rotateEnable && !characterInfo()->physics.stopRotate &&
         mayAct(MoveInfo::IsCanControlRotation(moves.currentMove));
}

void ControlsScript::Move(Vec3 velocity) {
  if (CanControlMovement()) m_physicsScript->Move(velocity, false, false);
}

void ControlsScript::Rotate(Quat rotation) {
  if (CanControlRotation()) m_physicsScript->Rotate(rotation);
}

// Doesn't ask CanControlRotation as Rotate does, so it turns even a stunned fighter. False means
// only that there was no target.
bool ControlsScript::RotateToTarget(const Ref<SceneObject>& target) {
  if (!target) return false;
  const Vec3 way = space::flat(target->position() - character->position());
  character->SetRotation(BattleUtility::GetRotation2D(BattleUtility::GetMoveCameraRotation(), character->rotation(), way));
  if (const auto model = object().getBelow<ModelController>()) model->UpdateModelView();
  return true;
}

// --- for calls from another player's client, not used yet

void ControlsScript::NetRPC_ResolveMoveSetMove(int moveId, int startFrame) {
  // A move that is already stored is used as it is, and moveId then serves only for the error
  // text.
  if (!moves.storedMove) moves.storedMove = MoveSetScript::InstantiateMove(nullptr, m_moveSetScript->GetMove(roomNetString(moveId)));
  if (!moves.storedMove) return logError(format("{0}: move {1} is Invalid", object().name, moveId));
  // Start frame, current frame and tick are set together, so that the clip and the move's own
  // count begin at the same place.
  moves.storedMove->overrideStartupFrame = moves.storedMove->currentFrame = startFrame;
  moves.storedMove->currentTick = float(startFrame);
  moves.ResolveMoveSetMove();
}

void ControlsScript::NetRPC_KillCurrentMovePlayBasicMove(BasicMoveReference reference) {
  moves.KillCurrentMove();
  m_moveSetScript->PlayBasicMove(m_moveSetScript->GetBasicAnimationInfo(reference));
}

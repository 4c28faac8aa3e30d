// A move's way: stored, current, started, read, ended.
#include "battle/buffs/BuffController.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/movement/CharacterController.h"
#include "battle/movement/PhysicsScript.h"
#include "battle/moves/FightHub.h"
#include "battle/moves/MoveReader.h"
#include "battle/moves/MoveSetScript.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "battle/objects/messages.h"
#include "battle/records/CharacterInfo.h"
#include "battle/units/Character.h"
#include "framework/FixedMirrorManager.h"
#include "stage/models/MecanimControl.h"

// Its listeners hear it this once; whoever is added meanwhile waits for the next time.
static void raiseOnce(ControlsScript::MoveEvent& event, const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move) {
  const ControlsScript::MoveEvent listeners = std::move(event);
  listeners(info, move);
}

// --- stored

void ControlsScript::SetStoredMove(Ref<MoveInfo> move) {
  // exchange puts the new move in place before the old one is judged. The old one is destroyed
  // unless it was stored again or is still running as currentMove; a running move is destroyed by
  // KillCurrentRunMove when it ends.
  const Ref<MoveInfo> before = std::exchange(storedMove, move);
  if (before && before != move && before != currentMove) before->TryDestroy(1, false);
}

void ControlsScript::KillStoredRunMove() { ControlsScript::SetStoredMove(nullptr); }

// One step of the waiting move: it ages, expires or is replaced by a follow-up of the current
// move, and starts once the current move may be cancelled, it is fresh enough and its stance
// conditions hold. When one of these last three fails it stays stored and is tried again next
// step.
void ControlsScript::ResolveMove() {
  if (frozen()) return;
  const GlobalInfo& options = *FightHub::config;
  storedMoveTime = std::max(0.f, storedMoveTime - deltaTime);
  // The expired move goes before the follow-up is asked for, so a follow-up can take its place in
  // this same step, with a whole bufferTime ahead of it.
  if (storedMoveTime <= 0 && options.executionBufferType != ExecutionBufferType::NoBuffer) SetStoredMove(nullptr);
  if (currentMove && !storedMove) {
    SetStoredMove(m_moveSetScript->GetNextMove(currentMove));
    storedMoveTime = options.bufferTime();
  }
  if (!storedMove || !MoveInfo::IsInCancelableFrame(currentMove)) return;
  constexpr float rounding = 1e-4f;  // a step may last exactly the two frames in which it is fresh
  // With executionBufferTime 10 at 60 fps the limit is 8/60, about 0.133 s. A move stored with
  // 10/60 s is therefore fresh while no more than two frames have gone by.
  const bool fresh = storedMoveTime + rounding >= float(options.executionBufferTime - 2) / float(options.fps);
  // Under AnyMove an older stored move may still start; under the other types it has to be fresh.
  if (!fresh && options.executionBufferType != ExecutionBufferType::AnyMove) return;
  if (!MoveSetScript::ValidateMoveStances(storedMove->selfConditions, character)) return;
  startAtLink();
  ResolveMoveSetMove();
}

// Needs a stored move, which ResolveMove has checked. The loop does not stop at a match, so the
// last fitting link decides; a nextMoveStartupFrame of 1 gives startup frame 0.
void ControlsScript::startAtLink() {
  if (!currentMove) return;
  for (const FrameLink& link : currentMove->frameLinks)
    if ((link.cancelable || link.counterCancelable) && m_moveSetScript->SearchMove(storedMove->moveName, link.linkableMoves))
      storedMove->overrideStartupFrame = link.nextMoveStartupFrame - 1;
}

void ControlsScript::ResolveMoveSetMove() {
  // storedMove is still set while the old move ends, and restoreBody relies on that to hand the
  // locked targets on. If the stored move is the current one, this call merely clears its effects
  // and SetMove rearms it when it can loop.
  KillCurrentMove();
  if (storedMove) SetMove(storedMove);
  // A plain assignment is enough here: the move now lives on as currentMove and must not be
  // destroyed.
  storedMove = nullptr;
  storedMoveTime = 0;
}

void ControlsScript::NetRPC_ResolveMoveSetMove(int moveId, int startFrame) {
  // A move that is already stored is used as it is; moveId is looked up when there is none.
  if (!storedMove) storedMove = MoveSetScript::InstantiateMove(nullptr, m_moveSetScript->GetMove(roomNetString(moveId)));
  if (!storedMove) return logError(format("{0}: move {1} is Invalid", object().name, moveId));
  // startMove copies overrideStartupFrame into currentFrame and currentTick, so it is this field
  // that makes the move begin at startFrame.
  storedMove->overrideStartupFrame = storedMove->currentFrame = startFrame;
  storedMove->currentTick = float(startFrame);
  ResolveMoveSetMove();
}

// Runs a copy of the given move, so frame counters and flags change on the copy. It either
// replaces the current move at once or waits in storage. An unknown name is merely logged and the
// cast goes on.
void ControlsScript::CastMove(Ref<MoveInfo> move, bool overrideCurrentMove, bool forceGrounded, bool castWarning) {
  if (!move) return;
  if (castWarning && !m_moveSetScript->HasMove(move->moveName))
    logError("Move '" + move->moveName + "' could not be found under this character's move set.");
  const Ref<MoveInfo> copy = MoveSetScript::InstantiateMove(nullptr, move);
  if (overrideCurrentMove) SetMoveToMove(copy);
  else {
    SetStoredMove(copy);
    storedMoveTime = HitTaker::forGood;  // until the present move may be cancelled
  }
  if (forceGrounded && m_physicsScript) m_physicsScript->ForceGrounded();
}

// --- current

void ControlsScript::SetMove(Ref<MoveInfo> move) {
  // Setting the same looping move again begins another round: it is rearmed in place, with no exit
  // and no destruction.
  if (move && move == currentMove && move->canLoopMove) MoveReader::rearm(*move);
  // KillCurrentRunMove itself calls SetMove(nullptr). The test for a non-null move keeps that
  // inner call from ending the move a second time.
  if (move && currentMove && move != currentMove) KillCurrentRunMove();
  currentMove = move;
  currentMoveName = move ? move->moveName : "";
  // Comes before the return for null, so that ending a move brings the body parts back to their
  // default visibility.
  showBodyParts(move);
  if (!move) return;

  // From here on the fields are left alone when the move is null, so lastMoveCD and
  // previousvMoveName still tell of the last real move after it has ended.
  lastMoveCD = move->cdOnUsage;
  previousvMoveName = move->moveName;
  currentBasicMove = BasicMoveReference::None;
  // The aim serves one move: it is taken out even if it turns out to be for another name or the
  // move has a position already, and so cannot leak into a later move.
  const std::optional<MovePosition> aim = std::exchange(character->currentMovePosition, std::nullopt);
  if (aim && !move->movePosition && aim->moveName == move->moveName) move->movePosition = aim;
  move->fightRoleVo = character->FightRoleVo();
  if (!move->fightRoleVo) return;
  if (const Ref<SkillData> skill = move->fightRoleVo->skills.find(move->CurrentDataID1())) move->skillData = skill;
}

// Sets each part to its default, then lets the move's changes for frame 0 override it; of several
// for the same part the last one wins. With a null move the defaults remain.
void ControlsScript::showBodyParts(const Ref<MoveInfo>& move) {
  if (!m_hitBoxesScript) return;
  for (const Ref<HitBox>& box : m_hitBoxesScript->triggerBoxes) {
    // A box placed on the fighter's own object is passed over, since setActive(false) there would
    // switch off the whole fighter and not one part.
    if (!box || box->bodyPart == BodyPart::none || !box->position || box->position.get() == &object()) continue;
    bool visible = box->defaultVisibility;
    if (move)
      for (BodyPartVisibilityChange& change : move->bodyPartVisibilityChanges) {
        if (change.bodyPart != box->bodyPart || change.castingFrame != 0) continue;
        visible = change.visible;
        change.casted = true;
      }
    box->position->setActive(visible);
  }
}

// Puts a move in at once, past the buffer. If the current move is also the stored one,
// KillCurrentMove leaves it in place, and SetMove then ends it through KillCurrentRunMove.
void ControlsScript::SetMoveToMove(Ref<MoveInfo> move) {
  if (!move) return;
  if (storedMove == move && move != currentMove) storedMove = nullptr;  // it waits no longer
  if (move == currentMove) MoveReader::clearEffects(*move);             // another round of a loop
  else KillCurrentMove();
  SetMove(move);
  move->currentFrame = 0;
  move->currentTick = 0;
}
void ControlsScript::SetMoveToAppear() { SetMoveToMove(m_moveSetScript->GetAppear()); }
void ControlsScript::SetMoveToIntro() { SetMoveToMove(m_moveSetScript->GetIntro()); }
void ControlsScript::SetMoveToOutro() { SetMoveToMove(m_moveSetScript->GetOutro()); }
void ControlsScript::SetMoveToSubstitution() { SetMoveToMove(m_moveSetScript->GetSubstitution()); }
void ControlsScript::SetMoveToVictory() { SetMoveToMove(m_moveSetScript->GetVictory()); }
void ControlsScript::SetMoveToFailure() { SetMoveToMove(m_moveSetScript->GetFailure()); }
void ControlsScript::SetMoveToMoing() { SetMoveToMove(m_moveSetScript->GetMoving()); }
void ControlsScript::SetMoveToMoveEnd() { SetMoveToMove(m_moveSetScript->GetMoveEnd()); }

// --- started

void ControlsScript::ReadMove(Ref<MoveInfo> move) {
  // Both scales go back to 1 at each reading, so a scale set by an earlier frame does not outlast
  // it unless it is set again.
  movementScale(1);
  rotateScale(1);
  if (!move) return noticeNextState();
  // A move not yet started is started and read in the same step; startMove returning false means
  // that it was refused or replaced.
  if (move->isInit || startMove(move)) ReadMoveAfterAnimatorDataUpdate(move, m_moveSetScript->GetCurrentAnimationData());
}

// Without a move, a changed animator state is what wakes those who wait for the next state. The
// new hash is stored in the same expression, so one change is told once.
void ControlsScript::noticeNextState() {
  const int state = m_moveSetScript->GetCurrentAnimatorStateInfo(0).fullPathHash;
  if (std::exchange(lastStateHash, state) != state) raiseOnce(OnNextStateEnter, characterInfo(), nullptr);
}

// Checks the costs, lets listeners have their say, then starts the clip and the counters. True
// means that the move is still current and ready to be read.
bool ControlsScript::startMove(const Ref<MoveInfo>& move) {
  MoveSetScript& moveSet = *m_moveSetScript;
  // Cooldown, gauge and uses are checked at the start and not when the move is stored, as they may
  // change while it waits.
  if (!moveSet.HasEnoughCD(move->moveName) || !moveSet.HasEnoughGauge(move) || !moveSet.HasEnoughTimes(move->moveName)) {
    KillCurrentMove();
    return false;
  }
  OnMoveBeforeEnter(characterInfo(), move);
  // A listener or a buff may put another move in place, so currentMove is compared again after
  // each of the two calls.
  if (currentMove == move) character->buff->BeforeUseSkill(move->moveName);
  if (currentMove != move) return false;

  if (controller() && grounded()) m_physicsScript->isTakingOff = m_physicsScript->isLanding = false;
  if (isJump(currentState)) ++moveSet.totalAirMoves;
  playClipOf(move, move->overrideBlendingIn ? move->blendingIn : characterInfo()->blendingTime);
  move->currentFrame = move->overrideStartupFrame;
  move->currentTick = float(move->overrideStartupFrame);
  move->animationSpeedTemp = move->animationSpeed;
  if (move->overrideBlendingOut) moveSet.overrideNextBlendingValue = move->blendingOut;
  // Further rounds of a loop are not paid for: isLoopInit skips the gauge cost.
  if (!move->isLoopInit) AddGauge(move, -character->GetMoveGaugeUsage(float(move->gaugeUsage)));
  move->isInit = true;
  ReadMoveInitState();
  return true;
}

void ControlsScript::playClipOf(const Ref<MoveInfo>& move, float blendingTime) {
  MoveSetScript& moveSet = *m_moveSetScript;
  if (!move->isLoopInit && !moveSet.AnimationExists(move->moveName)) logError("Animation for move '" + move->moveName + "' not found!");
  moveSet.mecanimControl->applyRootMotion = GetRealApplyRootMotion(move);
  // The clip is entered at the point that matches the startup frame, so picture and frame counter
  // begin together.
  moveSet.PlayAnimation(move->moveName, blendingTime, MoveSetScript::GetAnimationNormalizedTime(move->overrideStartupFrame, move));
  moveSet.SetAnimationSpeed(move->moveName, move->animationSpeed);
}

// Ends the stagger but leaves the stun times running. With the substate no longer Stunned and
// blockStunned false, ApplyStun will finish them through ReleaseStun2, which does not disturb a
// running move.
void ControlsScript::ReadMoveInitState() {
  if (currentSubState == SubStates::Stunned) currentSubState = SubStates::Resting;
  blockStunned = hits.isAirRecovering = false;
  hits.currentHit = nullptr;
  hits.currentHitAnimation.clear();
  hits.standUpOverride = StandUpOptions::None;
  ReleaseAllowPushBack();
  if (controller()) m_physicsScript->ResetWeight();
  if (grounded()) currentState = PossibleStates::Stand;
  HideHitBoxes(false);
}

// --- read

void ControlsScript::ReadMoveAfterAnimatorDataUpdate(Ref<MoveInfo> move, const Ref<AnimationData>& data) {
  if (!move || !move->isInit || !data) return;
  // Another clip is playing. If the move had been entered, it has lost its clip and ends; if not,
  // the animator may not have switched yet, so it waits.
  if (data->clipName != move->moveName) {
    if (move->isInMove) KillCurrentMove();
    return;
  }
  // The same tick is not read twice, or its effects would be cast again while the clip stands
  // still.
  if (move->lastTick == data->currentTick) return;
  move->lastTick = move->currentTick = data->currentTick;
  move->currentFrame = data->currentFrame;
  const bool clipStopped =
      data->wrapMode == WrapMode::Once && data->timesPlayed > 0;  // rounding may leave it a hair short of its last frame
  // With 30 total frames and a clip that stopped at 29, the frame becomes 30, and the check at the
  // end of readFrame can end the move.
  if (clipStopped) move->currentFrame = std::max(move->currentFrame, move->totalFrames);
  readFrame(move, true);
}

// Reads one frame in a fixed order. Listeners, buffs and the reader may end the move on the way,
// hence the repeated ended() checks before more is done with it.
void ControlsScript::readFrame(const Ref<MoveInfo>& move, bool followsClip) {
  MoveReader reader(character, move, deltaTime);
  if (move->gaugeReduce) AddGauge(nullptr, -deltaTime * float(move->gaugeReduce));
  // Remembered before enterMove sets isInMove, because the targets are announced further down,
  // once lockTargets has run.
  const bool first = !move->isInMove;
  if (first) enterMove(move);
  if (reader.ended()) return;

  potentialParry = 0;
  potentialBlock = false;
  reader.framePart();
  reader.control();
  if (followsClip) character->buff->OnMoveUpdate(character, move);
  OnMoveUpdate(characterInfo(), move);
  OnCurrentMoveUpdate(characterInfo(), move);
  if (reader.ended()) return;

  reader.lockTargets();
  if (first) announceTargets();
  if (const Ref<StageObject> target = reader.targetToFace()) RotateToTarget(&target->object());
  if (followsClip) readSpeedKeys(move);
  reader.slowMotion(m_moveSetScript->animator);
  reader.cameras(m_moveSetScript->animator);
  reader.backgrounds();
  reader.projectiles();
  if (reader.ended()) return;

  reader.particles();
  reader.shakes();
  reader.forces();
  reader.visibility();
  reader.sounds();
  for (StanceChange& change : move->stanceChanges)
    if (change.casts(move->currentFrame)) m_moveSetScript->ChangeMoveStances(change.newStance);
  reader.overrideOpponent();
  reader.invincibility(controller());
  if (reader.pushBack(controller())) ReleaseAllowPushBack();
  reader.links();
  reader.hits();
  reader.buffs();
  if (!reader.ended() && move->currentFrame >= move->totalFrames) KillCurrentMove();
}

void ControlsScript::enterMove(const Ref<MoveInfo>& move) {
  const Ref<CharacterInfo> info = characterInfo();
  // Set before the listeners are called, so the move already counts as entered for them.
  move->isInMove = true;
  info->UseMove(move->moveName);
  info->CollectSkillData(move);
  OnMoveEnter(info, move);
  raiseOnce(OnNextMoveEnter, info, move);
  raiseOnce(OnNextStateEnter, info, move);
}

void ControlsScript::announceTargets() {
  if (character->m_targetController->currentAttackLockTargets.empty()) return;
  const auto told = make<MoveStepMessage>();
  told->unit = character;
  told->deltaTime = deltaTime;
  messages.send(ConstUtility::MESSAGEATTACROTATE, told);
}

// Each key already reached sets the speed, so the last one in the list holds. Keys at frame 0 with
// 1 and frame 10 with 0.5 give an animationSpeed of 1.2 the value 0.6 at frame 12.
void ControlsScript::readSpeedKeys(const Ref<MoveInfo>& move) {
  if (move->fixedSpeed || frozen()) return;
  for (const AnimSpeedKeyFrame& key : move->animSpeedKeyFrame)
    if (move->currentFrame >= key.castingFrame && actsFor(key.activeType, *character)) m_moveSetScript->SetAnimationSpeed(move->animationSpeed * key.speed);
}

// --- ended

void ControlsScript::KillCurrentMove(const Ref<StageObject>& from) {
  if (!currentMove) {
    if (hits.realStunTime() > 0 && isFloored(currentState)) currentState = PossibleStates::Stand;
    return;
  }
  // The same move waits for another round, so it stays current and merely loses its effects.
  if (storedMove == currentMove) return MoveReader::clearEffects(*currentMove);
  // Read now, because after the next call currentMove is null and the move may be destroyed.
  const StandUpOptions standUp = currentMove->standUpOptions;
  KillCurrentRunMove(from);
  // When he is hit out of his move, the way he gets up comes from that move: an option other than
  // None lays him down, None sets a floored fighter on his feet.
  if (hits.realStunTime() <= 0) return;
  hits.standUpOverride = standUp;
  if (standUp != StandUpOptions::None) currentState = PossibleStates::Down;
  else if (isFloored(currentState)) currentState = PossibleStates::Stand;
}

void ControlsScript::KillCurrentRunMove(const Ref<StageObject>& from) {
  // This reference keeps the move alive through SetMove(nullptr) and the cleaning after it.
  const Ref<MoveInfo> move = currentMove;
  if (!move) return;
  if (storedMove == move) storedMove = nullptr;
  // If a listener ends the same move, the inner call finds leavingMove equal to it, skips the
  // events and does the cleaning. The outer call then sees another currentMove and returns, so
  // nothing is cleaned twice.
  if (std::exchange(leavingMove, move) != move) {  // a listener may end it as well, or set the next
    OnMoveExit(characterInfo(), move);
    raiseOnce(OnCurrentMoveExit, characterInfo(), move);
    if (currentMove != move) return;
  }
  leavingMove = nullptr;
  OnCurrentMoveUpdate.clear();
  MoveReader::clearEffects(*move);
  if (character) restoreBody(*move);
  const BlockType block = FightHub::config ? FightHub::config->blockOptions.blockType : BlockType::None;
  if (from && (block == BlockType::HoldBack || block == BlockType::AutoBlock)) from->CheckBlocking(false);

  SetMove(nullptr);
  ReleaseCam();
  MoveReader::removeBuffs(*move);
  move->currentFrame = 0;
  move->currentTick = 0;
  // Destroyed last, after its effects, buffs and counters have been dealt with.
  move->TryDestroy(1, false);
}

void ControlsScript::restoreBody(MoveInfo& move) {
  ReleaseAllowPushBack();
  rotateScale(1);
  movementScale(1);
  ignoreCollisionMass2(false);
  if (m_hitBoxesScript) {
    m_hitBoxesScript->activeHurtBoxes.clear();
    m_hitBoxesScript->blockableArea = nullptr;
  }
  // exchange clears the flag while reading it, so a layer is restored just once and just when this
  // move was ignoring it.
  for (InvincibleBodyParts& window : move.invincibleBodyParts)
    if (std::exchange(window.ignoringLayer, false) && controller()) controller()->IgnoreColliderLayer(window.ignoreColliderLayer, false);
  if (const Ref<TargetController>& targets = character->m_targetController) {
    targets->lastAttackLockTargets = storedMove ? targets->currentAttackLockTargets : TagMarks();  // the next move may go on with them
    targets->currentAttackLockTargets.clear();
  }
}

void ControlsScript::NetRPC_KillCurrentMovePlayBasicMove(BasicMoveReference reference) {
  KillCurrentMove();
  m_moveSetScript->PlayBasicMove(m_moveSetScript->GetBasicAnimationInfo(reference));
}

// Goes back to the values in the character's record, whatever a move had set on the body.
void ControlsScript::ReleaseAllowPushBack() {
  const Ref<CharacterController> body = controller();
  const Ref<CharacterInfo> info = characterInfo();
  if (!body || !info) return;
  body->AllowPushback = info->physics.allowPushBack;
  body->AllowOtherPushBack = info->physics.allowOtherPushBack;
  body->PushBackWeights = info->physics.pushBackWeights;
}

void ControlsScript::ReleaseCam() {
  // The mirror is reset only if the camera reports that it really was released from this object.
  if (!InGameCameraManager::IsValid() || !InGameCameraManager::I()->ResetCameraCinematic(&object())) return;
  if (FixedMirrorManager::IsValid()) FixedMirrorManager::I()->ResetFixedMirror(&object(), m_moveSetScript->animator);
}

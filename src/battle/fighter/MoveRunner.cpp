/*
 * Takes a fighter through one move at a time. A stored move waits until the current one can be
 * cancelled, then ResolveMove ends the old one and puts the new one in its place. ReadMove starts
 * it at the first reading and afterwards follows the clip's ticks into readFrame, which applies
 * each frame in a fixed order. Apart from drop, endings go through KillCurrentRunMove, which
 * raises the exit events and gives body, targets and camera back. Listeners may end or replace a
 * move while it is being handled, so the code checks the current move again after calling them.
 */
#include "battle/fighter/MoveRunner.h"

#include "battle/buffs/BuffController.h"
#include "battle/camera/InGameCameraManager.h"
#include "battle/fighter/ControlsScript.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/moves.h"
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

// Raises the event and drops its listeners. Those added meanwhile stay for the next time.
static void raiseOnce(MoveRunner::MoveEvent& event, const Ref<CharacterInfo>& info, const Ref<MoveInfo>& move) {
  const MoveRunner::MoveEvent listeners = std::move(event);
  listeners(info, move);
}

// --- the stored move

void MoveRunner::SetStoredMove(Ref<MoveInfo> move) {
  // The replaced move is destroyed, unless it is also the current one and still running, or is
  // just being stored again.
  const Ref<MoveInfo> before = std::exchange(storedMove, move);
  if (before && before != move && before != currentMove) before->TryDestroy(1, false);
}

void MoveRunner::ResolveMove() {
  if (me.frozen()) return;
  const GlobalInfo& options = *FightHub::config;
  storedMoveTime = std::max(0.f, storedMoveTime - me.deltaTime);
  // A stored move whose time has run out is dropped here, except without a buffer, where the time
  // doesn't remove it.
  if (storedMoveTime <= 0 && options.executionBufferType != ExecutionBufferType::NoBuffer) SetStoredMove(nullptr);
  // With nothing stored, the current move may name its own successor, which gets the full buffer
  // time.
  if (currentMove && !storedMove) {
    SetStoredMove(me.m_moveSetScript->GetNextMove(currentMove));
    storedMoveTime = options.bufferTime();
  }
  if (!storedMove || !MoveInfo::IsInCancelableFrame(currentMove)) return;
  constexpr float rounding = 1e-4f;  // a stored move is fresh for two frames. That can be exactly one step, so rounding mustn't decide
  // With a buffer of 12 frames at 60 fps, the move is fresh while at least 10/60 s remain. An
  // older one starts only if the buffer accepts any move.
  const bool fresh = storedMoveTime + rounding >= float(options.executionBufferTime - 2) / float(options.fps);
  if (!fresh && options.executionBufferType != ExecutionBufferType::AnyMove) return;
  // A move that doesn't fit the stance stays stored, and is tried again until its time runs out.
  if (!MoveSetScript::ValidateMoveStances(storedMove->selfConditions, me.character)) return;
  // Needs the links of the current move, so it must run before that move is ended.
  startAtLink();
  ResolveMoveSetMove();
}

// Lets the stored move begin in the middle if a link asks for it: a link to frame 5 stores 4,
// which startMove takes as the first frame. If several open links lead to the move, the last one
// counts.
void MoveRunner::startAtLink() {
  if (!currentMove) return;
  for (const FrameLink& link : currentMove->frameLinks)
    if ((link.cancelable || link.counterCancelable) && me.m_moveSetScript->SearchMove(storedMove->moveName, link.linkableMoves))
      storedMove->overrideStartupFrame = link.nextMoveStartupFrame - 1;
}

// The old move ends while the new one is still stored, because restoreBody then keeps the locked
// targets for it. The stored move is checked only afterwards, since exit listeners may have
// changed it.
void MoveRunner::ResolveMoveSetMove() {
  KillCurrentMove();
  if (storedMove) SetMove(storedMove);
  storedMove = nullptr;
  storedMoveTime = 0;
}

void MoveRunner::CastMove(Ref<MoveInfo> move, bool overrideCurrentMove, bool forceGrounded, bool castWarning) {
  if (!move) return;
  // An unknown move is only logged, and is cast all the same.
  if (castWarning && !me.m_moveSetScript->HasMove(move->moveName))
    logError("Move '" + move->moveName + "' could not be found under this character's move set.");
  // Frames and flags are written into a move while it runs, so a copy is used and the given move
  // stays as it was.
  const Ref<MoveInfo> copy = MoveSetScript::InstantiateMove(nullptr, move);
  if (overrideCurrentMove) SetMoveToMove(copy);
  else {
    SetStoredMove(copy);
    storedMoveTime = HitTaker::forGood;  // it waits until the current move can be cancelled
  }
  if (forceGrounded && me.m_physicsScript) me.m_physicsScript->ForceGrounded();
}

// --- the current move

void MoveRunner::SetMove(Ref<MoveInfo> move) {
  // The same move set again is a loop and only has to be made ready once more. A different one
  // first ends the current move, with its exit events.
  if (move && move == currentMove && move->canLoopMove) MoveReader::rearm(*move);
  if (move && currentMove && move != currentMove) KillCurrentRunMove();
  currentMove = move;
  currentMoveName = move ? move->moveName : "";
  showBodyParts(move);
  if (!move) return;

  lastMoveCD = move->cdOnUsage;
  previousvMoveName = move->moveName;
  me.currentBasicMove = BasicMoveReference::None;
  // The aim is taken from the character even if it doesn't fit, so it can't reach a later move. It
  // is used only if the names match and the move has no position yet.
  const std::optional<MovePosition> aim = std::exchange(me.character->currentMovePosition, std::nullopt);
  if (aim && !move->movePosition && aim->moveName == move->moveName) move->movePosition = aim;
  move->fightRoleVo = me.character->FightRoleVo();
  if (!move->fightRoleVo) return;
  // If the role has no skill for this id, the move keeps the skill data it already has.
  if (const Ref<SkillData> skill = move->fightRoleVo->skills.find(move->CurrentDataID1())) move->skillData = skill;
}

void MoveRunner::showBodyParts(const Ref<MoveInfo>& move) {
  if (!me.m_hitBoxesScript) return;
  for (const Ref<HitBox>& box : me.m_hitBoxesScript->triggerBoxes) {
    // A box can sit on the fighter's own object. Hiding that would switch off the whole fighter,
    // so it is skipped.
    if (!box || box->bodyPart == BodyPart::none || !box->position || box->position.get() == &me.object()) continue;
    bool visible = box->defaultVisibility;
    if (move)
      for (BodyPartVisibilityChange& change : move->bodyPartVisibilityChanges) {
        // Only changes for frame 0 are applied here, and they are marked as cast. If several
        // concern the same part, the last one decides.
        if (change.bodyPart != box->bodyPart || change.castingFrame != 0) continue;
        visible = change.visible;
        change.casted = true;
      }
    box->position->setActive(visible);
  }
}

// Starts a move at once, without asking for the stance or a cancelable frame. A null move changes
// nothing, so the current move goes on if the move set has none to offer.
void MoveRunner::SetMoveToMove(Ref<MoveInfo> move) {
  if (!move) return;
  if (storedMove == move && move != currentMove) storedMove = nullptr;  // it starts now
  if (move == currentMove) MoveReader::clearEffects(*move);             // the move loops, and begins again
  else KillCurrentMove();
  SetMove(move);
  move->currentFrame = 0;
  move->currentTick = 0;
}
void MoveRunner::SetMoveToAppear() { SetMoveToMove(me.m_moveSetScript->GetAppear()); }
void MoveRunner::SetMoveToIntro() { SetMoveToMove(me.m_moveSetScript->GetIntro()); }
void MoveRunner::SetMoveToOutro() { SetMoveToMove(me.m_moveSetScript->GetOutro()); }
void MoveRunner::SetMoveToSubstitution() { SetMoveToMove(me.m_moveSetScript->GetSubstitution()); }
void MoveRunner::SetMoveToVictory() { SetMoveToMove(me.m_moveSetScript->GetVictory()); }
void MoveRunner::SetMoveToFailure() { SetMoveToMove(me.m_moveSetScript->GetFailure()); }
void MoveRunner::SetMoveToMoing() { SetMoveToMove(me.m_moveSetScript->GetMoving()); }
void MoveRunner::SetMoveToMoveEnd() { SetMoveToMove(me.m_moveSetScript->GetMoveEnd()); }

// --- starting a move

void MoveRunner::ReadMove(Ref<MoveInfo> move) {
  // Both scales go back to 1 before each reading, so that a scale from an earlier frame doesn't
  // stay.
  me.movementScale(1);
  me.rotateScale(1);
  if (!move) return noticeNextState();
  // A move that starts successfully is read in the same step. After a failed start there is
  // nothing to read.
  if (move->isInit || startMove(move)) ReadMoveAfterAnimatorDataUpdate(move, me.m_moveSetScript->GetCurrentAnimationData());
}

void MoveRunner::noticeNextState() {
  // Without a move, a changed animator state is what triggers the one-time listeners, and they get
  // a null move. While moves run, enterMove triggers them.
  const int state = me.m_moveSetScript->GetCurrentAnimatorStateInfo(0).fullPathHash;
  if (std::exchange(lastStateHash, state) != state) raiseOnce(OnNextStateEnter, me.characterInfo(), nullptr);
}

bool MoveRunner::startMove(const Ref<MoveInfo>& move) {
  MoveSetScript& moveSet = *me.m_moveSetScript;
  // A move that lacks its cool-down, gauge or number of uses is ended before any listener hears of
  // it or any cost is paid.
  if (!moveSet.HasEnoughCD(move->moveName) || !moveSet.HasEnoughGauge(move) || !moveSet.HasEnoughTimes(move->moveName)) {
    KillCurrentMove();
    return false;
  }
  OnMoveBeforeEnter(me.characterInfo(), move);
  // The listeners just called may have ended or replaced the move, so the buffs hear of it only if
  // it is still current. They can do the same, hence the second check.
  if (currentMove == move) me.character->buff->BeforeUseSkill(move->moveName);
  if (currentMove != move) return false;

  if (me.controller() && me.grounded()) me.m_physicsScript->isTakingOff = me.m_physicsScript->isLanding = false;
  if (isJump(me.currentState)) ++moveSet.totalAirMoves;
  me.playClipOf(move, move->overrideBlendingIn ? move->blendingIn : me.characterInfo()->blendingTime);
  // Normally the start, or the frame that startAtLink has stored. Frame and tick must agree.
  move->currentFrame = move->overrideStartupFrame;
  move->currentTick = float(move->overrideStartupFrame);
  move->animationSpeedTemp = move->animationSpeed;
  if (move->overrideBlendingOut) moveSet.overrideNextBlendingValue = move->blendingOut;
  // The cost is added as a negative gauge. A move marked as isLoopInit doesn't pay.
  if (!move->isLoopInit) me.AddGauge(move, -me.character->GetMoveGaugeUsage(float(move->gaugeUsage)));
  // From now on ReadMove goes straight to the frames and doesn't start or charge the move again.
  move->isInit = true;
  ReadMoveInitState();
  return true;
}

// Removes the marks of a stun so that the move can act. The stun times stay: ApplyStun counts them
// down and ends them with ReleaseStun2, which leaves a running move alone.
void MoveRunner::ReadMoveInitState() {
  if (me.currentSubState == SubStates::Stunned) me.currentSubState = SubStates::Resting;
  me.blockStunned = me.hits.isAirRecovering = false;
  me.hits.currentHit = nullptr;
  me.hits.currentHitAnimation.clear();
  me.hits.standUpOverride = StandUpOptions::None;
  ReleaseAllowPushBack();
  if (me.controller()) me.m_physicsScript->ResetWeight();
  if (me.grounded()) me.currentState = PossibleStates::Stand;
  me.HideHitBoxes(false);
}

// --- reading a move's frames

void MoveRunner::ReadMoveAfterAnimatorDataUpdate(Ref<MoveInfo> move, const Ref<AnimationData>& data) {
  if (!move || !move->isInit || !data) return;
  // Another clip is playing. If frames of this move were already read, it was pushed aside and
  // ends. Otherwise its clip hasn't begun yet, and the move waits.
  if (data->clipName != move->moveName) {
    if (move->isInMove) KillCurrentMove();
    return;
  }
  // A tick that was already read is skipped, or its effects would be cast twice while the clip
  // stands still.
  if (move->lastTick == data->currentTick) return;
  move->lastTick = move->currentTick = data->currentTick;
  move->currentFrame = data->currentFrame;
  const bool clipStopped =
      data->wrapMode == WrapMode::Once && data->timesPlayed > 0;  // because of rounding, the clip can stop just before the last frame
  // If a clip of 30 frames stops at 29, the frame is raised to 30, and readFrame can end the move.
  if (clipStopped) move->currentFrame = std::max(move->currentFrame, move->totalFrames);
  readFrame(move, true);
}

void MoveRunner::readFrame(const Ref<MoveInfo>& move, bool followsClip) {
  MoveReader reader(me.character, move, me.deltaTime);
  // The drain is given per second: 30 at a step of 1/60 s takes 0.5.
  if (move->gaugeReduce) me.AddGauge(nullptr, -me.deltaTime * float(move->gaugeReduce));
  // Must be noted before enterMove, which sets isInMove.
  const bool first = !move->isInMove;
  if (first) enterMove(move);
  // The enter events may have ended the move. The same question is repeated after later steps that
  // can do so.
  if (reader.ended()) return;

  // Blocking and parrying hold for one frame only, and the reading below has to grant them anew.
  me.potentialParry = 0;
  me.potentialBlock = false;
  reader.framePart();
  reader.control();
  // Buffs and speed keys belong to readings that follow a clip, and are skipped when the frames
  // are counted by hand.
  if (followsClip) me.character->buff->OnMoveUpdate(me.character, move);
  OnMoveUpdate(me.characterInfo(), move);
  OnCurrentMoveUpdate(me.characterInfo(), move);
  if (reader.ended()) return;

  reader.lockTargets();
  // Comes after the locking, so the message finds the targets of this first frame.
  if (first) announceTargets();
  if (const Ref<StageObject> target = reader.targetToFace()) me.RotateToTarget(&target->object());
  if (followsClip) readSpeedKeys(move);
  reader.slowMotion(me.m_moveSetScript->animator);
  reader.cameras(me.m_moveSetScript->animator);
  reader.backgrounds();
  reader.projectiles();
  if (reader.ended()) return;

  reader.particles();
  reader.shakes();
  reader.forces();
  reader.visibility();
  reader.sounds();
  for (StanceChange& change : move->stanceChanges)
    if (change.casts(move->currentFrame)) takeStance(change.newStance);
  reader.overrideOpponent();
  reader.invincibility(me.controller());
  if (reader.pushBack(me.controller())) ReleaseAllowPushBack();
  reader.links();
  reader.hits();
  reader.buffs();
  // Stands last, so everything due on the final frame still happens before the move ends.
  if (!reader.ended() && move->currentFrame >= move->totalFrames) KillCurrentMove();
}

// Changes the stance, and gives its moves the damage, cost and cool-down of the fighter's skills.
void MoveRunner::takeStance(CombatStances stance) {
  // The stance is changed first, so that the skill values go to the moves of the new stance.
  me.m_moveSetScript->ChangeMoveStances(stance);
  BattleUtility::SetInValidMove(*me.m_moveSetScript, me.character->FightRoleVo());
}

void MoveRunner::enterMove(const Ref<MoveInfo>& move) {
  const Ref<CharacterInfo> info = me.characterInfo();
  move->isInMove = true;
  // The use is counted and the skill data collected before the events, so listeners already find
  // both.
  info->UseMove(move->moveName);
  info->CollectSkillData(move);
  OnMoveEnter(info, move);
  raiseOnce(OnNextMoveEnter, info, move);
  raiseOnce(OnNextStateEnter, info, move);
}

void MoveRunner::announceTargets() {
  // Without a locked target there is nobody to turn to, and no message is sent.
  if (me.character->m_targetController->currentAttackLockTargets.empty()) return;
  const auto told = make<MoveStepMessage>();
  told->unit = me.character;
  told->deltaTime = me.deltaTime;
  messages.send(ConstUtility::MESSAGEATTACROTATE, told);
}

void MoveRunner::readSpeedKeys(const Ref<MoveInfo>& move) {
  if (move->fixedSpeed || me.frozen()) return;
  // Each key that has been reached sets the speed, so the last one in the list wins. Speeds are
  // relative to the move: 1.2 with a key of 0.5 plays at 0.6.
  for (const AnimSpeedKeyFrame& key : move->animSpeedKeyFrame)
    if (move->currentFrame >= key.castingFrame) me.m_moveSetScript->SetAnimationSpeed(move->animationSpeed * key.speed);
}

// --- ending a move

void MoveRunner::KillCurrentMove(const Ref<StageObject>& from) {
  // Even without a move, a stunned fighter who is still floored is put back on his feet.
  if (!currentMove) {
    if (me.hits.realStunTime() > 0 && isFloored(me.currentState)) me.currentState = PossibleStates::Stand;
    return;
  }
  if (storedMove == currentMove) return MoveReader::clearEffects(*currentMove);
  // Read in advance, because the move may be destroyed by the next call.
  const StandUpOptions standUp = currentMove->standUpOptions;
  KillCurrentRunMove(from);
  if (me.hits.realStunTime() <= 0) return;
  me.hits.standUpOverride = standUp;
  // The Down state is what ApplyStun waits for before it lets a grounded fighter stand up.
  if (standUp != StandUpOptions::None) me.currentState = PossibleStates::Down;
  else if (isFloored(me.currentState)) me.currentState = PossibleStates::Stand;
}

void MoveRunner::KillCurrentRunMove(const Ref<StageObject>& from) {
  // This reference keeps the move alive after currentMove is cleared.
  const Ref<MoveInfo> move = currentMove;
  if (!move) return;
  // A move stored again for a loop is dropped too, so this call ends it for good.
  if (storedMove == move) storedMove = nullptr;
  // A nested call for the same move finds leavingMove set, skips the events and does the clean-up
  // itself. The outer call then sees that the current move has changed and stops, so nothing is
  // undone twice.
  if (std::exchange(leavingMove, move) != move) {  // a listener may also end this move, or start the next one
    OnMoveExit(me.characterInfo(), move);
    raiseOnce(OnCurrentMoveExit, me.characterInfo(), move);
    if (currentMove != move) return;
  }
  leavingMove = nullptr;
  // These listeners belonged to the move that ends, and must not hear the updates of the next one.
  OnCurrentMoveUpdate.clear();
  MoveReader::clearEffects(*move);
  if (me.character) restoreBody(*move);
  const BlockType block = FightHub::config ? FightHub::config->blockOptions.blockType : BlockType::None;
  // Only these two block types need the given object to stop its blocking check when the move
  // ends.
  if (from && (block == BlockType::HoldBack || block == BlockType::AutoBlock)) from->CheckBlocking(false);

  SetMove(nullptr);
  ReleaseCam();
  MoveReader::removeBuffs(*move);
  move->currentFrame = 0;
  move->currentTick = 0;
  move->TryDestroy(1, false);
}

// Gives back what the move's frames may have changed on the body: push-back, scales, collisions,
// hurt boxes and ignored layers.
void MoveRunner::restoreBody(MoveInfo& move) {
  ReleaseAllowPushBack();
  me.rotateScale(1);
  me.movementScale(1);
  me.ignoreCollisionMass2(false);
  if (me.m_hitBoxesScript) {
    me.m_hitBoxesScript->activeHurtBoxes.clear();
    me.m_hitBoxesScript->blockableArea = nullptr;
  }
  for (InvincibleBodyParts& window : move.invincibleBodyParts)
    if (std::exchange(window.ignoringLayer, false) && me.controller())
      me.controller()->IgnoreColliderLayer(window.ignoreColliderLayer, false);
  if (const Ref<TargetController>& targets = me.character->m_targetController) {
    targets->lastAttackLockTargets = storedMove ? targets->currentAttackLockTargets : TagMarks();  // the next move may keep these targets
    targets->currentAttackLockTargets.clear();
  }
}

void MoveRunner::drop() {
  // If the same move is both stored and current, this only lets go of it. It is then destroyed
  // once, below.
  KillStoredRunMove();
  if (const Ref<MoveInfo> move = std::exchange(currentMove, nullptr)) move->TryDestroy(1, false);
  currentMoveName.clear();
}

// Clears the lasting listeners as well as those for one move.
void MoveRunner::dropListeners() {
  for (MoveEvent* event : {&OnMoveBeforeEnter, &OnMoveEnter, &OnMoveUpdate, &OnMoveExit, &OnNextStateEnter, &OnNextMoveEnter,
                           &OnCurrentMoveUpdate, &OnCurrentMoveExit})
    event->clear();
}

// Returns to the character's own physics settings. Both the start and the end of a move use it, as
// does the end of a stun, so a move's push-back settings don't remain.
void MoveRunner::ReleaseAllowPushBack() {
  const Ref<CharacterController> body = me.controller();
  const Ref<CharacterInfo> info = me.characterInfo();
  if (!body || !info) return;
  body->AllowPushback = info->physics.allowPushBack;
  body->AllowOtherPushBack = info->physics.allowOtherPushBack;
  body->PushBackWeights = info->physics.pushBackWeights;
}

void MoveRunner::ReleaseCam() {
  // The mirror is reset only if the camera reports that it has ended this fighter's scene. Another
  // fighter's camera scene stays as it is.
  if (!InGameCameraManager::IsValid() || !InGameCameraManager::I()->ResetCameraCinematic(&me.object())) return;
  if (FixedMirrorManager::IsValid()) FixedMirrorManager::I()->ResetFixedMirror(&me.object(), me.m_moveSetScript->animator);
}

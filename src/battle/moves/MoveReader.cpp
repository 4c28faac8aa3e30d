// The parts of a move that act on fighters.
#include "battle/moves/MoveReader.h"

#include "battle/buffs/BaseBuff.h"
#include "battle/buffs/BuffController.h"
#include "battle/hits/HitBoxesScript.h"
#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/Projectile.h"
#include "battle/hits/PullIn.h"
#include "battle/hits/effects.h"
#include "battle/hits/launch.h"
#include "battle/hits/moves.h"
#include "battle/hits/strike.h"
#include "battle/movement/CharacterController.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/objects/FightDataVo.h"
#include "battle/objects/TargetController.h"
#include "data/heroes/Base_pet.h"
#include "engine/core/space.h"

// performer and playing are moved from, so the later initialisers read the members instead.
// Members are set up in the order of their declaration, which must keep owner and move ahead of
// body, frame and wasCurrent. Neither argument may be null.
MoveReader::MoveReader(Ref<BattleStageObject> performer, Ref<MoveInfo> playing, float deltaTime)
    : owner(std::move(performer)),
      move(std::move(playing)),
      body(owner->hitBoxesScript()),
      deltaTime(deltaTime),
      frame(move->currentFrame),
      wasCurrent(owner->currentMove() == move) {}

// If the move wasn't the owner's current one at the start, a change of move doesn't end it; only a
// missing owner does.
bool MoveReader::ended() const { return !owner || (wasCurrent && owner->currentMove() != move); }

// A oneLifeKey of 0 means no key. Otherwise the key is noted after the check has passed, so a
// refused attempt doesn't use it up.
bool actsFor(ActiveType type, StageObject& owner, int oneLifeKey) {
  if (!BattleUtility::IsActive(type, owner, oneLifeKey)) return false;
  if (oneLifeKey && has(type, ActiveType::OneLifeOneTimes)) owner.oneLifeOneTimesKey.insert(oneLifeKey);
  return true;
}

// --- steering and aiming

void MoveReader::framePart() {
  if (frame <= move->startUpFrames) move->currentFrameData = CurrentFrameData::StartupFrames;
  else if (frame < move->startUpFrames + move->activeFrames) move->currentFrameData = CurrentFrameData::ActiveFrames;
  else move->currentFrameData = CurrentFrameData::RecoveryFrames;
}

void MoveReader::control() {
  // Both flags are cleared in each call, so they hold only while a window holds the frame. If
  // windows overlap, the scale of the last one in the list is set last.
  move->isCanControlMovement = move->isCanControlRotation = false;
  for (const ControllerMovementFrames& window : move->controlMovementFrames) {
    if (!window.holds(frame)) continue;
    move->isCanControlMovement = true;
    owner->movementScale(window.movementScale);
  }
  for (const ControllerRotateFrames& window : move->controlRotationFrames) {
    if (!window.holds(frame)) continue;
    move->isCanControlRotation = true;
    owner->rotateScale(window.rotateScale);
  }
}

bool MoveReader::refillTargets() {
  TargetController& targets = *owner->m_targetController;
  targets.currentAttackLockTargets = move->useLastAttackLockTarget ? targets.lastAttackLockTargets : targets.lockTargets;
  return !targets.currentAttackLockTargets.empty();
}

void MoveReader::lockTargets() {
  if (!move->autoSetAttackLockTarget) {
    if (move->useLastAttackLockTarget) refillTargets();
    move->useLastAttackLockTarget = false;
    return;
  }
  // With no windows, each call tries again until a target is found and then switches automatic
  // locking off.
  if (move->autoSetAttackLockTargetFrame.empty()) move->autoSetAttackLockTarget = !refillTargets();
  for (AutoSetAttackLockTargetFrame& window : move->autoSetAttackLockTargetFrame) {
    if ((window.oneTimes && window.isCasted) || !window.holds(frame)) continue;
    // refillTargets stands first so that it runs even if success doesn't depend on it. Without
    // everyFrameNew the refills stop after the first success, and without autoSetUntilSuccess a
    // single try counts as one.
    if (window.everyFrameNew || !window.isSetSuccess) window.isSetSuccess |= refillTargets() || !window.autoSetUntilSuccess;
    window.isCasted = window.oneTimes && window.isSetSuccess;
  }
}

Ref<StageObject> MoveReader::targetToFace() {
  const TagMarks& targets = owner->m_targetController->currentAttackLockTargets;
  const auto alive = std::ranges::find_if(targets, [](const Ref<TagMark>& mark) { return mark && mark->owner && !mark->owner->IsDied; });
  // Returning before the windows are read keeps a oneTimes window unused until there is a living
  // target to turn to.
  if (alive == targets.end()) return nullptr;
  bool turns = false;
  for (AutoRotateToTargetFrames& window : move->autoRotateToTargetFrames) {
    if ((window.oneTimes && window.isCasted) || !window.holds(frame)) continue;
    turns = true;
    window.isCasted = window.oneTimes;
  }
  return turns ? (*alive)->owner : nullptr;
}

// --- the fighter's body

void MoveReader::forces() {
  for (AppliedForce& entry : move->appliedForces) {
    if (!entry.casts(frame)) continue;
    // The resets come first; after AddForce they would wipe out the new push as well.
    owner->ResetForces(entry.resetPreviousHorizontal, entry.resetPreviousVertical);
    owner->AddForce(owner->rotation() * entry.force);
  }
}

void MoveReader::visibility() {
  if (!body) return;
  for (BodyPartVisibilityChange& entry : move->bodyPartVisibilityChanges) {
    if (entry.casted || !entry.reached(frame)) continue;
    for (const Ref<HitBox>& box : body->triggerBoxes) {
      if (box->bodyPart != entry.bodyPart) continue;
      show(box->position, entry.visible);
      // The entry counts as done only once a matching box was found; until then later calls try
      // again. The loop goes on because several boxes can share a body part.
      entry.casted = true;
    }
  }
}

void readInvincibility(InvincibleBodyParts& window, int frame, StageObject& owner, bool mayEnd) {
  const bool open = window.holds(frame);
  // Outside the window nothing is touched, except at its end if mayEnd allows it. The lines below
  // then run with open false and switch off what the window had switched on.
  if (!open && !(mayEnd && window.ends(frame))) return;
  owner.ignoreCollisionMass2 = open && window.ignoreBodyColliders;
  const Ref<HitBoxesScript> body = owner.hitBoxesScript();
  if (!body) return;
  if (window.completelyInvincible) body->HideHitBoxes(open);
  else HitBoxesScript::HideHitBoxes(window.hitBoxes.empty() ? body->GetHitBoxes(window.bodyParts) : window.hitBoxes, open);
}

void MoveReader::invincibility(const Ref<CharacterController>& controller) {
  for (InvincibleBodyParts& window : move->invincibleBodyParts) {
    readInvincibility(window, frame, *owner);
    // ignoringLayer remembers what the controller was last told, so it is called only when the
    // window opens or closes.
    if (!controller || window.ignoreColliderLayer <= 0 || window.ignoringLayer == window.holds(frame)) continue;
    window.ignoringLayer = window.holds(frame);
    controller->IgnoreColliderLayer(window.ignoreColliderLayer, window.ignoringLayer);
  }
}

bool MoveReader::pushBack(const Ref<CharacterController>& controller) {
  // Becomes true if a window ends at this frame, and false again if a later entry in the list has
  // just set its own values on the controller.
  bool closed = false;
  for (AllowPushBack& window : move->allowPushBack) {
    closed |= window.ends(frame);
    if (!controller || !window.holds(frame)) continue;
    controller->AllowPushback = window.allowPushBack;
    controller->AllowOtherPushBack = window.allowOtherPushBack;
    controller->PushBackWeights = window.pushWeights;
    closed = false;
  }
  return closed;
}

void MoveReader::links() {
  for (FrameLink& link : move->frameLinks) {
    // Once open, a link stays cancelable until its window is over, even if opensOn no longer
    // agrees.
    if (!link.holds(frame)) link.cancelable = false;
    else if (link.opensOn(*move)) move->cancelable(link.cancelable = true);
  }
}

// --- opponents

void MoveReader::projectiles() {
  for (const Ref<Projectile>& entry : move->projectiles)
    if (!ended()) BattleUtility::castProjectile(*entry, move, owner, body);
}

void MoveReader::hits() {
  if (!body) return;
  const int framesAhead = std::max(1, toInt(std::ceil(deltaTime * float(move->fps))));  // a hit's volumes need one step to find targets
  for (const Ref<Hit>& hit : move->hits) {
    // Acting on one hit may change the owner's move, so this is asked again before each of them.
    if (ended()) return;
    if (!hit->owner) hit->owner = owner;
    if (!hit->currentMoveInfo) hit->currentMoveInfo = move;
    if (!hit->hitGameObjectInfo) hit->hitGameObjectInfo = move->hitGameObjectInfo;

    // With steps of 0.03 seconds at 60 fps, framesAhead is 2 (1.8 rounded up), so a hit that
    // begins at frame 10 gets its volumes at frame 8.
    const bool opensNext = frame < hit->activeFramesBegin && frame + framesAhead >= hit->activeFramesBegin;
    const bool strikes = hit->holds(frame) && !hit->disabled && (!hit->useConditions || move->confirms(*hit));
    if (opensNext || strikes) {
      BattleUtility::CreateHitTrigger(*hit, owner, *body);
      BattleUtility::SetHurtActiveTrue(*hit);
    }
    if (strikes) BattleUtility::strikeWithMove(hit, move, owner, *body);
    if (hit->ends(frame)) BattleUtility::DestroyHitTrigger(*hit);
  }
}

// Returns whether the target can't be seized: either the move's hits have missed it, or it is frozen and would fly only afterwards.
static bool escapes(const Ref<StageObject>& target, const MoveInfo& move) {
  const auto struck = [&](const Ref<Hit>& hit) {
    return hit->hitGameObjectInfo && hit->hitGameObjectInfo->GetHitTimesInfo(*hit, target).currentHitTimes() > 0;
  };
  // A move without hits has nothing to miss with, so it can seize any target that isn't frozen.
  return target->freeze() || (!move.hits.empty() && std::ranges::none_of(move.hits, struck));
}

void MoveReader::overrideOpponent() {
  if (move->opponentOverride.empty()) return;
  const StageObjects targets = owner->GetAttackTarget();
  if (targets.empty() || !cast<BattleStageObject>(targets[0]) || targets[0]->isSiege()) return;  // wagons can't be thrown
  if (escapes(targets[0], *move)) return;
  for (OpponentOverride& entry : move->opponentOverride)
    if (entry.casts(frame)) takeOver(entry, targets[0]);
}

void MoveReader::takeOver(const OpponentOverride& entry, const Ref<StageObject>& opponent) {
  if (entry.stun) opponent->StunTime1(entry.stunTime);
  if (entry.stun && entry.stunTime > 0) opponent->currentSubState(SubStates::Stunned);
  opponent->KillCurrentMove();

  const auto force = [&](const Ref<MoveInfo>& forced) {
    opponent->CastMove(forced, true, false, false);
    const Ref<MoveInfo> playing = opponent->currentMove();
    if (!playing) return;
    playing->hitAnimationOverride = entry.overrideHitAnimations;
    if (entry.stun) playing->standUpOptions = entry.standUpOptions;
  };
  for (const CharacterSpecificMoves& specific : entry.characterSpecificMoves)
    if (specific.characterName == opponent->StageObjectName()) force(specific.move);
  // The general move is cast only if no specific move has left the opponent with a current one.
  if (!opponent->currentMove() && entry.move) force(entry.move);

  const auto pull = make<PullIn>();
  pull->startPosition = opponent->position();
  // The offset is added without the owner's rotation, so it runs along the world's axes.
  pull->position = owner->position() + entry.position;
  pull->speed = entry.blendSpeed;
  // A distance of 6 at a blendSpeed of 3 gives 2 seconds. A blendSpeed below 1 counts as 1 here,
  // which avoids a division by 0.
  pull->duration = pull->durationTemp = space::distance(pull->startPosition, pull->position) / float(std::max(1, entry.blendSpeed));
  opponent->activePullIn(pull);
  if (!entry.resetAppliedForces) return;
  opponent->ResetForces(true, true);
  owner->ResetForces(true, true);
}

// --- buffs

static void takeBack(std::vector<Ref<BaseBuff>>& given) {
  // The list is emptied before the loop, so a second call finds nothing and a removal can't
  // disturb the list being walked.
  for (const Ref<BaseBuff>& buff : std::exchange(given, {}))
    if (buff && buff->owner() && buff->owner()->buff) buff->owner()->buff->RemoveBuff(buff);
}

static void takeBack(BuffOption& option) {
  // Both marks are set so that removeBuffs doesn't take the option back a second time.
  option.isRemoveInEnd = option.isRemoveOnExit = true;
  takeBack(option.addBuffs);
}

void MoveReader::buffs() {
  if (ended()) return;
  // These buffs are given once, when the flag is first found false. Only the second call gets
  // keep, so only its buffs enter the list that removeBuffs takes back. keep holds a bare pointer
  // and doesn't keep the move alive.
  if (!std::exchange(move->buffOption_GrowChange, true)) {
    MoveInfo* const playing = move.get();
    const auto keep = [playing](const BuffData&, const Ref<BaseBuff>& buff) { playing->buffOption_GrowChangeBuff.push_back(buff); };
    BattleUtility::AddGrowChangeBuff(owner, owner, move, SourceType::Skill, BuffType::BuffOption);
    BattleUtility::AddGrowChangeBuff(owner, owner, move, SourceType::Skill, BuffType::BuffOption_Blind, {playing, keep});
  }
  for (size_t i = 0; i < move->buffOptions.size(); ++i) {
    BuffOption& option = move->buffOptions[i];
    if (!option.isCasted && option.holds(frame)) giveBuffs(option, i);
    else if (option.isCasted && option.removeInEnd && !option.isRemoveInEnd && option.ends(frame)) takeBack(option);
  }
}

// Gives the buffs that the fighter's skill lists for this option.
void MoveReader::giveBuffs(BuffOption& option, size_t index) {
  // Set before the checks below, so an option without a skill row isn't tried again in each step.
  option.isCasted = true;
  const Ref<Base_skill> row = move->skillData ? move->skillData->bs() : nullptr;
  // Options and the row's lists are matched by position: with two lists, an option at index 2 gets
  // no buffs.
  if (!row || index >= row->BuffOptionIdList().size()) return;
  for (const int id : option.buffIds()) {
    const Ref<User_skill_buff> skillBuff = buffOfSkill(move, id);
    if (!skillBuff || !std::ranges::count(row->BuffOptionIdList()[index], id)) continue;
    if (const auto buff = owner->buff->AddBuff(owner, int(move->moveType), SourceType::Skill, skillBuff)) option.addBuffs.push_back(buff);
  }
}

Ref<User_skill_buff> buffOfSkill(const Ref<MoveInfo>& move, int id) {
  if (!move || !move->skillData || !move->skillData->us) return nullptr;
  for (const Ref<User_skill_buff>& buff : move->skillData->us->UserSkillBuffs())
    if (buff->BaseSkillBuff() && buff->BaseSkillBuff()->id == id) return buff;
  return nullptr;
}

// --- the end of a move

void MoveReader::removeBuffs(MoveInfo& move) {
  // A move can end before its windows do, so removeInEnd options are taken back here too. Options
  // with neither flag leave their buffs on the fighter.
  for (BuffOption& option : move.buffOptions)
    if ((option.removeOnExit && !option.isRemoveOnExit) || (option.removeInEnd && !option.isRemoveInEnd)) takeBack(option);
  takeBack(move.buffOption_GrowChangeBuff);
}

void MoveReader::clearEffects(MoveInfo& move) {
  // The method hits destroys a trigger only at the hit's end, which an interrupted move may not
  // reach.
  for (const Ref<Hit>& hit : move.hits) BattleUtility::DestroyHitTrigger(*hit);
  BattleUtility::DestroyParticleEffects(move);
  move.DestroySoundEffect();
}

// Clears the marks of what was cast, so that the move can act again. buffOptions aren't touched,
// so an option that was already cast gives no buffs in the repeat.
void MoveReader::rearm(MoveInfo& move) {
  move.isInit = false;
  move.isLoopInit = true;
  const auto again = [](auto&... lists) { (std::ranges::for_each(lists, [](CastingFrames& entry) { entry.casted = false; }), ...); };
  again(move.slowMoEffects, move.cameraMovements, move.alterSceneBackGround, move.particleEffects, move.appliedForces,
        move.bodyPartVisibilityChanges, move.soundEffects, move.stanceChanges, move.opponentOverride);
  for (const Ref<Projectile>& entry : move.projectiles) entry->casted.assign(entry->casted.size(), false);
  for (FrameLink& link : move.frameLinks) link.cancelable = false;
}

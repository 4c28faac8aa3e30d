/*
 * Registers a move's authored members for copying, readies a used copy for another start, and
 * answers questions about a move from its settings and its progress. Release resets the progress
 * that the static checks at the end read, so their answers after it are those of a move that has
 * not begun.
 */
#include "battle/records/MoveInfo.h"

#include "battle/hits/HitStageObjectInfo.h"
#include "battle/hits/moves.h"
#include "battle/records/Hit.h"
#include "engine/motion/clip.h"

// The members of MoveProgress and hashCode are left out, so a copy made from this list begins with
// fresh progress and a number of its own. A new authored member must be added here, or copies keep
// its default.
DESCRIBE("MoveInfo", MoveInfo, void, name, moveName, dataId, m_currentDataID1, moveIconName, description, moveType, attackTargetType,
         moveClassification, animationClip, wrapMode, fps, totalFrames, startUpFrames, activeFrames, recoveryFrames, cancelableFrame,
         length, animationSpeed, fixedSpeed, applyRootMotion, forceGrounded, hitAnimationOverride, rootMotionNode, overrideBlendingIn,
         overrideBlendingOut, blendingIn, blendingOut, standUpOptions, canMovementBeforeInMove, canRotationBeforeInMove, canLoopMove,
         useGravityByCurve, ignoreGravity, ignoreFriction, cancelMoveWheLanding, autoSetAttackLockTarget, useLastAttackLockTarget, times,
         timesCD, cdOnUsage, ignoreSqlCd, ignoreSqlMp, gaugeUsage, gaugeReduce, gaugeGainOnMiss, gaugeGainOnHit, gaugeGainOnBlock,
         gaugeGainOnKill, opGaugeGainOnBlock, opGaugeGainOnParry, opGaugeGainOnHit, rageOnHit, rageOnKill, effectiveScore, judgmentMove,
         moveMode, attackDistance, attackDisWidth, autoSeek, autoRotate, lastAttak, buttonSequence, buttonExecution, simulatedInputs,
         onButtonUpExecution, onButtonDownExecution, onButtonExecution, chargeMove, allowInputLeniency, allowNegativeEdge, chargeTiming,
         buttonValidTiming, leniencyBuffer, previousMoves, possibleStates, possibleMoveStates, opponentConditions, selfConditions,
         controlMovementFrames, controlRotationFrames, autoSetAttackLockTargetFrame, autoRotateToTargetFrames, animSpeedKeyFrame,
         slowMoEffects, cameraMovements, alterSceneBackGround, projectiles, particleEffects, shakeEffects, appliedForces,
         bodyPartVisibilityChanges, soundEffects, inGameAction, stanceChanges, opponentOverride, invincibleBodyParts, allowPushBack,
         frameLinks, hits, blockableArea, armorOptions, buffOption_GrowChange, buffOptions);

void MoveInfo::Release(const MoveInfo& source) {
  PoolObjectData::Release(source);
  // The cast limits the assignment to the MoveProgress part, including its base HitConfirm; the
  // authored members stay as they are.
  static_cast<MoveProgress&>(*this) = {};
  // The reset above has left this Ref null, so the new object has to be made after it.
  hitGameObjectInfo = make<HitStageObjectInfo>();
}

std::string MoveInfo::CurrentDataID1() const {
  if (dataId.empty()) return {};
  // An id that was set wins. Otherwise "10011_10012" gives "10011", and an id without "_" is
  // returned whole, because substr then takes everything.
  return m_currentDataID1.empty() ? dataId.substr(0, dataId.find('_')) : m_currentDataID1;
}

std::string MoveInfo::CurrentDataID2() const {
  const std::vector<std::string> ids = splitAll(dataId, "_");
  // "10011_10012" gives "10012"; a single id serves as both the first and the second.
  return ids.size() > 1 ? ids[1] : dataId;
}

std::string MoveInfo::inputKey() const { return BattleUtility::GetInputKey(buttonExecution, buttonSequence); }

// An authored length above 0 wins over the clip's; without a clip, length is returned even if it
// is 0.
float MoveInfo::moveLength() const { return length > 0 || !animationClip ? length : animationClip->length; }

bool MoveInfo::IsThrow(bool techable) const {
  // The flag must match exactly: a move whose throws are all techable gives false for
  // IsThrow(false).
  return std::ranges::any_of(
      hits, [&](const Ref<Hit>& hit) { return hit->hitConfirmType == HitConfirmType::Throw && hit->techable == techable; });
}

Ref<MoveInfo> MoveInfo::GetTechMove() const {
  // The first techable throw decides, even if its techMove is null.
  for (const Ref<Hit>& hit : hits)
    if (hit->hitConfirmType == HitConfirmType::Throw && hit->techable) return hit->techMove;
  return nullptr;
}

bool MoveInfo::IsInCancelableFrame(const Ref<MoveInfo>& move) {
  // The last test frees a move that never becomes cancelable: with the default 15 frames, it holds
  // from frame 15 on.
  return !move || move->cancelable() || move->currentFrame >= move->totalFrames;
}

bool MoveInfo::IsCanControlMovement(const Ref<MoveInfo>& move) {
  // Until isInMove is set, the authored permission is enough; from then on only the flag in the
  // progress counts.
  return !move || (!move->isInMove && move->canMovementBeforeInMove) || move->isCanControlMovement;
}

bool MoveInfo::IsCanControlRotation(const Ref<MoveInfo>& move) {
  return !move || (!move->isInMove && move->canRotationBeforeInMove) || move->isCanControlRotation;
}

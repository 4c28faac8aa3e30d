/*
 * Lists the fields of a move's timeline records under their text names and decides the conditions
 * that depend on earlier events. The outcomes of hits gather in the switches of HitConfirm; casts
 * ask it whether their condition is met, and links whether they may open. A required move asks the
 * character for its last use and its cooldown instead. These tests change nothing, so they can be
 * repeated; the window of frames is checked separately, by the records' own methods.
 */
#include "battle/records/windows.h"

#include "battle/records/CharacterInfo.h"
#include "battle/records/MoveInfo.h"
#include "framework/TimeManager.h"

// The list holds running state (isFramesEnd) beside the settings. Records that name ActiveFrames
// as their base list just their additional fields.
DESCRIBE("ActiveFrames", ActiveFrames, void, activeType, activeFramesBegin, activeFramesEnd, oneLifeOneTimes, isFramesEnd);
DESCRIBE("CastingFrames", CastingFrames, void, activeType, activeCondition, castingFrame, endFrame, ignoreFrame, casted);
DESCRIBE("CastingTimes", CastingTimes, void, castingTime, endTime, activeCondition, casted);
DESCRIBE("ControllerMovementFrames", ControllerMovementFrames, ActiveFrames, movementScale);
DESCRIBE("ControllerRotateFrames", ControllerRotateFrames, ActiveFrames, rotateScale);
DESCRIBE("AutoRotateToTargetFrames", AutoRotateToTargetFrames, ActiveFrames, oneTimes, speed, isCasted);
DESCRIBE("AutoSetAttackLockTargetFrame", AutoSetAttackLockTargetFrame, ActiveFrames, oneTimes, everyFrameNew, autoSetUntilSuccess,
         isSetSuccess, isCasted);
DESCRIBE("FrameLink", FrameLink, ActiveFrames, linkType, allowBuffer, onStrike, onBlock, onParry, onTestTrigger, counterMoveType,
         counterMoveFilterName, disableHitImpact, anyHitStrength, anyStrokeHitBox, anyHitType, hitStrength, hitBoxType, hitType,
         ignoreInputs, ignorePlayerConditions, nextMoveStartupFrame, linkableMoves, cancelable, counterCancelable);
DESCRIBE("InvincibleBodyParts", InvincibleBodyParts, ActiveFrames, bodyParts, completelyInvincible, ignoreBodyColliders,
         ignoreColliderLayer, hitBoxes, ignoringLayer);
DESCRIBE("AllowPushBack", AllowPushBack, ActiveFrames, allowPushBack, allowOtherPushBack, pushWeights);
DESCRIBE("ArmorOptions", ArmorOptions, ActiveFrames, overrideHitEffects, hitEffects, hitAbsorption, damageAbsorption, nonAffectedBodyParts);
DESCRIBE("AnimSpeedKeyFrame", AnimSpeedKeyFrame, CastingFrames, speed);
DESCRIBE("StanceChange", StanceChange, CastingFrames, newStance);
DESCRIBE("BodyPartVisibilityChange", BodyPartVisibilityChange, CastingFrames, bodyPart, visible);
DESCRIBE("CharacterSpecificMoves", CharacterSpecificMoves, void, move, characterName);
DESCRIBE("OpponentOverride", OpponentOverride, CastingFrames, position, blendSpeed, stun, stunTime, overrideHitAnimations,
         resetAppliedForces, standUpOptions, characterSpecific, move, characterSpecificMoves);
DESCRIBE("AppliedForce", AppliedForce, CastingFrames, resetPreviousVertical, resetPreviousHorizontal, force);
DESCRIBE("PossibleMoveStates", PossibleMoveStates, void, possibleState, jumpArc, jumpArcBegins, jumpArcEnds, opponentDistance,
         proximityRangeBegins, proximityRangeEnds, movingForward, movingBack, standBy, blocking, stunned);
DESCRIBE("PlayerConditionsRequiredMoveInfo", PlayerConditionsRequiredMoveInfo, void, moveInfo, conditionAfterUse, afterUseActiveTimeBegin,
         afterUseActiveTimeEnd, conditionActiveWinInCD, conditionAfterCD);
DESCRIBE("PlayerConditions", PlayerConditions, void, basicMoveLimitation, possibleMoveStates, requiredMoveInfo, requiredTarget);
DESCRIBE("MoveClassification", MoveClassification, void, attackType, hitType, startupSpeed, recoverySpeed, hitConfirmType,
         preferableDistance, gaugeUsage, anyAttackType, anyHitType, anyHitConfirmType);

bool HitConfirm::meets(ActiveCondition condition) const {
  using enum ActiveCondition;
  // None needs its own test, because has() finds no bit in it. Otherwise one match is enough:
  // strike or block is 1 | 2 = 3, and a hit that was only blocked meets it.
  return condition == None || (hitConfirmOnStrike && has(condition, HitConfirmOnStrike)) ||
         (hitConfirmOnTestTrigger && has(condition, HitConfirmOnTestTrigger)) || (hitConfirmOnBlock && has(condition, HitConfirmOnBlock)) ||
         (hitConfirmOnParry && has(condition, HitConfirmOnParry));
}

// Looks at outcomes alone; whether the frame lies in the link's window is for the caller to check
// with holds().
bool FrameLink::opensOn(const HitConfirm& outcome) const {
  if (linkType == LinkType::NoConditions) return true;
  // A strike opens a HitConfirm link that has onStrike, but never a CounterMove link, even though
  // onStrike is true by default.
  return linkType == LinkType::HitConfirm ? outcome.confirms(*this) : outcome.confirmsOtherThanStrike(*this);
}

bool PlayerConditionsRequiredMoveInfo::IsValidade(const Ref<CharacterInfo>& characterInfo) const {
  if (!moveInfo || !characterInfo) return false;
  const std::optional<float> used = characterInfo->lastUse(moveInfo->moveName);
  // A move that was never used fails here, so it doesn't count as cooled down either.
  if (!used) return false;
  if (conditionAfterUse) {
    const float since = TimeManager::fixedTimeUnPause() - *used;
    // The begin is included and the end is not: with 0 and 5, a use 4.9 seconds ago passes and one
    // 5 seconds ago fails. An end of 0 or less means no upper limit. The cooldown switches are
    // ignored in this branch.
    return since >= afterUseActiveTimeBegin && (since < afterUseActiveTimeEnd || afterUseActiveTimeEnd <= 0);
  }
  const bool coolingDown = characterInfo->GetLaveCD(moveInfo->moveName) > 0;
  // conditionActiveWinInCD wins if both switches are set; with neither, the result is false.
  return conditionActiveWinInCD ? coolingDown : conditionAfterCD && !coolingDown;
}

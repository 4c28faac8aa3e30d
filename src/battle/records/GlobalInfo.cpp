/*
 * Lists the fight options' enum values and fields by name for the DESCRIBE macros, and defines the
 * few option methods that are not inline. The tables cover what is configured and leave out what
 * changes during a fight. UseMyPublicSkill and UseOpPublicSkill record when a side used its shared
 * skill; the header's getters return that time and the length of the cool-down, and the caller
 * compares them. The remaining methods test which part of a move counts for a counter hit and
 * clear an input's state.
 */
#include "battle/records/GlobalInfo.h"

#include "framework/TimeManager.h"

// Each entry gives the type's name as text, the type, and then its enumerators. An enumerator
// added to the type has to be added here as well, or the table won't know it.
DESCRIBE_ENUM("ExecutionBufferType", ExecutionBufferType, OnlyMoveLinks, AnyMove, NoBuffer);
DESCRIBE_ENUM("ComboDisplayMode", ComboDisplayMode, ShowDuringComboExecution, ShowAfterComboExecution);
DESCRIBE_ENUM("AirJuggleDeteriorationType", AirJuggleDeteriorationType, ComboHits, AirHits);
DESCRIBE_ENUM("BlockType", BlockType, None, HoldBack, AutoBlock, HoldButton1, HoldButton2, HoldButton3, HoldButton4, HoldButton5,
              HoldButton6, HoldButton7, HoldButton8, HoldButton9, HoldButton10, HoldButton11, HoldButton12);
DESCRIBE_ENUM("ParryType", ParryType, None, TapBack, TapForward, TapButton1, TapButton2, TapButton3, TapButton4, TapButton5, TapButton6,
              TapButton7, TapButton8, TapButton9, TapButton10, TapButton11, TapButton12);
DESCRIBE_ENUM("ParryStunType", ParryStunType, Fixed, BlockStunPercentage);
DESCRIBE_ENUM("AIEngine", AIEngine, RandomAI, FuzzyAI);
DESCRIBE_ENUM("AIDifficultyLevel", AIDifficultyLevel, VeryEasy, Easy, Normal, Hard, VeryHard, Impossible);

// The third argument is void here, where the table of Hit names its base class ActiveFrames. A new
// field has to be added both to the struct and to its list.
DESCRIBE("CharacterRotationOptions", CharacterRotationOptions, void, autoMirror, rotateWhileJumping, rotateOnMoveOnly,
         fixRotationWhenStunned, fixRotationWhenBlocking, fixRotationOnHit, rotationSpeed, mirrorBlending);
DESCRIBE("RoundOptions", RoundOptions, void, totalRounds, hasTimer, timer, timerSpeed, p1XPosition, p2XPosition, endGameDelay,
         newRoundDelay, victoryMusic, resetLifePoints, resetPositions, allowMovement, slowMotionKO, cameraZoomKO, freezeCamAfterOutro);
// GlobalInfo has two members of this type, groundBounceOptions and wallBounceOptions, so a change
// to this list affects both.
DESCRIBE("BounceOptions", BounceOptions, void, bounceForce, bouncePrefab, dynamicSound, bounceKillTime, minimumBounceForce, maximumBounces,
         bounceHitBoxes, shakeCamOnBounce, shakeType, shakeDistance, shakeDensity, shakeTime, bounceSound, key, busName, volume, is3D,
         followTr);
DESCRIBE("CounterHitOptions", CounterHitOptions, void, startUpFrames, activeFrames, recoveryFrames, damageIncrease, hitStunIncrease, sound);
DESCRIBE("ComboOptions", ComboOptions, void, comboDisplayMode, hitStunDeterioration, damageDeterioration, airJuggleDeterioration,
         minHitStun, minDamage, minPushForce, maxConsecutiveCrumple, maxCombo, airJuggleDeteriorationType, airRecoveryType, neverAirRecover,
         resetFallingForceOnHit, neverCornerPush, fixJuggleWeight, maxComboTime, knockBackMinForce, juggleWeight);
DESCRIBE("BlockOptions", BlockOptions, void, blockType, parryType, allowAirBlock, ignoreAppliedForceBlock, overrideBlockHitEffects,
         allowAirParry, ignoreAppliedForceParry, overrideParryHitEffects, blockPrefab, parryPrefab, blockKillTime, parryKillTime,
         parryTiming, blockSound, parrySound, blockHitEffects, parryHitEffects, parryStunType, parryStunFrames, parryColor,
         highlightWhenParry, resetButtonSequence, easyParry, blockPushForce, pushBlockButtons);
DESCRIBE("SubKnockdownOptions", SubKnockdownOptions, void, knockedOutTime, standUpTime, hideHitBoxesOnFrame, hideHitBoxes, hasQuickStand,
         hasDelayedStand, predefinedPushForce, quickStandButtons, delayedStandButtons, minQuickStandTime, maxDelayedStandTime);
DESCRIBE("KnockDownOptions", KnockDownOptions, void, air, high, highLow, sweep, crumple, wallbounce);
// Five override flags are listed with five values of matching names. Keep the pairs complete when
// adding one, since a value without its flag can't be told apart from one that is not meant to
// apply.
DESCRIBE("AIDifficultySettings", AIDifficultySettings, void, difficultyLevel, overrideTimeBetweenDecisions, overrideTimeBetweenActions,
         overrideAggressiveness, overrideRuleCompliance, overrideComboEfficiency, timeBetweenDecisions, timeBetweenActions, aggressiveness,
         ruleCompliance, comboEfficiency, startupBehavior);
DESCRIBE("AIDistanceBehaviour", AIDistanceBehaviour, void, characterDistance, proximityRangeBegins, proximityRangeEnds,
         movingForwardProbability, movingBackProbability, jumpingProbability, crouchProbability, attackProbability);
DESCRIBE("AIOptions", AIOptions, void, engine, attackWhenEnemyIsDown, moveWhenEnemyIsDown, multiCoreSupport, persistentBehavior,
         inputFrequency, distanceBehaviour, difficultySettings, selectedDifficultyLevel, selectedDifficulty, hBATFrequency);
// The held time and the temp fields that ResetInput clears are left out, because they are
// momentary state and not part of the key setup.
DESCRIBE("InputReferences", InputReferences, void, inputCode, inputType, inputButtonName, joystickAxisName, engineRelatedButton,
         positiveKeyName, positiveDefaultKey, positiveAlternativeKey, negativeKeyName, negativeDefaultKey, negativeAlternativeKey);
// The members under "During a fight" in the header, such as the last use times, the shared gauges,
// the round and the locks, are not listed. A new member of that kind should stay out too.
DESCRIBE("GlobalInfo", GlobalInfo, void, fps, fixedFrame, gameSpeed, executionBufferTime, executionBufferType, airDensity, gravity,
         groundingLayers, wallLayers, characterRotationOptions, roundOptions, groundBounceOptions, wallBounceOptions, counterHitOptions,
         comboOptions, blockOptions, knockDownOptions, hitOptions, pveEnemyDownHit, pveEnemyStandUpHit, downArmored, standUpArmored,
         player1_Inputs, player2_Inputs, aiOptions, rollInvincableTime, showRollInvincableEffect, publicSkillCD, publicGaugeAdd,
         maxPublicGauge);

// Stores the moment of use, not the time left, and doesn't test whether the cool-down is over, so
// the caller must check first: a second call simply restarts it. The initial -99999 makes the
// first use available at once: at time 5 the gap is 100004, far above the default of 20.
void GlobalInfo::UseMyPublicSkill() { lastMyPublicSkillCD = TimeManager::fixedTimeUnPause(); }
// A separate time stamp, so one side's use doesn't hold up the other's.
void GlobalInfo::UseOpPublicSkill() { lastOpPublicSkillCD = TimeManager::fixedTimeUnPause(); }

bool CounterHitOptions::counts(CurrentFrameData part) const {
  // Each flag admits just its own part of the move. With only startUpFrames on, a hit during
  // StartupFrames counts and one during ActiveFrames doesn't; with all three off nothing counts.
  return (startUpFrames && part == CurrentFrameData::StartupFrames) || (activeFrames && part == CurrentFrameData::ActiveFrames) ||
         (recoveryFrames && part == CurrentFrameData::RecoveryFrames);
}

// Clears the button, axis and hold state but leaves the names and key bindings alone, so the input
// can be used again straight away.
void InputReferences::ResetInput() {
  tempButton = tempDoButtonDown = tempDoButton = tempDoButtonUp = false;
  // The hold times go back to 0 along with the buttons; otherwise a press after the reset would
  // continue the old count.
  tempAxisRaw = tempLastHeldDown = tempHeldDown = heldDown = 0;
}

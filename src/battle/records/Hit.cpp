/*
 * Lists the fields of hits, hurt boxes and their effects for the DESCRIBE macro, then resolves
 * which effect and which damage a hit uses. An effect comes from the hit itself, from a strength
 * preset or from a named entry in the shared options, and null means that none was found. For
 * damage, a row of the attacker's skill takes precedence: UpdateData copies its numbers over the
 * hit's own, while BuffIds asks the row at each call. The row must therefore be set before
 * UpdateData runs.
 */
#include "battle/records/Hit.h"

#include "battle/moves/FightHub.h"
#include "data/heroes/User_skill.h"

DESCRIBE("HitTypeOptions", HitTypeOptions, void, hitParticle, checkFixedMirror, killTime, soundEffect, spawnPoint, parent, bodyPart,
         customBodyPart, useHitDirection, useOwnerDirection, eulerAnglesOffset, offset, freezingTime, animationSpeed, autoHitStop, hitStop,
         shakeCharacterOnHit, shakeCameraOnHit, shakeType, shakeDistance, shakeDensity, shakeTime, hashCode);
DESCRIBE("HitShineEffectSettings", HitShineEffectSettings, void, isAdd, hitShineWhiteColor, hitShineRedColor, hitShineProperty, useCurve,
         useAlphCurve);
DESCRIBE("CustomHitTypeOption", CustomHitTypeOption, void, name, hitEff);
DESCRIBE("HitOptions", HitOptions, void, resetAnimationOnHit, weakHit, mediumHit, heavyHit, crumpleHit, customHit1, customHit2, customHit3,
         FallDownLowEffect, FallDownHightEffect, customHitTypeOptions, FallDownLowEffectMinDistance, FallDownHightEffectMinDistance,
         hitShineShader, hitShineEffSettings, hitShinePropertyCurve, hitShineCurveTime);
DESCRIBE("HurtBox", HurtBox, void, customPart, bodyPart, shape, size, radius, offSet, rotation, isBlock);
DESCRIBE("DamageValue", DamageValue, void, damageId, damagePos, atkType, buffIds, damageType, damageOnHit, damageOnBlock, hitRecoverOnHit,
         hitRecoverOnBlock, damagePercentage, damageScaling, user_Skill_Damage);
// ActiveFrames is named as the base here. The members from owner down are left out, since they
// belong to one playing of the move and not to its definition.
DESCRIBE("Hit", Hit, ActiveFrames, useConditions, onStrike, onBlock, onParry, onTestTrigger, hitConfirmType, throwMove, techMove, techable,
         armorBreaker, unblockable, getTargetType, isChaos, hitTriggers, hurtBoxes, totalAllHits, totalHits, lockFirstTarget,
         lockHitTargets, lockHitOwner, continuousHit, spaceBetweenHits, customSpaceBetweenHits, groundHit, crouchingHit, airHit, stunHit,
         downHit, standUpHit, opponentConditions, downArmorBreaker, standUpArmordBreaker, downUpArmorBreakCondition, overrideHitEffects,
         customHitEffect, hitEffects, overrideEffectSpawnPoint, effectSpawnPoint, overrideHitAnimationBlend, overrideHitAcceleration,
         overrideHitAnimationSpeed, overrideHitAnimation, newHitBlendingIn, newHitAnimationSpeedTime, newHitAnimation, overrideCameraSpeed,
         newMovementSpeed, newRotationSpeed, cameraSpeedDuration, resetPreviousHitStun, resetCrumples, useRandomHitStrength, randomStrength,
         hitStrength, hitType, hitStunType, hitStunOnHit, hitStunOnBlock, frameAdvantageOnHit, frameAdvantageOnBlock, overrideJuggleWeight,
         overrideAirRecoveryType, instantAirRecovery, airJuggleDeterioration, newJuggleWeight, newAirRecoveryType, damageValue, damageType,
         damageOnHit, damageOnBlock, hitRecoverOnHit, hitRecoverOnBlock, damageScaling, doesntKill, resetPreviousXZPush, resetPreviousYPush,
         usePushForceDirection, keepPushForceDirY, pushForceDirPosOffset, pushForce, pushForceType, pushForceDuration, appliedForceOnce,
         resetPreviousHorizontal, resetPreviousVertical, appliedForce, pullEnemyIn, pullSelfIn, cornerPush, groundBounce, wallBounce,
         knockOutOnWallBounce, bounceOnCameraEdge, overrideForcesOnGroundBounce, resetGroundBounceHorizontalPush,
         resetGroundBounceVerticalPush, overrideForcesOnWallBounce, resetWallBounceHorizontalPush, resetWallBounceVerticalPush,
         groundBouncePushForce, wallBouncePushForce);

Ref<HitTypeOptions> Hit::currentHitEffect() const {
  // A name wins over hitEffects, and an unknown name gives null instead of falling back to
  // hitEffects.
  if (customHitEffect.empty()) return hitEffects;
  // The shared options may not be set yet, so a named effect then resolves to null.
  return FightHub::config ? FightHub::config->hitOptions.GetCustomHitEff(customHitEffect) : nullptr;
}

Ref<HitTypeOptions> HitOptions::of(HitStrengh strength) const {
  // The order must follow the numbers of HitStrengh, because the strength is used directly as the
  // index. Pointers avoid copying seven references to return one.
  const Ref<HitTypeOptions>* const presets[] = {&weakHit, &mediumHit, &heavyHit, &crumpleHit, &customHit1, &customHit2, &customHit3};
  // Out-of-range numbers give null: 2 picks heavyHit, while 7 is past the end. A negative number
  // becomes a huge size_t and fails the same test.
  return size_t(strength) < std::size(presets) ? *presets[size_t(strength)] : nullptr;
}

Ref<HitTypeOptions> HitOptions::GetCustomHitEff(std::string_view name) const {
  // Entries without an effect are passed over, so a later entry of the same name can still match.
  // Among complete duplicates the first wins.
  for (const CustomHitTypeOption& option : customHitTypeOptions)
    if (option.hitEff && option.name == name) return option.hitEff;
  return nullptr;
}

// The row's buffs replace the hit's own list and are not added to it. Without a row the text is
// parsed again at each call, so a caller in a loop should keep the result.
std::vector<int> DamageValue::BuffIds() const { return user_Skill_Damage ? user_Skill_Damage->BuffIds() : listOf<int>(buffIds); }

// Takes a snapshot of the row: if the row is set or changed later, this must run again. Without a
// row the hit's own values stay as they are.
void DamageValue::UpdateData() {
  if (!user_Skill_Damage) return;
  // A plain cast without a range check, so the row has to hold a valid DamageType number.
  damageType = DamageType(user_Skill_Damage->damageType());
  // The row has one figure for both cases, so the usual gap between hit and block goes: defaults
  // of 1 and 0.1 both become 50 if Data() is 50.
  damageOnHit = damageOnBlock = user_Skill_Damage->Data();
  damagePercentage = user_Skill_Damage->Percent();
  hitRecoverOnHit = hitRecoverOnBlock = user_Skill_Damage->HitRecover();
}

/*
 * Describes the fields of projectiles and their timed effects by name, and builds the hit that a
 * projectile deals. One macro list of field names serves both jobs: it ends the description of
 * Projectile, and makeHit goes through it to fill a new Hit. A field added to that list therefore
 * has to exist under the same name in both classes, with types that can be assigned.
 */
#include "battle/hits/Projectile.h"

#include "battle/records/MoveInfo.h"

// The values are separate bits, so a child can combine several events;
// ProjectileMoveScript::ProcessPToP tests them with a bitwise and.
DESCRIBE_ENUM("P2PTriggerType", P2PTriggerType, Delay, HitTargetDelay, HitObstaclesDelay, HitAnyDelay, FirstHitTargetDealy, HitTargetTimes);
// The first three fields come from CastingTimes. Its mark casted is left out, because it changes
// during a flight.
DESCRIBE("ProjectileSoundEffect", ProjectileSoundEffect, void, castingTime, endTime, activeCondition, soundEffect);
DESCRIBE("ProjectileShakeEffect", ProjectileShakeEffect, void, castingTime, endTime, activeCondition, offset, shakeType, shakeDistance,
         shakeDensity, shakeTime);
DESCRIBE("SpeedAdd", Projectile::SpeedAdd, void, space, velocity);

// Fields that a projectile copies to its hit, under the same names.
#define HIT_FIELDS                                                                                                                        \
  hitConfirmType, getTargetType, continuousHit, lockFirstTarget, lockHitOwner, totalAllHits, totalHits, spaceBetweenHits,                 \
      customSpaceBetweenHits, hitStunType, resetPreviousHitStun, resetCrumples, frameAdvantageOnHit, frameAdvantageOnBlock, hitStunOnHit, \
      hitStunOnBlock, overrideHitEffects, overrideHitAcceleration, armorBreaker, overrideHitAnimationSpeed, newHitAnimationSpeedTime,     \
      customHitEffect, hitEffects, groundHit, airHit, downHit, standUpHit, downArmorBreaker, standUpArmordBreaker,                        \
      downUpArmorBreakCondition, damageValue, doesntKill, airJuggleDeterioration, usePushForceDirection, keepPushForceDirY, pushForce,    \
      resetPreviousYPush, resetPreviousXZPush, hitStrength, useRandomHitStrength, randomStrength, hitType, isChaos

// The state of a move's use, from firstCast to lastProjectileTargetRotation, is left out, and so
// is casted2P. usePushForceDirPosOffset stands outside HIT_FIELDS because the hit has it under
// another name.
DESCRIBE("Projectile", Projectile, void, useConditions, onStrike, onBlock, onParry, onTestTrigger, castingFrames, projectilePrefab,
         impactPrefab, hitGroundPrefab, duration, impactDuration, hitGroundDuration, soundEffects, shakeEffects, spawnProjectileTargetType,
         basedUpon, baseUponRotation, baseUponPosition, customBodyPart, bodyPart, positionOffSet, randomPosOffset, positionOffNull,
         positionOffSetSpace, rotationSpace, parent, rotation, lookAtTarget, stickGround, orientToGround, isKinematic, isFreezeRotationX,
         isFreezeRotationY, isFreezeRotationZ, ignoreGravity, overrideGravity, gravityMultiples, gravity, delayPhysics, speedSpace, speed,
         speedAdd, keepSpeed, useParabola, rotateBySpeed, angleSpeed, moveToTarget, moveToPosition, followTarget, followRotation,
         randomMoveToPos, moveToBodyPart, obstaclesLayers, destroyOnHitObstacles, overgoObstacles, hurtBox, hitBox, blockableArea, delayHit,
         hitDuration, destroyOnHitOver, projectileCollision, unblockable, moveLinkOnStrike, moveLinkOnBlock, moveLinkOnParry, forceGrounded,
         damageType, damageOnHit, damageOnBlock, hitRecoverOnHit, hitRecoverOnBlock, damageScaling, usePushForceDirPosOffset,
         p2pTriggerType, castingTimes, p2pCastingTimes, p2pTimesTrigger, p2pDelayTriggerTime, p2pSpawnInHitPosition, triggerTimeBuffId,
         HIT_FIELDS);

// The new hit has no owner, move or record of struck targets yet; Initialize adds these before the
// flight begins.
Ref<Hit> Projectile::makeHit() const {
  const Ref<Hit> hit = make<Hit>();
#define HAND_OVER(field) hit->field = field;
  // For totalHits this expands to hit->totalHits = totalHits, and likewise for the other names in
  // the list.
  EACH(HAND_OVER, HIT_FIELDS)
#undef HAND_OVER
  hit->pushForceDirPosOffset = usePushForceDirPosOffset;
  return hit;
}
#undef HIT_FIELDS

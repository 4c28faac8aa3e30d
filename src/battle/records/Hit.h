// One hit of a move: when it strikes, which targets, how often, and with what effect. Each playing move has its own copies.
#pragma once
#include <optional>

#include "battle/records/DamageValue.h"
#include "battle/records/HitTypeOptions.h"
#include "battle/records/HurtBox.h"

// Names are enough here, because the members below hold these types behind Ref or Own. Code that
// looks inside them has to include their headers.
class HitStageObjectInfo;
class HitTriggerInfo;
class PullIn;
class StageObject;
class TagMark;

// The members down to the force vectors are the definition of the hit; those from owner on are the
// state of one playing. Only the definition is listed in the DESCRIBE table in Hit.cpp, so a new
// setting needs an entry there and a new piece of state doesn't.
class Hit : public Object, public ActiveFrames {
 public:
  bool useConditions = false, onStrike = true, onBlock = true, onParry = true, onTestTrigger = true;
  HitConfirmType hitConfirmType = HitConfirmType::Hit;
  Ref<MoveInfo> throwMove, techMove;
  bool techable = true, armorBreaker = false, unblockable = false;

  // Targets and number of hits.
  GetTargetType getTargetType = GetTargetType::Opponent | GetTargetType::NoSelf | GetTargetType::Trigger;
  bool isChaos = false;
  // The hit owns its triggers and hurt boxes, unlike the moves and effects that it refers to
  // through Ref. Don't keep a plain pointer to one beyond the hit's life.
  std::vector<Own<HitTriggerInfo>> hitTriggers;
  std::vector<Own<HurtBox>> hurtBoxes;
  int totalAllHits = 1, totalHits = 1;
  bool lockFirstTarget = false, lockHitTargets = false, lockHitOwner = false, continuousHit = false;
  Sizes spaceBetweenHits = Sizes::None;
  float customSpaceBetweenHits = 0.15f;
  // A new hit is set for standing, crouching, airborne and stunned targets; downed and rising ones
  // have to be switched on.
  bool groundHit = true, crouchingHit = true, airHit = true, stunHit = true, downHit = false, standUpHit = false;
  PlayerConditions opponentConditions;
  bool downArmorBreaker = false, standUpArmordBreaker = false;
  DownUpArmorBreakCondition downUpArmorBreakCondition = DownUpArmorBreakCondition::None;

  // Appearance.
  bool overrideHitEffects = false;
  // Kept as a name and looked up in FightHub::config when needed, so a change to the shared effect
  // reaches hits that are already loaded.
  std::string customHitEffect;
  Ref<HitTypeOptions> hitEffects;  // replaces the shared preset if overrideHitEffects is on; null: nothing is shown
  bool overrideEffectSpawnPoint = false;
  HitEffectSpawnPoint effectSpawnPoint = HitEffectSpawnPoint::StrokeHitBox;
  bool overrideHitAnimationBlend = false, overrideHitAcceleration = true, overrideHitAnimationSpeed = false, overrideHitAnimation = false;
  float newHitBlendingIn = 0, newHitAnimationSpeedTime = 0.5f;
  BasicMoveReference newHitAnimation = BasicMoveReference::HitKnockBack;
  bool overrideCameraSpeed = false;
  float newMovementSpeed = 0, newRotationSpeed = 0, cameraSpeedDuration = 0;

  // Stun.
  bool resetPreviousHitStun = false, resetCrumples = false, useRandomHitStrength = false;
  // Numbers of HitStrengh as text. In the order used by HitOptions::of, 0, 1 and 2 are weakHit,
  // mediumHit and heavyHit.
  std::string randomStrength = "0,1,2";
  HitStrengh hitStrength = HitStrengh::Weak;
  HitType hitType = HitType::Mid;
  HitStunType hitStunType = HitStunType::Seconds;
  float hitStunOnHit = 0, hitStunOnBlock = 0;
  int frameAdvantageOnHit = 0, frameAdvantageOnBlock = 0;
  bool overrideJuggleWeight = false, overrideAirRecoveryType = false, instantAirRecovery = false, airJuggleDeterioration = true;
  float newJuggleWeight = 0;
  AirRecoveryType newAirRecoveryType = AirRecoveryType::AllowMoves;

  // Damage: only damageValue and doesntKill are used.
  DamageValue damageValue;
  // These share names with the fields of damageValue but have other defaults: damageOnHit is 0
  // here and 1 there. Set damageValue to change the damage. The DESCRIBE table still lists them,
  // so removing one means editing that list too.
  DamageType damageType = DamageType::Percentage;
  float damageOnHit = 0, damageOnBlock = 0, hitRecoverOnHit = -1, hitRecoverOnBlock = -1;
  // doesntKill is the one in use here; the damageScaling beside it is not the one in damageValue.
  bool damageScaling = false, doesntKill = false;

  // Forces, in the attacker's local coordinates: pushForce acts on the target, appliedForce on the attacker.
  bool resetPreviousXZPush = false, resetPreviousYPush = false, usePushForceDirection = false, keepPushForceDirY = false;
  Vec3 pushForceDirPosOffset, pushForce;
  int pushForceType = 0;
  float pushForceDuration = 0;
  bool appliedForceOnce = true, resetPreviousHorizontal = false, resetPreviousVertical = false;
  Vec3 appliedForce;
  Ref<PullIn> pullEnemyIn, pullSelfIn;  // null: none
  bool cornerPush = true, groundBounce = true, wallBounce = false, knockOutOnWallBounce = false, bounceOnCameraEdge = false;
  bool overrideForcesOnGroundBounce = false, resetGroundBounceHorizontalPush = false, resetGroundBounceVerticalPush = false;
  bool overrideForcesOnWallBounce = false, resetWallBounceHorizontalPush = false, resetWallBounceVerticalPush = false;
  Vec3 groundBouncePushForce, wallBouncePushForce;

  // While the move plays:
  Ref<StageObject> owner;
  Ref<MoveInfo> currentMoveInfo;
  Ref<HitStageObjectInfo> hitGameObjectInfo;
  // No list and an empty list are different states, so test whether the optional holds a value
  // before reading it.
  std::optional<std::vector<Ref<TagMark>>> hitLockTarget;
  // Working copies beside pushForce, appliedForce and groundBouncePushForce, so that play can
  // adjust a force without altering the definition. The wall bounce has no such copy.
  Vec3 realPushForce, realAppliedForce, realGroundBouncePushForce;
  // All false in a newly built hit. These flags record progress, so a hit that has already played
  // can't start afresh until they are cleared.
  bool createTrigger = false, setTriggerActive = false, destroyTrigger = false, doEnd = false, disabled = false;
  bool setAppliedForceOnce = false, isSetCombo = false, isSetHitScore = false;
  // Kept apart from damageValue.damageOnHit, so a result worked out for one strike doesn't
  // overwrite the configured damage.
  float currentDamageOnHit = 0, reduceHp = 0;
  bool buffCrit = false, buffMiss = false;
  int buffSkillType = 0;

  // May return null, so check before use. It doesn't look at overrideHitEffects; the caller
  // decides with that flag whether to ask here or take the shared preset.
  Ref<HitTypeOptions> currentHitEffect() const;  // the shared effect named customHitEffect; without a name, hitEffects
};

// A projectile of a move or of another projectile: when and where it is launched, how it flies and how it hits.
#pragma once
#include <optional>

#include "battle/hits/HitBox.h"
#include "battle/records/Hit.h"
#include "engine/scene/layers.h"

class IOnTriggerTest;

enum class P2PTriggerType {
  Delay = 1,
  HitTargetDelay = 2,
  HitObstaclesDelay = 4,
  HitAnyDelay = 8,
  FirstHitTargetDealy = 16,
  HitTargetTimes = 32
};

struct ProjectileSoundEffect : CastingTimes {
  BaseSoundEffect soundEffect;
};

struct ProjectileShakeEffect : CastingTimes {
  Vec3 offset;
  ShakeType shakeType{-1};  // none
  float shakeDistance = 10, shakeDensity = 0.2f, shakeTime = 0.15f;
};

class Projectile : public Object {
 public:
  struct SpeedAdd {
    Space space = Space::World;
    Vec3 velocity;
  };

  // Launch
  bool useConditions = false;  // launched only after one of these four events
  bool onStrike = true, onBlock = true, onParry = true, onTestTrigger = true;
  std::vector<int> castingFrames{1};

  // Effects and sounds
  Ref<SceneObject> projectilePrefab, impactPrefab, hitGroundPrefab;
  float duration = -1, impactDuration = -1, hitGroundDuration = -1;
  std::vector<ProjectileSoundEffect> soundEffects;
  std::vector<ProjectileShakeEffect> shakeEffects;

  // Start
  GetTargetType spawnProjectileTargetType{};
  GameObjectBasedUpon basedUpon{}, baseUponRotation{}, baseUponPosition{};
  std::string customBodyPart;
  BodyPart bodyPart = BodyPart::none;
  Vec3 positionOffSet, randomPosOffset;
  Vec3 positionOffNull;  // the start in the owner's space, if there is no target to start at
  Space positionOffSetSpace = Space::Self, rotationSpace = Space::Root, parent = Space::World;
  Quat rotation;
  bool lookAtTarget = false, stickGround = false, orientToGround = false;

  // Flight
  bool isKinematic = false, isFreezeRotationX = false, isFreezeRotationY = false, isFreezeRotationZ = false;
  bool ignoreGravity = true, overrideGravity = false;
  float gravityMultiples = 1;
  Vec3 gravity{0, -9.81f, 0};
  float delayPhysics = 0;
  Space speedSpace = Space::Self;
  Vec3 speed;
  std::vector<SpeedAdd> speedAdd;
  bool keepSpeed = false, useParabola = false, rotateBySpeed = false;
  float angleSpeed = 360;  // degrees a second, while it turns towards a target
  bool moveToTarget = false, moveToPosition = false, followTarget = false, followRotation = false;
  Vec3 randomMoveToPos;
  BodyPart moveToBodyPart = BodyPart::upperTorso;
  LayerMask obstaclesLayers = 257;
  bool destroyOnHitObstacles = false, overgoObstacles = true;

  // Hits
  HurtBox hurtBox;
  HitBox hitBox;
  BlockArea blockableArea;
  float delayHit = 0, hitDuration = -1;
  bool destroyOnHitOver = true, projectileCollision = false, unblockable = false;
  Ref<MoveInfo> moveLinkOnStrike, moveLinkOnBlock, moveLinkOnParry;
  bool forceGrounded = false;

  // makeHit() copies these to the hit, where they mean the same. It leaves out the fields from damageType to
  // damageScaling: nothing uses them.
  HitConfirmType hitConfirmType = HitConfirmType::Hit;
  GetTargetType getTargetType{37};
  bool continuousHit = false, lockFirstTarget = false, lockHitOwner = false;
  int totalAllHits = 1, totalHits = 1;
  Sizes spaceBetweenHits = Sizes::None;
  float customSpaceBetweenHits = 0.15f;
  HitStunType hitStunType = HitStunType::Seconds;
  bool resetPreviousHitStun = true, resetCrumples = false;
  int frameAdvantageOnHit = 0, frameAdvantageOnBlock = 0;
  float hitStunOnHit = 0, hitStunOnBlock = 0;
  bool overrideHitEffects = false, overrideHitAcceleration = true, armorBreaker = false, overrideHitAnimationSpeed = false;
  float newHitAnimationSpeedTime = 0.5f;
  std::string customHitEffect;
  Ref<HitTypeOptions> hitEffects;
  bool groundHit = true, airHit = true, downHit = false, standUpHit = false, downArmorBreaker = false, standUpArmordBreaker = false;
  DownUpArmorBreakCondition downUpArmorBreakCondition{};
  DamageValue damageValue;
  DamageType damageType = DamageType::Percentage;
  float damageOnHit = 0, damageOnBlock = 0, hitRecoverOnHit = -1, hitRecoverOnBlock = -1;
  bool damageScaling = false, doesntKill = false;
  bool airJuggleDeterioration = true, usePushForceDirection = false, keepPushForceDirY = false;
  Vec3 pushForce, usePushForceDirPosOffset;
  bool resetPreviousYPush = false, resetPreviousXZPush = true;
  HitStrengh hitStrength = HitStrengh::Weak;
  bool useRandomHitStrength = false;
  std::string randomStrength = "0,1,2";
  HitType hitType = HitType::Mid;
  bool isChaos = false;

  // Only for a child, which another projectile launches. Each flight uses up its own copy of these.
  P2PTriggerType p2pTriggerType = P2PTriggerType::FirstHitTargetDealy;
  std::vector<float> castingTimes{0.02f};         // launch times, in seconds of the parent's flight
  int p2pCastingTimes = 1;                        // how often an event may launch it
  std::vector<int> p2pTimesTrigger{1};            // launched after these numbers of strikes by the parent
  std::vector<float> p2pDelayTriggerTime{0.02f};  // each time, one launch after each of these delays
  bool p2pSpawnInHitPosition = true;
  std::string triggerTimeBuffId;  // ids of buffs that the owner gets when an event launches it
  bool casted2P = false;

  // State during one use of its move
  bool firstCast = false, casting = false;
  std::vector<bool> casted;     // for each casting frame, whether it was launched
  Ref<IOnTriggerTest> trigger;  // reports contacts for GetTargetType::Trigger
  float gaugeGainOnHit = 0, opGaugeGainOnHit = 0, rageOnHit = 0;
  std::optional<Vec3> lastProjectileTargetPosition;  // where children without a target fly
  std::optional<Quat> lastProjectileTargetRotation;

  Ref<Hit> makeHit() const;
};

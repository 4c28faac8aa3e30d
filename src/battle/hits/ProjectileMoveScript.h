// Makes an effect fly and hit. Its launcher fills the public fields and calls Initialize.
#pragma once
#include "battle/hits/IOnTriggerTest.h"
#include "battle/hits/Projectile.h"
#include "battle/hits/Striker.h"
#include "stage/effects/EffectController.h"

class Body;

// Striker is a private base: its overrides below serve the hit pass and are not meant for
// launchers. The hit, the owner, the held move and the hurt boxes come from the bases.
class ProjectileMoveScript : public IOnTriggerTest, public HitConfirm, public IResetDataBeforePool, Striker {
 public:
  // --- set in its template
  std::vector<Ref<Projectile>> P2PData;  // the projectiles that it launches: its children
  // Effects, obstacle tests and launches of children start from here; onCreate falls back to the
  // object itself.
  Ref<SceneObject> projectileCenter;

  // --- set for each flight
  struct Guidance {
    Ref<StageObject> moveToTarget;
    // p_moveToPosition outranks the target. p_followTarget moves the body straight to the target's
    // part, while p_moveToTarget steers its velocity there.
    bool p_moveToTarget = false, p_followTarget = false, p_followRotation = false, p_moveToPosition = false;
    // Input for p_moveToPosition; while a target is tracked, guide() overwrites it in each step.
    Vec3 moveToPosition;
    Quat moveToRotation;
  };
  Guidance guidance;
  // Children launched without a struck target of their own receive these marks.
  TagMarks lockTarget;
  // Applies to the impact effects that showEffect creates.
  float scale = 1;
  // The move must not be null. The entry is copied, so later changes to it do not reach this
  // flight.
  void Initialize(const Ref<StageObject>& launcher, const Ref<MoveInfo>& of, const Projectile& entry);

  void ResetDataBeforePool() override;
  void OnTriggerTestEnter(OnTriggerTest& tester, const Ref<Collider>& other) override;
  void OnTriggerTestExit(OnTriggerTest& tester, const Ref<Collider>& other) override;
  void onCreate() override;
  void onFixed() override;
  void onDisable() override;

 private:
  void setUpTriggers();
  void setUpBody();
  Vec3 launchVelocity() const;
  Vec3 arcVelocity(Vec3 straight) const;
  Vec3 ownGravity() const;
  void playTimedEffects();
  bool fires(CastingTimes& timed) const;
  void fly(float seconds);
  void guide(float seconds);
  void steer(Vec3 towards, float seconds);
  void turn(Quat to);

  Routine AsyncWaitForFixedUpdate(int flight);
  void hitPass(float seconds);
  bool mayHit(float seconds);
  void CheckHitObstacles();
  void ProcessHitObstacles();
  void showEffect(const Ref<SceneObject>& effect, const SceneObject& at) const;
  void end();
  std::optional<ContactPoints> contactWith(const Ref<StageObject>& target) override;
  Ref<SceneObject> forceFrame() const override { return projectileCenter; }
  int framesLeft() const override { return 30; }
  // Read from the flight's copy, so the launcher has to set the gains in the entry before
  // Initialize.
  Gains gains() const override { return {pData->gaugeGainOnHit, pData->opGaugeGainOnHit, pData->rageOnHit}; }
  void beforeBlow() override { showEffect(pData->impactPrefab, object()); }
  void afterBlow(const Ref<StageObject>& target) override;
  void afterTest(const Ref<StageObject>& target) override;

  void ProcessPToP(const Ref<Projectile>& child, const Ref<TagMark>& target, P2PTriggerType event);
  void launchByTime(const Ref<Projectile>& child);
  void launchByEvent(const Ref<Projectile>& child, const TagMarks& targets);
  void launchByCount(const Ref<Projectile>& child, const TagMarks& targets);
  void CreateP2P(const Ref<Projectile>& child, const TagMarks& targets, float delay);
  void giveTriggerBuffs(const Projectile& child);

  Ref<Projectile> pData;  // copies for this flight, also of the children
  std::vector<Ref<Projectile>> currentP2PData;
  Ref<Body> m_rigidbody;
  // A collider appears once for each volume that touches it.
  std::vector<Ref<Collider>> hitColliderList;  // the obstacles that it touches
  // steer() also takes its length as the speed to start with or to keep.
  Vec3 movement;                               // velocity at its launch
  Vec3 beforeHitObstaclesPosition, beforeHitObstaclesVelocity;
  // delayHit counts down to zero before hits begin; only then does currentHitDuration count up.
  float currentTime = 0, delayHit = 0, currentHitDuration = 0;
  double initFixedTime = 0;
  int flights = 0;
  // isDestroy is a request: hitPass ends the flight after its other work is done.
  bool delayPhysic = false, hitObstacles = false, isMoveToTarget = false, isDestroy = false;
};

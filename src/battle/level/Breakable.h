// The base of traps and obstacles: fighters can destroy them, and they play animation states by name.
#pragma once
#include "battle/hits/IHit.h"
#include "battle/objects/BattleStageObject.h"
#include "battle/records/casts.h"

class Animator;
struct HitTypeOptions;

class Breakable : public BattleStageObject {
 public:
  enum class DamageType { Points, Percentage, Times, FromAttack };  // how a hit's damage is counted
  DamageType damageType = DamageType::Points;
  float lifePoints = 100, damagePercentage = .3f, damagePoints = 10;
  int times = 1, currentTimes = 0;
  Ref<Animator> animator;
  bool autoDestroy = true;  // destroys the object after its death animation
  bool useOverrideHitEffect = true;
  Ref<HitTypeOptions> overrideHitEffect;
  BaseSoundEffect DiedSoundEffect;

  float LifePoints() const override { return lifePoints; }
  void LifePoints(float most) override { lifePoints = most; }
  float currentLifePoints() const override { return life; }
  void currentLifePoints(float left) override { life = left; }
  bool ValidateHit(const Ref<Hit>&) override { return !IsDied; }
  Vec3 GetPosition(BodyPart part) const override;
  Ref<SceneObject> GetTransform(BodyPart part) const override;
  virtual void PlayAnimation(const std::string& state);  // does nothing if there is no such state

 protected:
  void FindParts();
  void FillLife() {
    life = lifePoints;
    currentTimes = times;
  }
  bool TakeBlow(const Ref<StageObject>& attacker, const HitPayload& data);  // false: the hit doesn't count
  void SetHitEffects(const Ref<StageObject>& from, const HitPayload& data);
  Routine PlayedThrough(std::string state);
  void ShowEffect(const Ref<SceneObject>& effect) const;
  void SetLayer(std::string_view name);

 private:
  float life = 0;
};

void playIfThere(const Ref<Animator>& animator, const std::string& state);
Ref<Component> blockWays(SceneObject& object);  // returns its NavObstacle, or adds one to its first BoxCollider; null: it has neither

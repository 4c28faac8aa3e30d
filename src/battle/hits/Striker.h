// Strikes targets: finds candidates, tests contact and delivers the blow. Moves, hit triggers and projectiles override what differs.
#pragma once
#include <optional>

#include "battle/hits/IHit.h"
#include "battle/objects/tags.h"
#include "battle/records/enums.h"

class Contacts;
class HurtBox;
class IOnTriggerTest;
class SceneObject;

// Keeps a playing move from going back to its pool.
class HeldMove {
 public:
  HeldMove() = default;
  HeldMove(const HeldMove&) = delete;
  ~HeldMove() { hold({}); }
  void hold(const Ref<MoveInfo>& next);
  MoveInfo* operator->() const { return move.operator->(); }
  operator const Ref<MoveInfo>&() const { return move; }

 private:
  Ref<MoveInfo> move;
};

class Striker {
 protected:
  ~Striker() = default;
  Ref<Hit> hit;
  HeldMove move;
  Ref<StageObject> owner;

  bool isSpent();  // true: all its strikes are used up, and the hit is disabled
  void strikeAll(const IOnTriggerTest& source, const TagMarks* lockedAtLaunch);

  struct Gains {
    float gauge, targetGauge, rage;
  };
  virtual std::optional<ContactPoints> contactWith(const Ref<StageObject>& target) = 0;
  virtual Ref<SceneObject> forceFrame() const = 0;  // the space of the hit's forces; null: the world
  virtual int framesLeft() const;
  virtual Gains gains() const;
  virtual bool stopsAtFirstLock() const;
  virtual void beforeBlow() {}
  virtual void afterBlow(const Ref<StageObject>& /*target*/) {}
  virtual void afterTest(const Ref<StageObject>& /*target*/) {}  // called for each tested target, even without contact

 private:
  // Returns the targets that the hit has locked on. If there are none, returns those locked at the launch, if the hit asks
  // for them, otherwise those that its query finds.
  TagMarks candidates(const IOnTriggerTest& source, const TagMarks* lockedAtLaunch) const;
  bool mayStrike(const Ref<StageObject>& target) const;
  bool strike(const Ref<StageObject>& target);
  void turnForces(const StageObject& target);
  void deliver(const Ref<StageObject>& target, const ContactPoints& points);
  void moveOwner(StageObject& target);
};

// Finds a box of the target that the hit touches and can strike, and marks it as struck.
namespace BattleUtility {
std::optional<ContactPoints> TestCollision(const Ref<StageObject>& target, const std::vector<Ref<HurtBox>>& hurtBoxes, HitConfirmType type);
std::optional<ContactPoints> TestCollision(const Ref<SceneObject>& center, const Ref<StageObject>& target, const Contacts& contacts,
                                           HitConfirmType type);
}  // namespace BattleUtility

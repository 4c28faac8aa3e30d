// The way from a candidate to the blow that he takes. Moves, hit triggers and projectiles differ only in what they override.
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

  bool isSpent();  // its budget over all targets; the hit is disabled then
  void strikeAll(const IOnTriggerTest& source, const TagMarks* lockedAtLaunch);

  struct Gains {
    float gauge, targetGauge, rage;
  };
  virtual std::optional<ContactPoints> contactWith(const Ref<StageObject>& target) = 0;
  virtual Ref<SceneObject> forceFrame() const = 0;  // null: the world's
  virtual int framesLeft() const;
  virtual Gains gains() const;
  virtual bool stopsAtFirstLock() const;
  virtual void beforeBlow() {}
  virtual void afterBlow(const Ref<StageObject>& /*target*/) {}
  virtual void afterTest(const Ref<StageObject>& /*target*/) {}  // with or without contact

 private:
  // Those it has locked on, else those that the launch locked if the hit asks for such, else whom the hit's query finds.
  TagMarks candidates(const IOnTriggerTest& source, const TagMarks* lockedAtLaunch) const;
  bool mayStrike(const Ref<StageObject>& target) const;
  bool strike(const Ref<StageObject>& target);
  void turnForces(const StageObject& target);
  void deliver(const Ref<StageObject>& target, const ContactPoints& points);
  void moveOwner(StageObject& target);
};

// Each picks a touching box that such a hit can strike, and marks it as the struck one.
namespace BattleUtility {
std::optional<ContactPoints> TestCollision(const Ref<StageObject>& target, const std::vector<Ref<HurtBox>>& hurtBoxes, HitConfirmType type);
std::optional<ContactPoints> TestCollision(const Ref<SceneObject>& center, const Ref<StageObject>& target, const Contacts& contacts,
                                           HitConfirmType type);
}  // namespace BattleUtility

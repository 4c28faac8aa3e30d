// A fighter's death, from the killing hit until the fighter is removed.
#pragma once
#include "engine/scene/scene.h"

class BasicMoveInfo;
class BattleStageObject;
class ControlsScript;
class MoveInfo;

class Dying {
 public:
  using Unit = Ref<BattleStageObject>;

  explicit Dying(ControlsScript& fighter) : me(fighter) {}
  Dying(const Dying&) = delete;

  Ref<MoveInfo> currentDiedMoveInfo;  // the fighter's own death move; null: the usual animation
  float diedTime = 0;

  bool isDead() const;
  void isDead(bool dead);
  void DoKill(const Ref<BasicMoveInfo>& move, const Unit& owner);
  void DoKill(const Unit& owner, bool immediately);
  void begin(const Unit& killer, bool alreadyDead);
  bool buffsSave(const Unit& die);  // true: a buff has kept the unit alive
  static Routine DiedDestory(Ref<ControlsScript> fighter, Unit die, Unit killer, bool alreadyDead, bool immediately);

 private:
  void markDead();
  void playDeath(const Ref<BasicMoveInfo>& move);
  void announceDeath(const Unit& die, const Unit& killer);
  static Routine playDeathMove(Ref<ControlsScript> fighter, Unit die, bool immediately);
  static Routine lieDown(Ref<ControlsScript> fighter, Unit die, bool immediately);

  ControlsScript& me;
};

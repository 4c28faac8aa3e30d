// The controls of buildings and towers: no forces and no recovery, a simpler way of taking hits, and a shorter death.
#pragma once
#include "battle/fighter/ControlsScript.h"

class ControlsScriptBuilding : public ControlsScript {
 public:
  void DoFixedUpdate(float deltaTime) override;
  void GetHit(const Ref<StageObject>& fromAttack, const HitPayload& data) override;
  Routine DiedDestory(Unit die, Unit killer, bool alreadyDead) override;

 private:
  bool counters(const Hit& hit);  // true: the hit has no effect
  void takeBlow(Blow& blow);
  bool poiseHolds(Blow& blow, int wear, float poiseBefore);
  float meetMove(Blow& blow, bool poiseLeft);  // returns the factor for the damage
  void stagger(const Blow& blow, bool wasDead);
};

// Runs the routines of buffs that summon units, and finds places for these units. StopSummonSoroutie() ends all routines.
#pragma once
#include "engine/scene/routine.h"
#include "engine/scene/scene.h"

class BattleStageObject;

class Summons {
 public:
  void InitSummon(Routine routine);
  void Summon(Routine routine);
  void StopSummonSoroutie();
  // Finds a place: wantPos or, without one, beside the master. If a wall is in between, the master's own place.
  static void SetSummonPos(const Ref<BattleStageObject>& master, const Ref<BattleStageObject>& summon, Vec3& sPos, Quat& sRot,
                           Vec3 wantPos = {});

 private:
  Ref<Object> IsummonRoutine, summonsRoutine;
};

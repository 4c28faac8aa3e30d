// The routines of buffs that summon units, and where a summoned unit stands. All of them end when they are stopped.
#pragma once
#include "engine/scene/routine.h"
#include "engine/scene/scene.h"

class BattleStageObject;

class Summons {
 public:
  void InitSummon(Routine routine);
  void Summon(Routine routine);
  void StopSummonSoroutie();
  // Beside his master, or where he is wanted, if no wall is between.
  static void SetSummonPos(const Ref<BattleStageObject>& master, const Ref<BattleStageObject>& summon, Vec3& sPos, Quat& sRot,
                           Vec3 wantPos = {});

 private:
  Ref<Object> IsummonRoutine, summonsRoutine;
};

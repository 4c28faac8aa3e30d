// Whom the hits of a move have struck: how often they still may, and whom they spare for a while.
#pragma once
#include <vector>

#include "battle/records/enums.h"
#include "engine/core/ref.h"

class Hit;
class StageObject;

class HitStageObjectInfo : public Object {
 public:
  struct HitTimeInfo {
    Ref<StageObject> owner;  // who was struck
    float time = 0;          // when
  };
  struct HitTimesInfo {
    Ref<StageObject> owner;
    int totalHits = 1, currentHits = 1;  // the budget, and what is left of it
    int currentHitTimes() const { return totalHits > currentHits ? totalHits - currentHits : 0; }
  };

  // The window after a strike in which the hit spares that target.
  void SetHitInfo(const Hit& hit, const Ref<StageObject>& target);
  bool GetHitInfo(const Hit& hit, const Ref<StageObject>& target) const;
  std::vector<HitTimeInfo> GetHitInfo(const Hit& hit) const;
  void RemoveHitInfo(const Hit& hit, const Ref<StageObject>& target, float delay = 0);
  void RemoveHitInfo(const Hit& hit);
  void ClearHitInfo() { hitDictInfo.clear(); }
  // For whoever takes a hit: opens the window for so long, unless this is the last strike of the budget.
  void spare(const Hit& hit, const Ref<StageObject>& target, float seconds);

  HitTimesInfo GetHitTimesInfo(const Hit& hit, const Ref<StageObject>& target) const;
  void SetHitTimesInfo(const Hit& hit, const Ref<StageObject>& target);  // one strike is used
  int GetAllHitTimesInfo_Times(const Hit& hit) const;
  std::vector<HitTimesInfo> GetAllHitTimesInfo(const Hit& hit) const;
  void RemoveHitTimesInfo(const Hit& hit, const Ref<StageObject>& target);
  void RemoveHitTimesInfo(const Hit& hit);
  void ClearHitTimesInfo() { hitTimesDictInfo.clear(); }

  void clear();  // both

 private:
  struct Window : HitTimeInfo {
    Watch hit;
    float closes;
  };
  struct Budget : HitTimesInfo {
    Watch hit;
  };
  std::vector<Window> hitDictInfo;
  std::vector<Budget> hitTimesDictInfo;
};

namespace BattleUtility {
float GetSpaceBetweenHits(Sizes size, float custom);
}

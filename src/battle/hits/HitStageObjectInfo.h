// Records the targets that a move's hits have struck: how many strikes are left for each, and which are spared for a while.
#pragma once
#include <vector>

#include "battle/records/enums.h"
#include "engine/core/ref.h"

class Hit;
class StageObject;

class HitStageObjectInfo : public Object {
 public:
  struct HitTimeInfo {
    Ref<StageObject> owner;  // the target
    float time = 0;          // when it was struck
  };
  struct HitTimesInfo {
    Ref<StageObject> owner;
    int totalHits = 1, currentHits = 1;  // strikes allowed, strikes left
    int currentHitTimes() const { return totalHits > currentHits ? totalHits - currentHits : 0; }
  };

  // After a strike, a hit spares its target for a while. GetHitInfo returns true during that time.
  void SetHitInfo(const Hit& hit, const Ref<StageObject>& target);
  bool GetHitInfo(const Hit& hit, const Ref<StageObject>& target) const;
  std::vector<HitTimeInfo> GetHitInfo(const Hit& hit) const;
  void RemoveHitInfo(const Hit& hit, const Ref<StageObject>& target, float delay = 0);
  void RemoveHitInfo(const Hit& hit);
  void ClearHitInfo() { hitDictInfo.clear(); }
  // Called when a target takes a hit: the hit spares it for some seconds, unless this was the last strike on this target.
  void spare(const Hit& hit, const Ref<StageObject>& target, float seconds);

  HitTimesInfo GetHitTimesInfo(const Hit& hit, const Ref<StageObject>& target) const;
  void SetHitTimesInfo(const Hit& hit, const Ref<StageObject>& target);  // uses up one strike
  int GetAllHitTimesInfo_Times(const Hit& hit) const;
  std::vector<HitTimesInfo> GetAllHitTimesInfo(const Hit& hit) const;
  void RemoveHitTimesInfo(const Hit& hit, const Ref<StageObject>& target);
  void RemoveHitTimesInfo(const Hit& hit);
  void ClearHitTimesInfo() { hitTimesDictInfo.clear(); }

  void clear();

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

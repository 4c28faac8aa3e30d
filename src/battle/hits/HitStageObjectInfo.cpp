/*
 * Keeps two separate tables, both keyed by the pair of hit and target: time windows in which the
 * target is spared, and counts of strikes left. Missing entries have a meaning: no window means
 * that the target is not spared, and no count means that all strikes are left. Windows that have
 * run out stay in the table and simply read as closed until they are replaced or removed.
 */
#include "battle/hits/HitStageObjectInfo.h"

#include <cfloat>

#include "battle/objects/StageObject.h"
#include "battle/records/Hit.h"
#include "framework/TimeManager.h"

DESCRIBE("HitStageObjectInfo", HitStageObjectInfo, void);

// Works on the entries of both tables. The returned test holds references to its arguments, so it
// must not outlive them.
static auto entryOf(const Hit& hit) {
  return [&hit](const auto& entry) { return entry.hit.get() == &hit; };
}
static auto entryOf(const Hit& hit, const Ref<StageObject>& target) {
  return [&hit, &target](const auto& entry) { return entry.hit.get() == &hit && entry.owner == target; };
}

float BattleUtility::GetSpaceBetweenHits(Sizes size, float custom) {
  switch (size) {
    case Sizes::Small: return 1.1f;
    case Sizes::Medium: return 1.3f;
    case Sizes::High: return 1.7f;
    case Sizes::Custom: return custom;
    default: return 1;
  }
}

void HitStageObjectInfo::clear() {
  ClearHitInfo();
  ClearHitTimesInfo();
}

// --- spared targets

void HitStageObjectInfo::SetHitInfo(const Hit& hit, const Ref<StageObject>& target) {
  // Keeps one window per pair, so the lookups that take the first match can't find an older one.
  std::erase_if(hitDictInfo, entryOf(hit, target));
  // The window has no end until RemoveHitInfo sets one.
  hitDictInfo.push_back({{target, TimeManager::fixedTimeUnPause()}, &hit, FLT_MAX});
}

bool HitStageObjectInfo::GetHitInfo(const Hit& hit, const Ref<StageObject>& target) const {
  const auto window = std::ranges::find_if(hitDictInfo, entryOf(hit, target));
  return window != hitDictInfo.end() && TimeManager::fixedTimeUnPause() < window->closes;
}

std::vector<HitStageObjectInfo::HitTimeInfo> HitStageObjectInfo::GetHitInfo(const Hit& hit) const {
  std::vector<HitTimeInfo> open;
  for (const Window& window : hitDictInfo)
    if (entryOf(hit)(window) && TimeManager::fixedTimeUnPause() < window.closes) open.push_back(window);
  return open;
}

void HitStageObjectInfo::RemoveHitInfo(const Hit& hit, const Ref<StageObject>& target, float delay) {
  const auto window = std::ranges::find_if(hitDictInfo, entryOf(hit, target));
  // The entry is kept and only given an end: at time 10, a delay of 0.5 spares the target until
  // 10.5. With a delay of 0 it is closed at once, as the test for an open window is a strict "less
  // than".
  if (window != hitDictInfo.end()) window->closes = TimeManager::fixedTimeUnPause() + delay;
}

void HitStageObjectInfo::RemoveHitInfo(const Hit& hit) { std::erase_if(hitDictInfo, entryOf(hit)); }

void HitStageObjectInfo::spare(const Hit& hit, const Ref<StageObject>& target, float seconds) {
  // Expects the count from before SetHitTimesInfo books this strike, so 1 means that this is the
  // last. With totalHits 3, the target is spared after the strikes that find 3 and 2 left, but not
  // after the one that finds 1. A continuous hit spares it every time.
  if (!hit.continuousHit && GetHitTimesInfo(hit, target).currentHits <= 1) return;
  SetHitInfo(hit, target);
  RemoveHitInfo(hit, target, seconds);
}

// --- strikes left

HitStageObjectInfo::HitTimesInfo HitStageObjectInfo::GetHitTimesInfo(const Hit& hit, const Ref<StageObject>& target) const {
  const auto budget = std::ranges::find_if(hitTimesDictInfo, entryOf(hit, target));
  return budget != hitTimesDictInfo.end() ? HitTimesInfo(*budget) : HitTimesInfo{target, hit.totalHits, hit.totalHits};
}

void HitStageObjectInfo::SetHitTimesInfo(const Hit& hit, const Ref<StageObject>& target) {
  const auto budget = std::ranges::find_if(hitTimesDictInfo, entryOf(hit, target));
  if (budget != hitTimesDictInfo.end()) --budget->currentHits;
  else hitTimesDictInfo.push_back({{target, hit.totalHits, hit.totalHits - 1}, &hit});
}

int HitStageObjectInfo::GetAllHitTimesInfo_Times(const Hit& hit) const {
  int strikes = 0;
  for (const Budget& budget : hitTimesDictInfo)
    if (entryOf(hit)(budget)) strikes += budget.currentHitTimes();
  return strikes;
}

std::vector<HitStageObjectInfo::HitTimesInfo> HitStageObjectInfo::GetAllHitTimesInfo(const Hit& hit) const {
  std::vector<HitTimesInfo> all;
  for (const Budget& budget : hitTimesDictInfo)
    if (entryOf(hit)(budget)) all.push_back(budget);
  return all;
}

void HitStageObjectInfo::RemoveHitTimesInfo(const Hit& hit, const Ref<StageObject>& target) {
  std::erase_if(hitTimesDictInfo, entryOf(hit, target));
}

void HitStageObjectInfo::RemoveHitTimesInfo(const Hit& hit) { std::erase_if(hitTimesDictInfo, entryOf(hit)); }

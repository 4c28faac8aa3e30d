// Fills the pools of moves and of fighters' data while a battle loads, so that the fight itself copies nothing.
#pragma once
#include <vector>

#include "framework/AsyncUploadTimeSlice.h"
#include "framework/GlobalData.h"

// How many copies of each asset are wanted, in the order of the first requests.
template <class T> struct Counts : std::vector<std::pair<Ref<T>, int>> {
  int* find(const Ref<T>& asset) {
    for (auto& [known, count] : *this)
      if (known == asset) return &count;
    return nullptr;
  }
  int& operator[](const Ref<T>& asset) {
    int* const known = find(asset);
    return known ? *known : this->emplace_back(asset, 0).second;
  }
  int sum() const {
    int all = 0;
    for (const auto& [asset, count] : *this) all += count;
    return all;
  }
};

namespace BattleUtility {
int wantedCount(const int* before, int amount, bool isAdd, bool limit);

template <class T> void CalculatePreLoadCount(Counts<T>& counts, const Ref<T>& asset, int amount, bool isAdd, bool limit) {
  if (!asset) return;
  const int wanted = wantedCount(counts.find(asset), amount, isAdd, limit);
  counts[asset] = wanted;
}

// Takes the wanted number of copies out of each pool, which makes the pool grow. The arguments must outlive the routine.
template <class T> Routine AsyncPreLoadDataPool(const Counts<T>* counts, std::vector<Ref<T>>* taken, AsyncUploadTimeSlice* slice) {
  for (const auto& [asset, count] : *counts)
    for (int made = 0; made < count && asset->poolLength() < count; ++made) {
      taken->push_back(asset->Allocate(2));
      taken->back()->AddReferenceCount(1);
      if (slice->waite()) co_await frame();
    }
}

// Returns the copies to their pools.
template <class T> Routine AsyncResetDataPool(const std::vector<Ref<T>>* taken, AsyncUploadTimeSlice* slice) {
  for (const Ref<T>& copy : *taken) {
    copy->TryDestroy(1, false);
    if (slice->waite()) co_await frame();
  }
}
}  // namespace BattleUtility

// Records of cells: used ones and free ones.
#pragma once
#include <algorithm>
#include <vector>

#include "engine/core/log.h"

template <class T> class PoolManage {
 public:
  using AddCell = T (*)();
  explicit PoolManage(AddCell addCell) : addCell(addCell) {}
  std::vector<T> listUsed, listUnUsed;

  // Takes the cell that has been free longest and calls addCell only when none is free.
  T Pop() {
    T item = listUnUsed.empty() ? addCell() : listUnUsed.front();
    if (!listUnUsed.empty()) listUnUsed.erase(listUnUsed.begin());
    listUsed.push_back(item);
    return item;
  }
  void Push(const T& item) {
    // A cell listed as free twice would be handed out twice, so a second Push is refused and
    // logged.
    if (std::ranges::count(listUnUsed, item))
      return logError(std::ranges::count(listUsed, item) ? "item is in pool" : "item is in listUnUsed");
    // A cell that never came from Pop is accepted too and simply joins the free ones.
    if (const auto used = std::ranges::find(listUsed, item); used != listUsed.end()) listUsed.erase(used);
    listUnUsed.push_back(item);
  }
  void ToPool() {
    listUnUsed.insert(listUnUsed.end(), listUsed.begin(), listUsed.end());
    listUsed.clear();
  }
  template <class Do> void Each(bool isUse, Do each) {
    // Walks a copy, so that each may call Pop or Push.
    for (const T& item : std::vector(isUse ? listUsed : listUnUsed)) each(item);
  }
  // Only looks: the cell stays in its list. With both lists empty it is a default T.
  T GetData() const { return !listUnUsed.empty() ? listUnUsed.front() : !listUsed.empty() ? listUsed.front() : T(); }

 private:
  AddCell addCell;
};

/*
 * Works out how many pool copies of an asset to prepare.
 */
#include "battle/objects/dataPools.h"

int BattleUtility::wantedCount(const int* before, int amount, bool isAdd, bool limit) {
  const int most = std::max(0, GlobalData::I()->BattlePreLoadCount());
  if (!before) return std::clamp(amount, 0, most);
  if (limit && *before >= most) return *before;
  // With a most of 10, 8 plus 5 gives 10 under `limit`, but 13 without it.
  if (isAdd) return limit ? std::clamp(*before + amount, 0, most) : *before + amount;
  return *before >= amount ? *before : std::clamp(amount, 0, most);
}

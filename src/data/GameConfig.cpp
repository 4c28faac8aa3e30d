/*
 * Looks up constants by name in the rows of "base_game_data", tells the realm's time and draws
 * weighted random indexes. Integer lookups go through the float lookup, which goes through the
 * list of numbers; a missing name becomes an empty list or 0 on the way.
 */
#include "data/GameConfig.h"

#include <algorithm>
#include <stdexcept>

#include "framework/Util.h"
#include "services/Singleton.h"

int64_t secondsOnGameClock() { return int64_t(Singleton::curServerTime()) + GameConfig::TIMEZONE * 3600; }
// At 16:00 UTC with TIMEZONE 8 the sum is a multiple of 86400, so this gives 0: the realm's
// midnight.
int secondOfDay() { return int(secondsOnGameClock() % 86400); }

static Ref<Base_game_data> constantRow(std::string_view name) {
  return Port_GameConfig::ListBaseGameData.first([&](const Base_game_data& row) { return row.name == name; });
}

const std::vector<float>& Port_GameConfig::GetFloatData(std::string_view name) {
  static const std::vector<float> none;
  const Ref<Base_game_data> row = constantRow(name);
  return row ? row->numbers([&] { return listOf<float>(row->data); }) : none;
}

float Port_GameConfig::GetFloatValue(std::string_view name, size_t index) {
  const std::vector<float>& all = GetFloatData(name);
  return index < all.size() ? all[index] : 0;
}

int Port_GameConfig::GetIntValue(std::string_view name, size_t index) { return toInt(GetFloatValue(name, index)); }

std::vector<std::string> Port_GameConfig::GetNameValue(std::string_view name) {
  const Ref<Base_game_data> row = constantRow(name);
  return row ? split(row->data) : std::vector<std::string>();
}

int GetIdWeight(const std::vector<float>& weights) {
  if (weights.empty()) throw std::invalid_argument("nothing to choose from");
  std::vector<int> sums;
  // Running sums: weights 0.5 and 0.25 become 5000 and 7500, so a dice of 6000 selects index 1.
  for (int sum = 0; float weight : weights) sums.push_back(sum += toInt(weight * 10000));
  const int dice = randomBelow(sums.back());
  return int(std::ranges::lower_bound(sums, dice) - sums.begin());
}

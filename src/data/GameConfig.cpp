#include "data/GameConfig.h"

const std::vector<float>& Port_GameConfig::GetFloatData(std::string_view name) {
  static const std::vector<float> none;
  const Ref<Base_game_data> row = ListBaseGameData.first([&](const Base_game_data& row) { return row.name == name; });
  return row ? row->numbers([&] { return listOf<float>(row->data); }) : none;
}

float Port_GameConfig::GetFloatValue(std::string_view name, size_t index) {
  const std::vector<float>& all = GetFloatData(name);
  return index < all.size() ? all[index] : 0;
}

int Port_GameConfig::GetIntValue(std::string_view name, size_t index) { return toInt(GetFloatValue(name, index)); }

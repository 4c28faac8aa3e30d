// Constants of the game: some are its own, the named lists of numbers come from the configuration.
#pragma once
#include "data/general.h"
#include "data/table.h"

struct GameConfig {
  static inline int PET_LV_MAX = 90;
  static inline int TIMEZONE = 8;  // hours by which the game's calendar is ahead of UTC
};

namespace Port_GameConfig {
inline const Table<Base_game_data> ListBaseGameData{"base_game_data"};
const std::vector<float>& GetFloatData(std::string_view name);  // none for a name without a row
float GetFloatValue(std::string_view name, size_t index);       // 0 for what isn't there
int GetIntValue(std::string_view name, size_t index);
}

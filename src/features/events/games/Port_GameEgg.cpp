/*
 * Sorts loaded eggs, user records and finds by pid into one EggGameData for each plan. Only
 * LoadUserData calls OnEggGameDataChanged.
 */
#include "features/events/games/Port_GameEgg.h"

#include <set>

namespace activities {

DESCRIBE("zelq.ui.port.gameegg.Port_GameEgg", Port_GameEgg, void, LoadRefreshTime, LoadBaseData, LoadUserData, LoadUserEggItem);

// Merges a record with nothing but the pid if none exists, because callers use the result without
// a null check.
Ref<EggGameData> Port_GameEgg::GetGameData(int pid) {
  if (!listGameData.find(pid)) listGameData.merge({{"pid", pid}});
  return listGameData.find(pid);
}

void Port_GameEgg::LoadBaseData(const Json& value) {
  std::set<int> plans;
  for (const Json& egg : value.items()) plans.insert(as<int>(egg["pid"]));
  // Each plan gets the whole list, once, however many eggs it has.
  for (const int pid : plans) GetGameData(pid)->SetBaseData(value);
}

void Port_GameEgg::LoadUserData(const Json& value) {
  for (const Json& record : pieces(value)) {
    const Ref<EggGameData> game = GetGameData(as<int>(record["pid"]));
    game->SetUserData(record);
    OnEggGameDataChanged(game);
  }
}

void Port_GameEgg::LoadUserEggItem(const Json& value) {
  for (const Json& item : pieces(value)) GetGameData(as<int>(item["pid"]))->SetUserEggItem(item);
}

}  // namespace activities

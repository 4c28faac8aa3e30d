// The games of eggs: for each plan its eggs, the player's free blows and what he has found in them.
#pragma once
#include "data/activities/games.h"
#include "engine/core/callback.h"

namespace activities {

class Port_GameEgg : public Object {
 public:
  int refreshTime = 0;  // when the eggs are laid anew
  Callback<Ref<EggGameData>> OnEggGameDataChanged;

  void LoadRefreshTime(int value) { refreshTime = value; }
  void LoadBaseData(const Json& value);
  void LoadUserData(const Json& value);
  void LoadUserEggItem(const Json& value);
  Ref<EggGameData> GetGameData(int pid);  // an empty one for a plan that nobody told of
  Ref<User_plan_egg> GetUserData(int pid) { return GetGameData(pid)->userData; }
  Ref<User_plan_egg_item> GetUserEggItem(int pid, int eid) { return GetGameData(pid)->listUserItem.find(eid); }
  void Destroy() {
    listGameData.clear();
    OnEggGameDataChanged = {};
  }

 private:
  Records<EggGameData, &EggGameData::pid> listGameData;
};

}  // namespace activities

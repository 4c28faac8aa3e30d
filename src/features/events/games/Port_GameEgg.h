// The egg games: for each plan its eggs, the player's free hits, and the finds.
#pragma once
#include "data/activities/games.h"
#include "engine/core/callback.h"

namespace activities {

class Port_GameEgg : public Object {
 public:
  int refreshTime = 0;  // when new eggs come
  Callback<Ref<EggGameData>> OnEggGameDataChanged;

  void LoadRefreshTime(int value) { refreshTime = value; }
  void LoadBaseData(const Json& value);
  void LoadUserData(const Json& value);
  void LoadUserEggItem(const Json& value);
  Ref<EggGameData> GetGameData(int pid);  // an empty one for an unknown plan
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

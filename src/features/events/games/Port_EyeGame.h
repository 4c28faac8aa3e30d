// The player's board in each eye game.
#pragma once
#include "data/activities/games.h"

namespace activities {

class Port_EyeGame : public Object {
 public:
  void LoadData(const Json& value);
  Ref<UserEyeGameData> GetUserEyeGameData(int pid) const { return dicUserData.find(pid); }

 private:
  Records<UserEyeGameData, &UserEyeGameData::pid> dicUserData;
};

}  // namespace activities

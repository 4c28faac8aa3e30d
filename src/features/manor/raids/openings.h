// The data that opens the screens of raids.
#pragma once
#include "features/manor/ManorPlayerData.h"

namespace manor {

struct ManorTipFightData : Object {
  Ref<ManorPlayerData> manorPlayerData;
  List<User_pet> listUserPet;
  Callback<> onClickFight;
  int way = 0;  // a RaidType
};

struct ManorSkookumHouseReadyFightVo : Object {
  explicit ManorSkookumHouseReadyFightVo(int intoType = 0, int uid = 0) : intoType(intoType), uid(uid) {}
  int intoType;  // a RaidType; attack: raids a matched player instead of uid
  int uid;
};

void askForPendingArrest();  // asks for guards if a new captive needs them

}  // namespace manor

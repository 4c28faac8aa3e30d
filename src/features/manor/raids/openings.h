// What the screens of raids are opened with.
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
  int intoType;  // a RaidType: a matched manor, or that of uid
  int uid;
};

void askForPendingArrest();  // a captive waits for his guards

}  // namespace manor

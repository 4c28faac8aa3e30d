// Opens "TipEquipInfo", which shows what was in a treasure box.
#pragma once
#include "data/manor/statue.h"

namespace manor {

struct TipEquipInfoVo : Object {
  TipEquipInfoVo() = default;
  explicit TipEquipInfoVo(const Json& reply);  // the reply to opening the box
  Ref<Base_homeland_statue_equip> bhse;
  int lv = 0;                 // the level of the first piece; 0: use its row's level
  std::string userEquipID;    // the ids of all pieces, separated by commas
  std::string skillProperty;  // the picture and text of each buff: "300101:Attacks deal 2.4% more damage."
};

}  // namespace manor

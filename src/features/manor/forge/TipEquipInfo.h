// What a treasure box held, for the view "TipEquipInfo".
#pragma once
#include "data/manor/statue.h"

namespace manor {

struct TipEquipInfoVo : Object {
  TipEquipInfoVo() = default;
  explicit TipEquipInfoVo(const Json& reply);  // of opening the box
  Ref<Base_homeland_statue_equip> bhse;
  int lv = 0;                 // of the first piece; 0: that of its row
  std::string userEquipID;    // of all pieces, with commas
  std::string skillProperty;  // "atk:5%,hp:120"
};

}  // namespace manor

// Red dots of gems in equipment: a gem can be inlaid or replaced by a higher one, or a hole can be opened.
#pragma once
#include "features/equipment/badges.h"

namespace gems {

struct Node_EquipGemDress_Hero : equipment::Node_OfSlot<BtnFuncCellType::b宝石> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};
struct Node_EquipStoneMoreUpgrade_Hero : equipment::Node_OfSlot<BtnFuncCellType::z装备强化> {
  using Node_OfSlot::Node_OfSlot;
  bool GetSelfRed() override;
};
struct Node_EquipStoneSlotOpen : equipment::Node_OfPiece<BtnFuncCellType::b宝石> {
  using Node_OfPiece::Node_OfPiece;
  bool GetSelfRed() override { return IsEquipSlotMatEnough(equipid); }
  bool GetRed(const Any& data) override { return IsEquipSlotMatEnough(as<int>(data.json)); }
  static bool IsEquipSlotMatEnough(int id);
};
using Node_EquipStoneMoreUpgrade = Node_Red;  // only the server lights this red dot

}  // namespace gems

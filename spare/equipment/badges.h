#pragma once
#include "ui/badges/Port_RedMessageV2.h"

namespace equipment {

// There is something better than one of the lord's pieces.
struct Node_EquipCanChangeV2 : Node_Of<BtnFuncCellType::z主角装备> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override;
};

}  // namespace equipment

// Red dots for purchases with money.
#pragma once
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/badges/looks.h"

namespace recharge {

inline constexpr DayLook chargeLook{"chargeLook"};

// Red if the player has neither card, and hasn't seen the offer today.
struct Node_ChargeIsCost : Node_Red {
  using Node_Red::Node_Red;
  bool SetOpenSelf() override;
  bool GetSelfRed() override;
};

struct Node_MonthCanGetPrize : Node_Of<BtnFuncCellType::c充值> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override;
};

}  // namespace recharge

/*
 * Declares a badge node bound to one level, with its own test for red.
 */
#pragma once
#include "ui/badges/Port_RedMessageV2.h"

namespace recharge {

struct Node_VipGetAward : Node_Of<BtnFuncCellType::c充值> {
  Node_VipGetAward(std::string name, int lv) : Node_Of(std::move(name)), lv(lv) {}
  int lv;
  bool GetSelfRed() override;
};

}  // namespace recharge

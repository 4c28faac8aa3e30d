/*
 * A prize badge that differs from Node_CopyPrizeGet only in which button function decides whether
 * it is open.
 */
#pragma once
#include "features/stages/map/badges.h"

namespace story {

struct Node_CopyElitePrizeGet : Node_CopyPrizeGet {
  using Node_CopyPrizeGet::Node_CopyPrizeGet;
  bool SetOpenSelf() override { return redV2()->IsOpen(BtnFuncCellType::j精英副本); }
};

}  // namespace story

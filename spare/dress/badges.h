// A red dot for a dress that the lord can buy or sew now. No branch of the tree has it yet.
#pragma once
#include "ui/badges/Node_Red.h"

namespace dress {

struct Node_DressCanUnlock : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override;
};

}  // namespace dress

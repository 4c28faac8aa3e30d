// The red dots of the story. root/copy/normal/copy_3/prize is lit while the third chapter has a star box to open.
#pragma once
#include <string>

#include "ui/badges/Port_RedMessageV2.h"

namespace story {
std::string redOfKind(int copyType);
struct Node_CopyPrizeGet : Node_Of<BtnFuncCellType::c闯关> {
  Node_CopyPrizeGet(std::string name, int partID, int copyType) : Node_Of(std::move(name)), partID(partID), copyType(copyType) {}
  int partID, copyType;
  bool GetSelfRed() override;
};

}  // namespace story

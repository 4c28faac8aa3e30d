// The red dot of the monthly sign-in: today isn't signed yet, or a chest or the second half of a doubled prize waits.
#include "features/sign/ports.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace sign {
namespace {

struct Node_SignGetPrize : Node_Of<BtnFuncCellType::q签到> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return port<Port_sign>()->RedPoint(); }
};

const RedBranch musterDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  root.add("sign7")->add<Node_SignGetPrize>("getPrize");
  port<Port_sign>()->onValueChanged.add(&reds, [] { updateRed("root/sign7"); });
}};

}  // namespace
}  // namespace sign

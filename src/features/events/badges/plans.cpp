// The red dots of timed plans, such as root/plan/btype_102/plan_301. The server turns them on.
#include "features/carnival/Port_Seven.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace events {
namespace {

struct Node_Plan : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override { return serverRed && redV2()->IsOpen(BtnFuncCellType::y运营计划); }
};

const RedBranch planDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  root.add<Node_Plan>("plan");
  port<carnival::Port_Seven>()->onValueChanged.add(&reds, [] { redV2()->AddCacheUpdate("seven"); });
}};

}  // namespace
}  // namespace events

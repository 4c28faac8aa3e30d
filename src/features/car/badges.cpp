// The siege car's red dot: he can pay for its next level.
#include "data/towers/Port_TowerBuild.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {

struct Node_TowerBuild : Node_Of<BtnFuncCellType::t塔楼> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return port<Port_TowerBuild>()->IsCanLvUp(); }
};

const RedBranch carDots{[](Port_RedMessageV2&, Node_Red& root) { root.add<Node_TowerBuild>("towerbuild"); }};

}  // namespace

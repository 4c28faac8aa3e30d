// The wagon's red dot: the story allows its next level, and the player can pay for it.
#include "data/towers/Port_TowerBuild.h"
#include "features/car/gate.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace {

struct Node_TowerBuild : Node_Of<BtnFuncCellType::t塔楼> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override {
    const Ref<Port_TowerBuild> cars = port<Port_TowerBuild>();
    const Ref<Base_tower_building> level = cars->IsCanLvUp() ? cars->user_Tower_Building->BaseData() : nullptr;
    return level && hasPassedStage(level->upgrade_limit);
  }
};

const RedBranch carDots{[](Port_RedMessageV2&, Node_Red& root) { root.add<Node_TowerBuild>("towerbuild"); }};

}  // namespace

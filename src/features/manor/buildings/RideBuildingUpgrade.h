// Opens "RideBuildingUpgrade".
#pragma once
#include "features/manor/Port_Manor.h"

namespace manor {

// Holds what the statue hall's screen is opened with: the page to show first, and the hall's data.
enum class RideBuildingUpgradeShowType { none, upGradePanel, infoPanel };

struct RideBuildingUpgradeVo : Object {
  explicit RideBuildingUpgradeVo(RideBuildingUpgradeShowType showType = {}) : showType(showType) {}
  RideBuildingUpgradeShowType showType;  // the part shown first
  // Read once, when the object is made, so it keeps the old level after a raise.
  int buildLv = home()->levelOf(ManorBuildingID::StatueHall);
  Ref<Base_homeland> baseHomeland = Base_homeland::table.find(int(ManorBuildingID::StatueHall));
  Ref<Base_homeland_lv> baseHomelandLv = home()->levelRow(ManorBuildingID::StatueHall);
};

}  // namespace manor

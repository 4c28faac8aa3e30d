// The wagon's level is limited by the stages that the player has passed.
#pragma once
#include "data/stages/Port_copy.h"

inline bool hasPassedStage(int number) {
  const Ref<User_copy> last = port<Port_copy>()->getLastCopy(Base_copy::TYPE_MAIN, false);
  const Ref<Base_copy> stage = last ? last->baseData() : nullptr;
  return number <= (!stage ? 0 : last->isPass == 1 ? stage->cid : stage->cid - 1);
}
inline std::string nameOfStage(int number) {  // written as on the map, such as 5-4
  const Ref<Base_copy> stage = Base_copy::table.first("cid=?", {number});
  return stage ? stage->label() : text(number);
}

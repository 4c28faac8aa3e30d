// Rules for the red dots of the side stories. The server lights their boxes: root/strengthen/outcast/chapter_1/stage_2/getPrize
#pragma once
#include "data/contests/Base_exercise.h"
#include "features/sidestories/Port_copySwordsman.h"
#include "ui/badges/Port_RedMessageV2.h"

namespace sidestories {

struct Node_OutCast : Node_Of<BtnFuncCellType::l活动副本> {
  using Node_Of::Node_Of;
  bool GetSelfRed() override { return serverRed && runs(); }
  static bool runs() {
    const Ref<Base_exercise> mode = Base_exercise::withDot(Base_exercise::sideStories);
    return !mode || mode->isRunning();
  }
};

struct Node_OutCastGetPrize : Node_OutCast {
  Node_OutCastGetPrize(std::string name, int chapter, int stage) : Node_OutCast(std::move(name)), chapter(chapter), stage(stage) {}
  int chapter, stage;
  bool GetSelfRed() override { return runs() && port<Port_copySwordsman>()->GetStagePrizeCanGetNum(chapter, stage) > 0; }
};

}  // namespace sidestories

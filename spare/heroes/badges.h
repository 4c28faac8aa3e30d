// Red dots for what makes heroes grow. No branch of the tree has them yet.
#pragma once
#include "features/heroes/badges.h"

namespace heroes {

struct Node_HeroBringUp : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool SetOpenSelf() override { return redV2()->IsOpen(BtnFuncCellType::p培养); }
  bool GetSelfRed() override;
};
struct Node_HeroStarUp : Node_OfHero {
  using Node_OfHero::Node_OfHero;
  bool SetOpenSelf() override { return redV2()->IsOpen(BtnFuncCellType::w武将); }
  bool GetSelfRed() override;
};
struct Node_Illustration_Active : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override;
};
struct Node_Illustration_Upgrade : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override;
};
struct Node_Role : Node_Red {
  using Node_Red::Node_Red;
  bool GetSelfRed() override { return serverRed && redV2()->IsOpen(BtnFuncCellType::z主角); }
};

}  // namespace heroes

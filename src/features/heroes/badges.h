// The red dots of heroes and of the line-up.
//   root/hero/type_1/p_1003    his card: /summon he can rise a level, /oneclick he is new, /bookaward, /normal what his page has
//   root/formation/btn_0       a free place for a hero; btn_1 for a part, btn_2 for a turret
#pragma once
#include "ui/badges/Port_RedMessageV2.h"

struct Base_pet;

namespace heroes {

std::string cardDot(const Base_pet& row);
inline std::string gearDot(int pid) { return "root/hero/p_" + text(pid) + "/normal/equip"; }
void editsLineup(int type);  // the dots follow the line-up that is being edited; -1: the current one again

struct Node_OfHero : Node_Red {
  Node_OfHero(std::string name, int pid) : Node_Red(std::move(name)), _pid(pid) {}
  const int _pid;
};

// No branch of the tree has these yet.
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

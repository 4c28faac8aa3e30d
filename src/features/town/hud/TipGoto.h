// A banner with news of the realm, which closes after a while:  tip()->ViewGoto(vo).
#pragma once
#include "engine/core/ref.h"

namespace town {

enum class TipGotoType { GulfTreasure, Flower999 };  // flowers wait for their turn; anything else replaces the current banner

struct TipGotoData : Object {
  std::string info, sprIcon;
  int closeTime = 2;
  bool isShowBtn = true;
  TipGotoType tipGotoType = TipGotoType::GulfTreasure;
};

}  // namespace town

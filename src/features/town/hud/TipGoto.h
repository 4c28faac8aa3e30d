// A banner that tells what happens in the realm, and goes by itself:  tip()->ViewGoto(vo).
#pragma once
#include "engine/core/ref.h"

namespace town {

enum class TipGotoType { GulfTreasure, Flower999 };  // flowers wait their turn; anything else replaces what is shown

struct TipGotoData : Object {
  std::string info, sprIcon;
  int closeTime = 2;
  bool isShowBtn = true;
  TipGotoType tipGotoType = TipGotoType::GulfTreasure;
};

}  // namespace town

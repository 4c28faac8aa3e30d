// A banner with news of the realm, which closes after a while:  tip()->ViewGoto(vo).
#pragma once
#include "engine/core/ref.h"

namespace town {

// News of Flower999 (a gift of 999 flowers) waits for its turn. News of GulfTreasure replaces the current banner.
enum class TipGotoType { GulfTreasure, Flower999 };

struct TipGotoData : Object {
  std::string info, sprIcon;
  int closeTime = 2;
  bool isShowBtn = true;
  TipGotoType tipGotoType = TipGotoType::GulfTreasure;
};

}  // namespace town

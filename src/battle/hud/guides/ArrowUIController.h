// Arrows at the sides of the screen, one for each enemy beyond them.
#pragma once
#include "engine/interface/box.h"

class ArrowUIController : public Box {
 public:
  struct ArrowItemInfo {
    int station;   // -1 left, 1 right
    float height;  // from the bottom
    bool isBoss;
  };
  float downLimit = .06f, upLimit = 1;  // the part of the edge that has arrows, as fractions of its height
  std::vector<ArrowItemInfo> arrows;

  void Set(bool active) { enable(active); }
  void paint(Painter& to) override;
  void onLate() override;
};

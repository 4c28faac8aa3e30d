// The coat of arms of a tier, in any size: the higher the tier, the nobler its colour, its beast and what surrounds it.
#pragma once
#include "engine/interface/blocks.h"

namespace arenas {

class Emblem : public Beams {
 public:
  static constexpr int highest = 9;
  int skin = 0;  // 1 to highest; 0: nothing is drawn

  void set(int number) { skin = number >= 1 && number <= highest ? number : 1; }
  void appear(int number);          // and, when that is another than before, swings into its place
  static int effectOf(int number);  // 0: plain, to 4: crowned

  Vec2 want(float) override { return {96, 96}; }
  void paint(Painter& to) override;
  bool blank() const override { return false; }
};

}  // namespace arenas

// The coat of arms of a tier, in any size. The higher the tier, the nobler its colour, its sign and its frame.
#pragma once
#include "engine/interface/blocks.h"

namespace arenas {

class Emblem : public Beams {
 public:
  static constexpr int highest = 9;
  int skin = 0;  // 1 to highest; 0: nothing is drawn

  void set(int number) { skin = number >= 1 && number <= highest ? number : 1; }
  void appear(int number);          // like set, with an animation if the number has changed
  static int effectOf(int number);  // 0 (plain) to 4 (with a crown)

  Vec2 want(float) override { return {96, 96}; }
  void paint(Painter& to) override;
  bool blank() const override { return false; }
};

}  // namespace arenas

// A drake's egg in a nest. When hit, it shakes, opens and glows. Then a new one appears.
#pragma once
#include "engine/interface/blocks.h"

namespace events {

class Egg : public Box {
 public:
  static constexpr float opens = .55f, shown = 1.1f, lasts = 1.8f;  // seconds after the hit
  int kind = 0;                                                     // 0 to 2, the most precious last

  void crack() { age = 0; }
  void onUpdate() override;
  Vec2 want(float) override { return {170, 170}; }
  void paint(Painter& to) override;

 private:
  void paintShell(Painter& to, Rect place, int piece, float turn, float alpha) const;
  float age = lasts;
};

}  // namespace events

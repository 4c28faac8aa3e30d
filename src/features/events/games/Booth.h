// A fair booth at dusk, with a striped awning, lamps and a counter. A game is its content.
#pragma once
#include "engine/interface/blocks.h"

namespace events {

class Booth : public Box {
 public:
  static constexpr float awning = 52;  // height
  std::string picture;                 // the background
  Colour cloth{0x3D6F9E};
  float counter = 84;  // height; 0: none

  Vec2 want(float width) override { return {width, 516}; }
  void paint(Painter& to) override;

 private:
  void paintGreen(Painter& to) const;
  void paintCounter(Painter& to) const;
  void paintAwning(Painter& to) const;
};

}  // namespace events

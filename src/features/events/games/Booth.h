// A booth on the green at dusk: its striped awning with lamps, and its counter. A game stands in it.
#pragma once
#include "engine/interface/blocks.h"

namespace events {

class Booth : public Box {
 public:
  static constexpr float awning = 52;  // what it takes above
  std::string picture;  // what is seen behind it
  Colour cloth{0x3D6F9E};
  float counter = 84;  // how much it takes below; 0: there is none

  Vec2 want(float width) override { return {width, 516}; }
  void paint(Painter& to) override;

 private:
  void paintGreen(Painter& to) const;
  void paintCounter(Painter& to) const;
  void paintAwning(Painter& to) const;
};

}  // namespace events

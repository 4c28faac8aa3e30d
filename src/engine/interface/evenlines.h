// Line under line, as many in each: eight of which seven would fit stand four over four.
#pragma once
#include "engine/interface/box.h"

class EvenLines : public Wrap {
 public:
  Vec2 want(float width) override { return Wrap::want(lineOf(width)); }
  void place(Rect rect) override;

 private:
  float lineOf(float width) const;  // how much of this width a line takes
};

// A Wrap with about the same number of children in each line: if seven of eight would fit, it makes two lines of four.
#pragma once
#include "engine/interface/box.h"

class EvenLines : public Wrap {
 public:
  Vec2 want(float width) override { return Wrap::want(lineOf(width)); }
  void place(Rect rect) override;

 private:
  float lineOf(float width) const;  // the width of a line, if this much is available
};

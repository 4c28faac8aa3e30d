// A panel whose pages are turned by swipes.
#pragma once
#include "engine/interface/box.h"

namespace sidestories {

class DrawSelect : public Flow {
 public:
  float dragXValueOnDrag = 20;  // shorter swipes don't count
  bool isHorizontal = true;
  bool isFilterBtn = true;  // swipes that begin on a button don't count
  void setCB(Callback<> left, Callback<> right) {
    Left = std::move(left);
    Right = std::move(right);
  }

  bool solid() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind >= Touch::dragStart && kind <= Touch::dragEnd; }
  void touched(const Touch& touch) override;

 private:
  bool isOnButton(Vec2 point) const;
  Callback<> Left, Right;
};

}  // namespace sidestories

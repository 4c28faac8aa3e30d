// A panel that a swipe turns to its next or its previous page.
#pragma once
#include "engine/interface/box.h"

namespace sidestories {

class DrawSelect : public Flow {
 public:
  float dragXValueOnDrag = 20;  // the least that counts
  bool isHorizontal = true;
  bool isFilterBtn = true;  // a swipe that begins on a button turns nothing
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

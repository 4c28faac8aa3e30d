// Boxes that size themselves by a simple rule, and where a thing stands on the screen.
#pragma once
#include "engine/interface/box.h"

// A bar that shows its fill by its own length. It stands beside a box with a size, and keeps one edge where that hangs.
class UISliderController : public Component {
 public:
  bool isHorizontal = true, isDownToUp = true;
  float fillAmount() const { return _fillAmount; }
  void fillAmount(float share);  // more than 1 makes it longer than it was made
  void setFillAmount();
  void onCreate() override;
  void onStart() override;

 private:
  float _fillAmount = 0, fullLength = 0;
  bool isFristStart = true;
};

// Its children in one line, each in the middle of it and with a gap behind it.
class GridLayerRect : public Box {
 public:
  int m_StartAxis = 0;  // 0 from left to right, 1 from top to bottom
  int m_EmptyNum = 0;
  bool m_activityChild = false;  // else a hidden child keeps its room
  Vec2 want(float width) override;
  void place(Rect rect) override;

 private:
  bool counts(const Box& child) const { return !m_activityChild || child.on(); }
};

// The middle of a box, or a thing of the world as its camera sees it: from the middle of the screen, y upwards.
Vec2 TransformToCanvasLocalPosition(const SceneObject& current);

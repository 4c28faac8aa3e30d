// What fingers do to a box, told apart. Each stands beside the box.
#pragma once
#include "engine/interface/widgets.h"

class PointerButton : public Component {
 public:
  Callback<> onPointerDown, onPointerUp;
  void onCreate() override;
};
using PointDownUp = PointerButton;
using LongPointerBtn = PointerButton;

// A press ends in exactly one of three ways: outside, after it was held, or plainly.
class PointerAction : public Component {
 public:
  float time = 1;  // until it counts as held
  Callback<> OnPointerDownAction, OnPointerLongTouchAction, OnPointerExitAction;
  Callback<> OnPointerUpOutSideAction, OnPointerLongTouchUpInsideAction, OnPointerInsideUpAction;
  void CancelDelayTimeAction() { cancel(&PointerAction::DelayTimeAction); }
  void onCreate() override;

 private:
  enum class Press { none, short_, held, outside };
  void down();
  void exit();
  void up();
  void DelayTimeAction();
  Press press = Press::none;
};

// Drags that begin on it never reach the list around it.
class DragNone : public Component {
 public:
  void onCreate() override;
};

// A drag turns a figure; taps are told, also double ones.
class TouchModule : public Component {
 public:
  Ref<SceneObject> target;
  int valueMove = 3;  // degrees for each move of the finger
  float doubleClickTime = .5f;
  Event<> oneClickEvt, doubleClickEvt;
  void setTarget(const Ref<SceneObject>& to) { target = to; }
  void onCreate() override;

 private:
  void down();
  void turn(const Touch& touch);
  double firstClicked = -1e9;
};

// A swipe to the right asks for what lies to the left.
class TouchMove : public Component {
 public:
  static inline bool isCanTouch = true;
  void setCallBack(Callback<> left, Callback<> right) {
    toLeft = std::move(left);
    toRight = std::move(right);
  }
  void onCreate() override;

 private:
  void ended();
  Callback<> toLeft, toRight;
  float lastMove = 0;
};

// Beside a toggle with two looks.
class Toggle_ex : public Component {
 public:
  Ref<SceneObject> choose, unChoose;
  std::string sign;
  Event<const std::string&> onSwitch;  // the player has turned it on
  void setIsOn(std::string_view btn);  // on when that is its sign
  void onCreate() override;

 private:
  void view();
  void handler(bool on);
};

// A button that tints several pictures as it is pressed, or can't be.
class ColorButton : public Button {
 public:
  std::vector<Ref<Image>> imgs;
  Colour normalColor, pressedColor{0xD1D1D1}, disabledColor{0x7C8A91};
  float fadeDuration = .08f;
  void onUpdate() override;

 private:
  Colour from, to, curColor;
  float curtime = 0;
};

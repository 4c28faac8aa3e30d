// What sticks and press-and-hold buttons share. Their directions count upwards, as the world does.
#pragma once
#include "engine/interface/widgets.h"

// How far keys push the axis or button of that name, -1 to 1. A name that is bound to none is a key's own.
float heldInputOf(std::string_view name);
bool isUncovered(const Box& control);
bool canPress(const Ref<Button>& button);  // a finger could, so a key may

// Turns how far a control is pushed along one direction into a value, and may move something by it.
struct TouchAxis {
  enum State { None, Down, Press, Up, DownUp, DownDown, DownLeft, DownRight, PressUp, PressDown, PressLeft, PressRight };
  std::string name;
  bool enable = true, inverted = false;
  float deadValue = .1f, threshold = .5f, speed = 15;
  float inertia = 0;  // seconds that the value takes to follow
  bool actionOnPress = true, lockInJump = false;
  Ref<SceneObject> directTransform;
  Vec3 directAxis{1, 0, 0};  // along which it moves that, as that one faces
  float gravity = 0;

  State state = None;
  float value = 0;
  float speedValue() const;
  void UpdateAxis(float offset);
  void UpdateButton();
  void ResetAxis() { value = 0; }
  bool airborne() const;  // what it moves has a motor, and no ground under it
  void DoDirectAction() const;
  void DoGravity() const;
};

class TouchControl : public Box {
 public:
  bool enableKeySimulation = false, useFixedUpdate = false;

  bool visible() const { return m_visible; }
  void visible(bool on);
  bool activated() const { return m_activated; }
  void activated(bool on);

  bool solid() const override { return m_visible && m_activated; }
  void onEnable() override;
  void onDisable() override;
  void onUpdate() override;
  void onFixed() override;
  void onLate() override { DoActionBeforeEndOfFrame(); }

 protected:
  virtual void UpdateControlState() = 0;
  virtual void DoActionBeforeEndOfFrame() {}
  virtual void SetVisible() {}
  virtual void SetActivated() {}
  virtual void fingered(const Touch&) {}  // anywhere on the screen, by the finger that holds it or, while none does, by any
  virtual bool isHeld() const = 0;
  bool isOthers() const { return isHeld() && holder != telling; }  // another finger holds it than the one that it is told of
  Vec2 middle() const;                                             // where it is seen

 private:
  void hear(const Touch& touch) { hearFinger(0, touch); }
  void hearFinger(int finger, const Touch& touch);
  int holder = 0, telling = 0;
  bool m_visible = true, m_activated = true;
};

// A surface of the interface on which a floating stick may still appear.
class TouchArea : public Box {
 public:
  bool isTouchPad = false;  // only sticks that are allowed over pads
  bool solid() const override { return true; }
};

constexpr float Remap(float value, float from1, float to1, float from2, float to2) {
  return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

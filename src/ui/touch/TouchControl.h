// The common part of sticks and buttons that can be held. Their y axis points up.
#pragma once
#include "engine/interface/widgets.h"

// Returns how far keys push an input, -1 to 1. A name without a binding is the name of a key.
float heldInputOf(std::string_view name);
bool isUncovered(const Box& control);
bool canPress(const Ref<Button>& button);  // a finger could press it, so a key may, too

// Turns the push along one axis into a value, and can move an object by it.
struct TouchAxis {
  enum State { None, Down, Press, Up, DownUp, DownDown, DownLeft, DownRight, PressUp, PressDown, PressLeft, PressRight };
  std::string name;
  bool enable = true, inverted = false;
  float deadValue = .1f, threshold = .5f, speed = 15;
  float inertia = 0;  // seconds that the value takes from 0 to 1
  bool actionOnPress = true, lockInJump = false;
  Ref<SceneObject> directTransform;
  Vec3 directAxis{1, 0, 0};  // the direction in which directTransform moves, along its own axes
  float gravity = 0;

  State state = None;
  float value = 0;
  float speedValue() const;
  void UpdateAxis(float offset);
  void UpdateButton();
  void ResetAxis() { value = 0; }
  bool airborne() const;  // directTransform has a motor and isn't on the ground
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
  virtual void fingered(const Touch&) {}  // a touch anywhere on the screen, by the finger that holds this, or by any if none does
  virtual bool isHeld() const = 0;
  bool isOthers() const { return isHeld() && holder != telling; }  // another finger holds it than the one being reported
  Vec2 middle() const;                                             // on the screen

 private:
  void hear(const Touch& touch) { hearFinger(0, touch); }
  void hearFinger(int finger, const Touch& touch);
  int holder = 0, telling = 0;
  bool m_visible = true, m_activated = true;
};

// A part of the interface where a dynamic stick may still appear.
class TouchArea : public Box {
 public:
  bool isTouchPad = false;  // only sticks with allowJoystickOverTouchPad may appear here
  bool solid() const override { return true; }
};

constexpr float Remap(float value, float from1, float to1, float from2, float to2) {
  return (value - from1) / (to1 - from1) * (to2 - from2) + from2;
}

// The player's finger on a map: the stick steers, fixed or floating as he chose; a tap leads his figure to the ground, a person or a thing.
#pragma once
#include "engine/scene/scene.h"

struct Gesture;
class Label;
class M_TouchJoystick;
class VirtualJoyStick;

namespace town {

// The second base of a component that can be tapped where it stands.
class Tappable {
 public:
  Vec2 tapSize{1, 1.3f};  // from its feet up
  Ref<Label> tapMark;     // what hangs over it, no wider than it is drawn
  virtual void tapped() = 0;

 protected:
  ~Tappable() = default;
};
void putSign(const Ref<SceneObject>& over, float height, const std::string& viewName);  // what a tap on it opens
Rect covered(const SceneObject& thing, Vec2 size);                                      // of the screen

class Town_Controller : public Component {
 public:
  static inline Ref<Town_Controller> instance;
  Event<> onSteered;              // he has been sent somewhere by hand
  Ref<M_TouchJoystick> joystick;  // the fixed one
  void SetJoystickActive(bool value);
  void SetJoystickDir(bool floats);
  void PickObject(Vec2 screen);
  void onCreate() override;
  void onStart() override;

 private:
  void OnMove(Vec2 stick);
  void OnMoveEnd();
  Tappable* tappableAt(Vec2 screen) const;
  void CreateTargetArrow(Vec3 point);
  Ref<SceneObject> joystickObj;
  Ref<VirtualJoyStick> floating;  // it also tells the taps, and so is only unseen beside the fixed one
  bool hasSteered = false;        // this finger
};

}  // namespace town

// Touch control on a map. The stick steers, fixed or floating by option. A tap uses what it hits, or sends the player's figure there.
#pragma once
#include "engine/scene/scene.h"

struct Gesture;
class Label;
class M_TouchJoystick;
class VirtualJoyStick;

namespace town {

// A second base class for components on the map that can be tapped.
class Tappable {
 public:
  Vec2 tapSize{1, 1.3f};  // measured from the feet
  Ref<Label> tapMark;     // the mark above it, which can be tapped, too
  virtual void tapped() = 0;

 protected:
  ~Tappable() = default;
};
void putSign(const Ref<SceneObject>& over, float height, const std::string& viewName);  // viewName: what a tap on it opens
Rect covered(const SceneObject& thing, Vec2 size);  // the area on the screen that a thing of this size covers

class Town_Controller : public Component {
 public:
  static inline Ref<Town_Controller> instance;
  Event<> onSteered;              // the player has steered or tapped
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
  Ref<VirtualJoyStick> floating;  // also reports taps, so it stays active, but invisible, while the fixed one is used
  bool hasSteered = false;        // since the finger went down
};

}  // namespace town

// The player's finger on a map: a drag is the stick, a tap leads his figure to the ground, a person or a thing.
#pragma once
#include "engine/scene/scene.h"

struct Gesture;
class VirtualJoyStick;

namespace town {

// The second base of a component that can be tapped where it stands.
class Tappable {
 public:
  Vec2 tapSize{1, 1.3f};  // from its feet up
  virtual void tapped() = 0;

 protected:
  ~Tappable() = default;
};

class Town_Controller : public Component {
 public:
  static inline Ref<Town_Controller> instance;
  Event<> onSteered;  // he has been sent somewhere by hand
  void SetJoystickActive(bool value);
  void PickObject(Vec2 screen);
  void onCreate() override;
  void onStart() override;

 private:
  void OnMove(const Gesture& gesture, Vec3 stick);
  void OnMoveEnd();
  Tappable* tappableAt(Vec2 screen) const;
  void CreateTargetArrow(Vec3 point);
  Ref<SceneObject> joystickObj;
};

}  // namespace town

#pragma once
#include "engine/interface/widgets.h"

// Flies to a target, wherever that goes, and is there after six seconds at the latest. A piece of the interface flies over the screen, and
// counts in its units.
class FlyingObject : public Component {
 public:
  bool objectDestroy = true;
  void Fly(const Ref<SceneObject>& target, float speed, float minDistance, Callback<> then);
  void DestroyObj();
  void onUpdate() override;

 private:
  Ref<SceneObject> target;
  float speed = 0, minDistance = 1;
  Callback<> onFlyingEnd;
};

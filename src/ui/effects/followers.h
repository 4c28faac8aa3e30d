#pragma once
#include <optional>

#include "engine/interface/widgets.h"

// The middle of a piece of the interface, as it is seen.
Vec2 middleOf(const Ref<SceneObject>& object, Vec2 otherwise);

// Flies to a target, wherever that goes, and once it has gone to where it was last; it is there after six seconds at the latest. A piece of
// the interface flies over the screen, and counts in its units.
class FlyingObject : public Component {
 public:
  bool objectDestroy = true;
  void Fly(const Ref<SceneObject>& target, float speed, float minDistance, Callback<> then);
  void DestroyObj();
  void onUpdate() override;

 private:
  void aim();
  Ref<SceneObject> target;
  std::optional<Vec3> goal;
  float speed = 0, minDistance = 1;
  Callback<> onFlyingEnd;
};

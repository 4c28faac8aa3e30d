#pragma once
#include <optional>

#include "engine/interface/widgets.h"

// Returns the middle of a box on the screen. otherwise: the result if there is no box.
Vec2 middleOf(const Ref<SceneObject>& object, Vec2 otherwise);

// Flies to a target, even if that moves. If the target disappears, it flies to the target's last place. After six seconds it has arrived
// in any case. The speed of boxes is in units of the screen, that of other objects in units of the world.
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

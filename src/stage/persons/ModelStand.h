// The place of a model on a screen. Keeps its feet on the ground of the box above, and fits its size to that box.
#pragma once
#include "engine/scene/scene.h"

class ModelStand : public Component {
 public:
  static Ref<SceneObject> below(SceneObject& cell);
  // scale: as set by the cell. `facing` is the sign of x with which the model looks right.
  static void put(SceneObject& model, Vec3 scale, float yaw, int layer);
  float facing = 1;
  void onLate() override;
};

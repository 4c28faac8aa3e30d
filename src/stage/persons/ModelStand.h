// The place of a model on a screen. Keeps the model's feet on the ground of the parent's box, and fits its size to that box.
#pragma once
#include "engine/scene/scene.h"

class ModelStand : public Component {
 public:
  static Ref<SceneObject> below(SceneObject& cell);
  static void put(SceneObject& model, Vec3 scale, float yaw, int layer);
  float facing = 1;  // the sign of scale.x with which the model looks right
  void onLate() override;
};

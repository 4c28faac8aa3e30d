// What a model stands on in a screen: it keeps his feet on the ground of the box above it, and makes him as large as suits that box.
#pragma once
#include "engine/scene/scene.h"

class ModelStand : public Component {
 public:
  static Ref<SceneObject> below(SceneObject& cell);
  // A model's own scale is that of its cell; `facing` is the sign of x with which it is to look right.
  static void put(SceneObject& model, Vec3 scale, float yaw, int layer);
  float facing = 1;
  void onLate() override;
};

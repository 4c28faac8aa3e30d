// A camera that keeps to whatever a stick moves.
#pragma once
#include "engine/scene/scene.h"

struct FollowCamera {
  Ref<SceneObject> camera;  // none: nothing follows
  Ref<SceneObject> lookAt;
  std::string targetTag;  // of what it looks at; none: that is what the stick moves
  bool behind = false;    // it turns with its target; else it keeps its offset
  Vec3 offset{0, 6, -6};
  float distance = 10, height = 5;

  void Follow(const Ref<SceneObject>& moved);
};

// Makes a camera follow what a stick moves.
#pragma once
#include "engine/scene/scene.h"

struct FollowCamera {
  Ref<SceneObject> camera;  // null: nothing follows
  Ref<SceneObject> lookAt;
  std::string targetTag;  // finds `lookAt` if that is null; empty: the camera looks at what the stick moves
  bool behind = false;    // stays behind its target as that turns; false: keeps its offset
  Vec3 offset{0, 6, -6};
  float distance = 10, height = 5;

  void Follow(const Ref<SceneObject>& moved);
};

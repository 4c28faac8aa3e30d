// Waits until figures can be seen: co_await SkeletonExtension::AwaitSkeletonInit(actors);
#pragma once
#include "engine/scene/scene.h"

struct SkeletonExtension {
  static Routine AwaitSkeletonInit(Ref<SceneObject> object);  // figures on it and below, except those being prepared already
  static Routine AwaitSkeletonInit(std::vector<Ref<SceneObject>> objects);
};

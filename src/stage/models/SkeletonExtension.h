// Waiting until figures can be seen: co_await SkeletonExtension::AwaitSkeletonInit(actors);
#pragma once
#include "engine/scene/scene.h"

struct SkeletonExtension {
  static Routine AwaitSkeletonInit(Ref<SceneObject> object);  // all here and below, but for those that somebody else waits for
  static Routine AwaitSkeletonInit(std::vector<Ref<SceneObject>> objects);
};

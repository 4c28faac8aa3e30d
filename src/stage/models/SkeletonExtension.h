// Waits until figures can be seen: co_await SkeletonExtension::AwaitSkeletonInit(actors);
#pragma once
#include "engine/scene/scene.h"

struct SkeletonExtension {
  static Routine AwaitSkeletonInit(Ref<SceneObject> object);  // figures on and below the object, except those already being prepared
  static Routine AwaitSkeletonInit(std::vector<Ref<SceneObject>> objects);
};

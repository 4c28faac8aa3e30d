// Waits until figures can be seen: co_await SkeletonExtension::AwaitSkeletonInit(actors);
#pragma once
#include "engine/scene/scene.h"

struct SkeletonExtension {
  static Routine AwaitSkeletonInit(
      Ref<SceneObject> object);  // all figures on the object and below it, except those that are being prepared already
  static Routine AwaitSkeletonInit(std::vector<Ref<SceneObject>> objects);
};

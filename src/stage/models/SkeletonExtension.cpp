/*
 * Starts the skeletons below the given objects, spread over frames, then waits until those it
 * started are ready.
 */
#include "stage/models/SkeletonExtension.h"

#include "engine/world/skeleton.h"
#include "framework/AsyncUploadTimeSlice.h"

Routine SkeletonExtension::AwaitSkeletonInit(Ref<SceneObject> object) {
  const std::vector<Ref<SceneObject>> one{object};
  co_await AwaitSkeletonInit(one);
}

Routine SkeletonExtension::AwaitSkeletonInit(std::vector<Ref<SceneObject>> objects) {
  std::vector<Ref<Skeleton>> all, started;
  for (const Ref<SceneObject>& object : objects) object->allBelow(all);
  AsyncUploadTimeSlice slice(1. / 60);
  for (const Ref<Skeleton>& skeleton : all) {
    // A skeleton already initializing is neither started again nor waited for.
    if (!skeleton || skeleton->initializing()) continue;
    skeleton->Initialize(false);
    started.push_back(skeleton);
    if (slice.waite()) co_await frame();
  }
  // Waits only after starting them all; the reference is tested each frame, as a skeleton may
  // vanish meanwhile.
  for (const Ref<Skeleton>& skeleton : started)
    while (skeleton && skeleton->initializing()) co_await frame();
}

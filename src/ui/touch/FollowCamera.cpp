/*
 * Places the camera relative to its target and turns it towards that, once for each call of
 * Follow.
 */
#include "ui/touch/FollowCamera.h"

#include "engine/core/space.h"
#include "engine/scene/loop.h"

DESCRIBE("FollowCamera", FollowCamera, void, camera, lookAt, targetTag, behind, offset, distance, height);

void FollowCamera::Follow(const Ref<SceneObject>& moved) {
  if (!camera) return;
  // A target once found is kept for later calls.
  if (!lookAt) lookAt = targetTag.empty() ? moved : loop.findTagged(targetTag);
  if (!lookAt) return;
  const Pose target = lookAt->world();
  // Flattening ignores the target's tilt, so the height stays as set.
  const Vec3 away = behind ? space::flat(target.rotation * space::forward).unit() * -distance + Vec3(0, height, 0) : offset;
  camera->setWorld({target.position + away, space::looking(away * -1), camera->world().scale});
}

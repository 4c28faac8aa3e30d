/*
 * Turns touches into collision exceptions: entering makes ignoreCollider ignore the other object's
 * colliders, and leaving lifts that again.
 */
#include "spare/battle/ThroughWallTrigger.h"

#include "engine/physics/physics.h"

DESCRIBE("ThroughWallTrigger", ThroughWallTrigger, void, ignoreCollider);

void ThroughWallTrigger::letPass(const Ref<Collider>& other, bool pass) {
  if (other && other->object().tag == object().tag) SetIgnore(&other->object(), pass);
}

void ThroughWallTrigger::SetIgnore(const Ref<SceneObject>& other, bool isIgnore) {
  if (!other || !ignoreCollider) return;
  // An object may carry several colliders, so each one on it is handled; those on its children
  // aren't.
  for (const Ref<Component>& component : other->all())
    if (const Ref<Collider> collider = cast<Collider>(component)) physics::ignore(*ignoreCollider, *collider, isIgnore);
}

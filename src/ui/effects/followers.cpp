/*
 * Flies an object to a target that may itself be moving, and calls back at the end. Fly starts it,
 * onUpdate takes a step per frame, and DestroyObj ends it on arrival or when the timer set in Fly
 * runs out.
 */
#include "ui/effects/followers.h"

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/world/camera.h"

DESCRIBE("FlyingObject", FlyingObject, void, objectDestroy);

Vec2 middleOf(const Ref<SceneObject>& object, Vec2 otherwise) { return object && object->box ? seenAt(*object->box).middle() : otherwise; }

// Boxes give screen points and other objects world positions, so a flight needs both ends of the
// same kind.
static Vec3 placeOf(const SceneObject& object) {
  if (!object.box) return object.position();
  const Vec2 middle = seenAt(*object.box).middle();
  return {middle.x, middle.y, 0};
}

static void moveBy(SceneObject& object, Vec3 way) {
  if (!object.box) return object.setPosition(object.position() + way);
  Hang& hang = object.box->wish.hang;
  hang.left += way.x;
  hang.top += way.y;
}

void FlyingObject::Fly(const Ref<SceneObject>& to, float spd, float minDis, Callback<> then) {
  target = to;
  aim();
  speed = spd;
  minDistance = minDis;
  onFlyingEnd = std::move(then);
  after(6, &FlyingObject::DestroyObj);
}

void FlyingObject::aim() {
  // Without a target the last goal stays, and the flight ends there.
  if (target) goal = placeOf(*target);
}

void FlyingObject::onUpdate() {
  aim();
  if (!goal) return;
  const Vec3 way = *goal - placeOf(object());
  const float far = way.length(), step = std::min(speed * loop.delta, far);
  if (far > 0) moveBy(object(), way * (step / far));
  if (far - step <= minDistance) DestroyObj();
}

void FlyingObject::DestroyObj() {
  cancelAll();
  target = nullptr;
  goal.reset();
  // Emptied before the call, so the callback can start a new Fly whose own callback is kept.
  const Callback<> then = std::exchange(onFlyingEnd, {});
  then();
  if (objectDestroy) destroy(Ref<SceneObject>(&object()));
}

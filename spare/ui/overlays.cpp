/*
 * Flies an object to a moving target, and keeps a box over a thing in the world. Fly stores the
 * flight and starts a timer; onUpdate then moves a step each frame. Arrival and timer both end in
 * DestroyObj, which clears the flight, tells the caller and may destroy the object. RectOverlay
 * keeps no state of its own and works out its place anew each time.
 */
#include "spare/ui/overlays.h"

#include "engine/scene/loop.h"
#include "engine/world/camera.h"

DESCRIBE("FlyingObject", FlyingObject, void, objectDestroy);
DESCRIBE("RectOverlay", RectOverlay, void, target, posTargetOff, posRectOff);

void FlyingObject::Fly(const Ref<SceneObject>& to, float spd, float minDis, Callback<> then) {
  target = to, speed = spd, minDistance = minDis, onFlyingEnd = std::move(then);
  // Ends the flight even if the target keeps outrunning it.
  after(6, &FlyingObject::DestroyObj);
}

void FlyingObject::onUpdate() {
  if (!target) return;
  // Measured anew each frame, so the path bends after a target that moves.
  const Vec3 way = target->position() - object().position();
  // The step never exceeds the distance: at speed 100 a frame of .05 allows 5, but with 3 left it
  // goes 3.
  const float far = way.length(), step = std::min(speed * loop.delta, far);
  // On the very spot far is 0, and the division would give no valid position.
  if (far > 0) object().setPosition(object().position() + way * (step / far));
  if (far - step <= minDistance) DestroyObj();
}

void FlyingObject::DestroyObj() {
  // Stops the timer, so that a flight that has arrived isn't ended a second time.
  cancelAll();
  target = nullptr;
  // The callback is taken out before it runs, so a new Fly started from within it keeps its own
  // target and callback.
  const Callback<> then = std::exchange(onFlyingEnd, {});
  then();
  if (objectDestroy) destroy(Ref<SceneObject>(&object()));
}

void RectOverlay::onLate() {
  const Ref<Camera> camera = loop.findAny<Camera>();
  if (!camera || !target || !object().box) return;
  // The world offset goes in before the projection and the screen offset after it, so the latter
  // stays the same size however far away the target is.
  const Vec2 at = camera->toScreen(target->position() + posTargetOff) + posRectOff;
  Wish& wish = object().box->wish;
  // hangAt replaces the whole hang, so the pivot is set after it; .5 centres the box on the point.
  wish.hung = true, wish.hang = hangAt(0, 0, at.x, at.y), wish.hang.pivot = {.5f, .5f};
}

#include "ui/effects/followers.h"

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/world/camera.h"

DESCRIBE("FlyingObject", FlyingObject, void, objectDestroy);
DESCRIBE("RectOverlay", RectOverlay, void, posTargetOff, posRectOff);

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
  speed = spd;
  minDistance = minDis;
  onFlyingEnd = std::move(then);
  after(6, &FlyingObject::DestroyObj);
}

void FlyingObject::onUpdate() {
  if (!target) return;
  const Vec3 way = placeOf(*target) - placeOf(object());
  const float far = way.length(), step = std::min(speed * loop.delta, far);
  if (far > 0) moveBy(object(), way * (step / far));
  if (far - step <= minDistance) DestroyObj();
}

void FlyingObject::DestroyObj() {
  cancelAll();
  target = nullptr;
  const Callback<> then = std::exchange(onFlyingEnd, {});
  then();
  if (objectDestroy) destroy(Ref<SceneObject>(&object()));
}

void RectOverlay::onLate() {
  const Ref<Camera> camera = loop.findAny<Camera>();
  const Ref<Box> screen = target ? target->getAbove<Box>() : nullptr;
  if (!target || !object().box || (!screen && !camera)) return;
  const Vec2 over = screen ? seenAt(*screen).middle() : camera->toScreen(target->position() + posTargetOff);
  const Box* parent = object().box->parentBox();
  const Vec2 at = over + posRectOff - (parent ? Vec2{parent->at.x, parent->at.y} : Vec2());
  Wish& wish = object().box->wish;
  wish.hung = true;
  wish.hang = hangAt(0, 0, at.x, at.y);
  wish.hang.pivot = {.5f, .5f};
}

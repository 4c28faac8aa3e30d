#include "ui/effects/small.h"

#include "engine/motion/tween.h"
#include "engine/scene/loop.h"
#include "engine/world/camera.h"

DESCRIBE("SpriteEff", SpriteEff, void, delayTime, isDestroy);
DESCRIBE("AnimEventCommon", AnimEventCommon, void, evt, (Events, "Event"), EventIndex, PlayEnd, EventHandle, EventIndexHandle, EndType);
DESCRIBE("FlyingObject", FlyingObject, void, objectDestroy);
DESCRIBE("RectOverlay", RectOverlay, void, target, posTargetOff, posRectOff);
DESCRIBE("TweenTxt", TweenTxt, void);

Ref<SpriteEff> SpriteEff::AddNewEff(const Ref<SceneObject>& res, const Ref<SceneObject>& parent, float delayTime) {
  const Ref<SceneObject> copy = instantiate(res, parent);
  const Ref<SpriteEff> effect = copy->add<SpriteEff>();
  effect->delayTime = delayTime;
  copy->setActive(true);
  return effect;
}
void SpriteEff::onEnable() {
  cancelAll();
  after(delayTime, &SpriteEff::delay);
}
void SpriteEff::delay() {
  cancelAll();
  if (isDestroy) destroy(Ref<SceneObject>(&object()));
  else object().setActive(false);
}

void AnimEventCommon::EventHandle() {
  for (const Event<>& each : Events) each();
}

void AnimEventCommon::EventIndexHandle() {
  if (EventIndex.empty() || !EventIndex[size_t(index)].templateCount()) return;
  const size_t now = size_t(index);
  index = (index + 1) % int(EventIndex.size());
  EventIndex[now]();
}

void FlyingObject::Fly(const Ref<SceneObject>& to, float spd, float minDis, Callback<> then) {
  target = to, speed = spd, minDistance = minDis, onFlyingEnd = std::move(then);
  after(6, &FlyingObject::DestroyObj);
}
void FlyingObject::onUpdate() {
  if (!target) return;
  const Vec3 way = target->position() - object().position();
  const float far = way.length(), step = std::min(speed * loop.delta, far);
  if (far > 0) object().setPosition(object().position() + way * (step / far));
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
  if (!camera || !target || !object().box) return;
  const Vec2 at = camera->toScreen(target->position() + posTargetOff) + posRectOff;
  Wish& wish = object().box->wish;
  wish.hung = true, wish.hang = hangAt(0, 0, at.x, at.y), wish.hang.pivot = {.5f, .5f};
}

void TweenTxt::TweenTo(float delayTime, float timeNum, float endY, Callback<> compCB) {
  seconds = timeNum, high = endY, then = std::move(compCB);
  if (object().box) object().box->alpha = 0;
  after(delayTime, &TweenTxt::StartPlayAnim);
}
void TweenTxt::StartPlayAnim() {
  const Ref<Component> box = object().box;
  if (box) tween(box, "alpha", 1, .15);
  move(&object(), object().local.position + Vec3(0, high, 0), seconds + .6)->onComplete.add(this, [this] {
    const Callback<> end = std::exchange(then, {});
    end();
    destroy(Ref<SceneObject>(&object()));
  });
}
void TweenTxt::onDisable() {
  then = {};
  destroy(Ref<SceneObject>(&object()));
}

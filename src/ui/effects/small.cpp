/*
 * Runs short effects whose end is set when they start. Activating a SpriteEff schedules its end,
 * while a line of text goes from TweenTo() through a delay to StartPlayAnim(), whose movement ends
 * with the callback and the destruction of the object. Animation events are passed on to stored
 * listeners.
 */
#include "ui/effects/small.h"

#include "engine/motion/tween.h"

DESCRIBE("SpriteEff", SpriteEff, void, delayTime, isDestroy);
DESCRIBE("AnimEventCommon", AnimEventCommon, void, evt, (Events, "Event"), EventIndex, PlayEnd, EventHandle, EventIndexHandle, EndType);
DESCRIBE("TweenTxt", TweenTxt, void);

Ref<SpriteEff> SpriteEff::AddNewEff(const Ref<SceneObject>& res, const Ref<SceneObject>& parent, float delayTime) {
  const Ref<SceneObject> copy = instantiate(res, parent);
  const Ref<SpriteEff> effect = copy->add<SpriteEff>();
  effect->delayTime = delayTime;
  // onEnable() reads delayTime when it starts the timer, so the delay is set before this.
  copy->setActive(true);
  return effect;
}
void SpriteEff::onEnable() {
  cancelAll();
  after(delayTime, &SpriteEff::delay);
}
void SpriteEff::delay() {
  // onDisable() also comes here, so an effect hidden early ends at once and its pending timer has
  // to go.
  cancelAll();
  if (isDestroy) destroy(Ref<SceneObject>(&object()));
  else object().setActive(false);
}

void AnimEventCommon::EventHandle() {
  for (const Event<>& each : Events) each();
}

void AnimEventCommon::EventIndexHandle() {
  if (EventIndex.empty() || !EventIndex[size_t(index)].templateCount()) return;
  // The index moves on before the call, so a listener that sets it has the last word. Three
  // entries run 0, 1, 2, 0.
  const size_t now = size_t(index);
  index = (index + 1) % int(EventIndex.size());
  EventIndex[now]();
}

void TweenTxt::TweenTo(float delayTime, float timeNum, float endY, Callback<> compCB) {
  seconds = timeNum;
  high = endY;
  then = std::move(compCB);
  if (object().box) object().box->alpha = 0;
  after(delayTime, &TweenTxt::StartPlayAnim);
}
void TweenTxt::StartPlayAnim() {
  const Ref<Component> box = object().box;
  if (box) tween(box, "alpha", 1, .15);
  const TweenOptions evenly{.ease = EaseType::linear};  // otherwise a later line would catch up with this one
  move(&object(), object().local.position + Vec3(0, high, 0), seconds + .4, evenly)->onComplete.add(this, [this] {
    const Callback<> end = std::exchange(then, {});
    end();
    destroy(Ref<SceneObject>(&object()));
  });
}
void TweenTxt::onDisable() {
  // A line that is disabled early drops its callback without calling it.
  then = {};
  destroy(Ref<SceneObject>(&object()));
}

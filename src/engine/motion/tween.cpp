/*
 * Runs tweens, which call a function with an eased progress until their time is over. tween()
 * registers one in a shared list, and runTweens() steps the list whenever the loop raises
 * onMotion, then drops those that are finished or killed. The other functions wrap this for poses
 * and described fields. FieldMix does the latter by turning any supported value into up to four
 * floats, mixing those and writing them back.
 */
#include "engine/motion/tween.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

static std::vector<Ref<Tween>> tweens;

void runTweens() {
  // Works on a copy, because callbacks may start tweens and so change the list. New ones take
  // their first step in the next run, and those killed meanwhile are skipped by the test of `on`.
  const std::vector<Ref<Tween>> all = tweens;
  for (const auto& tween : all)
    if (tween->on) guarded("tween", [&] { tween->step(tween->options.unscaled ? loop.realTime : loop.time); });
  std::erase_if(tweens, [](const auto& tween) { return !tween->on; });
}

Ref<Tween> tween(double seconds, Callback<float> change, const TweenOptions& options) {
  // The static initialiser hooks into the loop once, with the first tween.
  static const bool once = (loop.onMotion.add(forever(), [] { runTweens(); }), true);
  (void)once;
  const Ref<Tween> made = make<Tween>();
  made->change = std::move(change);
  made->options = options;
  made->seconds = seconds;
  made->begin = (options.unscaled ? loop.realTime : loop.time) + options.delay;
  tweens.push_back(made);
  return made;
}

void Tween::show(double round) {
  double part = std::min(round - std::floor(round), 1.0);
  // A round of exactly 1 shows part 1 of round 0; otherwise a finished tween would jump back to
  // its start.
  const bool whole = round > 0 && part == 0;  // the end of the last round, not the start of the next
  const int64_t index = int64_t(round) - whole;
  if (whole) part = 1;
  // Odd rounds run in reverse: round 1.25 shows 0.75. Two rounds with `back` therefore end where
  // they started.
  if (options.back && index % 2) part = 1 - part;
  const EasingFunction ease = easing(options.ease);
  change(ease ? ease(0, 1, float(part)) : punch(1, float(part)));
}

void Tween::step(double now) {
  if (!change) return void(on = false);
  if (now < begin) return;
  // Without a duration all rounds count as done, so the tween finishes in its first step. With
  // loops of 0 or less it runs until it is killed.
  const double round = seconds > 0 ? (now - begin) / seconds : options.loops;
  if (options.loops > 0 && round >= options.loops) return finish();
  show(round);
}

void Tween::finish() {
  // Switched off first, so a kill() from within the callbacks does nothing and onComplete can't be
  // raised twice.
  on = false;
  // An endless tween that is completed by kill() shows the end of its first round.
  show(std::max(1, options.loops));
  onComplete();
}

void Tween::kill(bool complete) {
  if (!on) return;
  // Without `complete`, the value stays where it is and onComplete isn't raised.
  if (complete) finish();
  on = false;
}

int killTweens(const Object* owner, std::string_view id, bool complete) {
  int count = 0;
  // Iterates over a copy because completing a tween may start others. A null owner or an empty id
  // matches every tween. The entries themselves are removed by runTweens().
  for (const auto& tween : std::vector(tweens)) {
    if (!tween->on || (owner && tween->change.owner.get() != owner) || (!id.empty() && tween->options.id != id)) continue;
    tween->kill(complete);
    ++count;
  }
  return count;
}

// --- tweens of scene objects

template <class Part>
static Ref<Tween> tweenPose(const Ref<SceneObject>& object, Part Pose::*part, Part to, double seconds, const TweenOptions& options) {
  if (!object) return nullptr;
  // Also handed over as the callback's owner, by which killTweens() finds the tweens of an object.
  SceneObject* const self = object.get();
  return tween(seconds,
               {self,
                [=, from = Part(), begun = false](float done) mutable {
                  // The start is read at the first step, not at creation, so changes made during a
                  // delay are respected.
                  if (!std::exchange(begun, true)) from = self->local.*part;
                  if constexpr (std::is_same_v<Part, Quat>) self->local.*part = slerp(from, to, done);
                  else self->local.*part = mix(from, to, done);
                }},
               options);
}

Ref<Tween> move(const Ref<SceneObject>& object, Vec3 to, double seconds, const TweenOptions& options) {
  return tweenPose(object, &Pose::position, to, seconds, options);
}
Ref<Tween> scale(const Ref<SceneObject>& object, Vec3 to, double seconds, const TweenOptions& options) {
  return tweenPose(object, &Pose::scale, to, seconds, options);
}
Ref<Tween> turn(const Ref<SceneObject>& object, Vec3 to, double seconds, const TweenOptions& options) {
  // The target is an orientation, not a number of turns: 0 and 720 degrees are the same.
  return tweenPose(object, &Pose::rotation, Quat::euler(to), seconds, options);
}

// Shakes an object less and less, and leaves it where it was.
Ref<Tween> shake(const Ref<SceneObject>& object, Vec3 strength, double seconds, const TweenOptions& options) {
  if (!object) return nullptr;
  SceneObject* const self = object.get();
  return tween(seconds,
               {self,
                [=, before = Vec3()](float done) mutable {
                  const float swing = (1 - done) * std::sin(done * 70);
                  // At the end the offset is exactly zero. At the start the vertical part is
                  // suppressed, as its cosine would begin with a jump to full strength.
                  const Vec3 now = done >= 1
                                       ? Vec3()
                                       : Vec3(strength.x * swing, strength.y * (1 - done) * std::cos(done * 53) * (done > 0 ? 1.f : 0.f),
                                              strength.z * swing);
                  // Applies only the difference from the last offset, so other code can move the
                  // object during the shake.
                  self->local.position += now - before;
                  before = now;
                }},
               options);
}

// --- tweens of described fields

// Every value that can be animated consists of up to four numbers.
template <class T> static void toNumbers(const void* field, float* to) {
  // Types other than colours and plain numbers are copied as raw floats, so they must consist of
  // nothing else.
  const T& value = *static_cast<const T*>(field);
  if constexpr (std::is_same_v<T, Colour>) {
    to[0] = value.r;
    to[1] = value.g;
    to[2] = value.b;
    to[3] = value.a;
  } else if constexpr (std::is_arithmetic_v<T>) to[0] = float(value);
  else std::copy_n(reinterpret_cast<const float*>(&value), sizeof(T) / sizeof(float), to);
}
template <class T> static void fromNumbers(void* field, const float* from) {
  T& value = *static_cast<T*>(field);
  if constexpr (std::is_same_v<T, Colour>) {
    uint8_t* const parts[] = {&value.r, &value.g, &value.b, &value.a};
    // Rounds to the nearest step and limits the range, since eases that overshoot would wrap a
    // byte around: 260 becomes 255.
    for (int i = 0; i < 4; ++i) *parts[i] = uint8_t(std::clamp(from[i] + .5f, 0.f, 255.f));
  } else if constexpr (std::is_arithmetic_v<T>) value = T(from[0]);
  else std::copy_n(from, sizeof(T) / sizeof(float), reinterpret_cast<float*>(&value));
}

// The conversions for one type of field, found by comparing the address of its kind.
struct Movable {
  const Kind* kind;
  void (*to)(const void*, float*);
  void (*from)(void*, const float*);
};
template <class T> constexpr Movable movable{&kindOf<T>, &toNumbers<T>, &fromNumbers<T>};
constexpr Movable movables[] = {movable<float>, movable<double>, movable<int>,  movable<Vec2>,
                                movable<Vec3>,  movable<Quat>,   movable<Rect>, movable<Colour>};

// For a scene object, "position" works, too, although it isn't a described field.
FieldMix::FieldMix(Object& object, std::string_view name, const Json& end, const Json& start) {
  if (auto* part = dynamic_cast<SceneObject*>(&object); part && name == "position") {
    this->object = &object;
    field = &part->local.position;
    while (movables[kind].kind != &kindOf<Vec3>) ++kind;
    const Vec3 last = as<Vec3>(end, part->local.position), first = as<Vec3>(start, part->local.position);
    toNumbers<Vec3>(&last, to);
    toNumbers<Vec3>(&first, from);
    return;
  }
  const Type* type = Type::of(object);
  const Member* member = type ? type->member(name) : nullptr;
  // Searches the table for the field's type; `kind` ends at the table's size if there is none.
  for (; member && member->kind && kind < int(std::size(movables)) && movables[kind].kind != member->kind; ++kind) {}
  // Leaves `object` unset, so show() does nothing for such a field.
  if (!member || !member->kind || kind == int(std::size(movables))) {
    logError(std::string(type ? type->name : "an object without names") + " has no field " + std::string(name) + " that could move");
    return;
  }
  this->object = &object;
  field = member->in(type->from(&object));
  const Movable& movable = movables[kind];
  float now[4] = {};
  movable.to(field, now);
  const auto numbers = [&](const Json& value, float* to) {  // the field's own type reads the value
    // The value is read into the real field, converted, and then the field is restored from `now`.
    // A null value leaves the field alone, so its current value is used.
    if (!value.isNull()) member->kind->read(*member->kind, field, value);
    movable.to(field, to);
    movable.from(field, now);
  };
  numbers(end, to);
  numbers(start, from);
}

void FieldMix::show(float part) const {
  if (!object) return;
  float now[4];
  for (int i = 0; i < 4; ++i) now[i] = mix(from[i], to[i], part);
  movables[kind].from(field, now);
}

Ref<Tween> tween(const Ref<Component>& component, std::string_view field, const Json& to, double seconds, const TweenOptions& options) {
  if (!component) return nullptr;
  Component* const self = component.get();
  return tween(seconds,
               {self,
                [=, name = std::string(field), mix = FieldMix(), begun = false](float part) mutable {
                  // Built at the first step, so the tween begins from the value that the field has
                  // then. The name is stored as a string because the view may not live that long.
                  if (!std::exchange(begun, true)) mix = FieldMix(*self, name, to);
                  mix.show(part);
                }},
               options);
}

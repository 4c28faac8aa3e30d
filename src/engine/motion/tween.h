// Animates values over time. Tweens run after the frame's updates and end with their owner.
//   move(&panel->object(), {0, 100}, 0.3, {.ease = EaseType::easeOutBack});
//   tween(0.f, 1.f, 0.5, {this, &Bar::fill});        tween(label, "alpha", 0, 0.2);
#pragma once
#include "engine/motion/ease.h"
#include "engine/scene/scene.h"

struct TweenOptions {
  EaseType ease = EaseType::easeOutQuad;
  double delay = 0;
  int loops = 1;          // below 1: for ever
  bool back = false;      // every second loop runs backwards
  bool unscaled = false;  // real time: also while the game is paused
  std::string id = {};
};

class Tween : public Object {
 public:
  Event<> onComplete;
  bool running() const { return on; }
  void kill(bool complete = false);  // complete: jumps to the end and raises onComplete

 private:
  friend Ref<Tween> tween(double, Callback<float>, const TweenOptions&);
  friend void runTweens();
  friend int killTweens(const Object*, std::string_view, bool);
  void step(double now);
  void finish();
  void show(double round);
  Callback<float> change;
  TweenOptions options;
  double seconds = 0, begin = 0;
  bool on = true;
};

Ref<Tween> tween(double seconds, Callback<float> change,
                 const TweenOptions& options = {});  // calls `change` with the progress: 0 at the start, 1 at the end
template <class T>
Ref<Tween> tween(T from, T to, double seconds, std::type_identity_t<Callback<const T&>> change, const TweenOptions& options = {}) {
  return tween(seconds, {change.owner.get(), [from, to, change](float part) { change(mix(from, to, part)); }}, options);
}
// Animates a described field: a number, point, rectangle, rotation or colour. It starts from the field's value at the end of the delay.
Ref<Tween> tween(const Ref<Component>& component, std::string_view field, const Json& to, double seconds, const TweenOptions& options = {});
Ref<Tween> move(const Ref<SceneObject>& object, Vec3 to, double seconds, const TweenOptions& options = {});  // relative to its parent
Ref<Tween> scale(const Ref<SceneObject>& object, Vec3 to, double seconds, const TweenOptions& options = {});
Ref<Tween> turn(const Ref<SceneObject>& object, Vec3 toDegrees, double seconds, const TweenOptions& options = {});
Ref<Tween> shake(const Ref<SceneObject>& object, Vec3 strength, double seconds, const TweenOptions& options = {});

// Stops the tweens of an owner, those with an id, or those that match both. Returns how many there were.
int killTweens(const Object* owner, std::string_view id = {}, bool complete = false);

// Moves a field from one value to another. The caller says how far it is.
class FieldMix {
 public:
  FieldMix() = default;
  FieldMix(Object& object, std::string_view field, const Json& to, const Json& from = {});  // no `from`: the current value
  void show(float part) const;
  explicit operator bool() const { return field; }

 private:
  Ref<Object> object;
  void* field = nullptr;
  int kind = 0;
  float from[4] = {}, to[4] = {};
};

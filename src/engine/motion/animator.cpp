#include "engine/motion/animator.h"

#include <algorithm>
#include <set>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

DESCRIBE("AnimationEvent", AnimationEvent, void, at, call, with);
DESCRIBE("AnimationMove", AnimationMove, void, part, field, from, to, at, seconds, ease);
DESCRIBE("AnimationStep", AnimationStep, void, from, on, to, above, below);
DESCRIBE("AnimationState", AnimationState, void, name, next, seconds, loop, moves, events);
DESCRIBE("Animation", Animation, void, start, states, steps);
DESCRIBE("Animator", Animator, void, animation, speed, unscaled, (Play, overload<void(const std::string&, float)>), SetTrigger, SetFloat);

const AnimationState* Animator::find(std::string_view name) const {
  if (!animation) return nullptr;
  const auto found = std::ranges::find(animation->states, name, &AnimationState::name);
  return found == animation->states.end() ? nullptr : &*found;
}

const AnimationStep* Animator::step(std::string_view on, float value) const {
  if (!animation) return nullptr;
  const auto found = std::ranges::find_if(animation->steps, [&](const AnimationStep& step) {
    return step.on == on && (step.from.empty() || step.from == now) &&
           (step.above == step.below || value > step.above || value < step.below);
  });
  return found == animation->steps.end() ? nullptr : &*found;
}

void Animator::missing(const std::string& what) const {
  static std::set<std::string> told;
  const std::string text = "the animation of " + object().name + " has no " + what;
  if (told.insert(text).second) logWarning(text);
}

void Animator::onEnable() {
  if (now.empty() && animation && !animation->start.empty()) Play(animation->start);
}

void Animator::play(std::string state, float normalizedTime, Callback<> after) {
  const AnimationState* found = find(state);
  now = state;
  then = std::move(after);
  mixes.clear();
  played = 0;
  ended = false;
  time = found ? normalizedTime * found->seconds : 1;
  if (!found) {
    missing("state " + state);
    return over();
  }
  for (const AnimationMove& move : found->moves) {
    const Ref<SceneObject> part = move.part.empty() ? Ref<SceneObject>(&object()) : object().child(move.part);
    FieldMix& mix = mixes.emplace_back();
    for (const auto& component : part ? part->all() : std::vector<Ref<Component>>())
      if (const Type* type = Type::of(*component); type && type->member(move.field)) {
        mix = FieldMix(*component, move.field, move.to, move.from);
        break;
      }
    if (!mix) missing("part " + move.part + " with a field " + move.field);
  }
  show(time);
  if (found->seconds <= 0) over();
}

void Animator::SetTrigger(const std::string& name) {
  if (const AnimationStep* step = this->step(name, 0)) Play(step->to);
  else missing("trigger " + name + " from " + now);
}

void Animator::SetFloat(const std::string& name, float value) {
  floats[name] = value;
  if (const AnimationStep* step = this->step(name, value); step && step->to != now) Play(step->to);
}

float Animator::GetFloat(std::string_view name) const {
  const auto found = floats.find(name);
  return found == floats.end() ? 0 : found->second;
}

float Animator::normalizedTime() const {
  const AnimationState* state = find(now);
  return !state || state->seconds <= 0 ? 1 : time / state->seconds;
}

void Animator::show(float at) {
  const AnimationState* state = find(now);
  for (size_t i = 0; state && i < std::min(mixes.size(), state->moves.size()); ++i) {
    const AnimationMove& move = state->moves[i];
    const float length = move.seconds > 0 ? move.seconds : state->seconds - move.at;
    const float part = length > 0 ? std::clamp((at - move.at) / length, 0.f, 1.f) : 1;
    const EasingFunction ease = easing(move.ease);
    mixes[i].show(ease ? ease(0, 1, part) : punch(1, part));
  }
}

void Animator::onUpdate() {
  const AnimationState* state = find(now);
  if (ended || !state) return;
  const Ref<Animation> keep = animation;
  time += (unscaled ? loop.realDelta : loop.delta) * speed;
  const float length = state->seconds;
  show(state->loop ? std::fmod(time, length) : std::min(time, length));
  for (const int count = int(state->events.size()); count && (state->loop || played < count);) {
    const AnimationEvent& event = state->events[size_t(played % count)];
    if (float(played / count) * length + event.at > time) break;
    ++played;
    const Any with[] = {event.with};
    object().send(event.call, std::span(with, event.with.isNull() ? 0 : 1), false);
    if (find(now) != state || ended) return;  // it plays something else now
  }
  if (!state->loop && time >= length) over();
}

void Animator::over() {
  ended = true;
  const std::string was = now;
  const Callback<> last = std::exchange(then, {});
  const AnimationState* state = find(was);
  ++depth;  // states without a length that follow each other in a ring would never let go
  if (state && !state->next.empty() && depth < 20) Play(state->next);
  --depth;
  last();
  onStateEnd(was);
}

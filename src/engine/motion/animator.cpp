/*
 * Plays one state of an Animation at a time and turns its running time into field values, events,
 * root motion and a change to the next state. play() picks the clip or the state's own motion,
 * resets the clock and binds the moves to fields. advance() then moves the clock, from onUpdate()
 * or from the loop's fixed steps, and runs carry(), show(), callEvents() and over() in that order.
 * Events and listeners may call Play() in the middle of this, so the counter `plays` is compared
 * before and after to notice a replaced state.
 */
#include "engine/motion/animator.h"

#include <algorithm>
#include <set>

#include "engine/core/log.h"
#include "engine/scene/loop.h"

DESCRIBE_ENUM("AnimatorUpdateMode", AnimatorUpdateMode, Normal, AnimatePhysics, UnscaledTime);
DESCRIBE("AnimationStep", AnimationStep, void, from, on, to, above, below);
DESCRIBE("AnimationState", AnimationState, void, name, next, clip, (length, "seconds"), loop, moves, events);
DESCRIBE("Animation", Animation, void, start, speedParameter, layers, states, steps);
DESCRIBE("Animator", Animator, void, animation, speed, updateMode, applyRootMotion, (Play, overload<void(const std::string&, float)>),
         SetTrigger, SetFloat, SetBool);

// --- states and clips

int Animator::StringToHash(std::string_view name) {
  // 32-bit FNV-1a. The final shift drops the lowest bit, so the result is never negative as an
  // int.
  uint32_t hash = 2166136261u;
  for (const char letter : name) hash = (hash ^ uint8_t(letter)) * 16777619u;
  return int(hash >> 1);
}

static int pathHashOf(const std::string& state) { return Animator::StringToHash("Base Layer." + state); }

bool AnimatorStateInfo::IsName(std::string_view name) const {
  const int hash = Animator::StringToHash(name);
  return hash == shortNameHash || hash == fullPathHash;
}

const AnimationState* Animator::find(std::string_view name) const {
  if (!animation) return nullptr;
  const auto found = std::ranges::find(animation->states, name, &AnimationState::name);
  return found == animation->states.end() ? nullptr : &*found;
}

std::string Animator::stateNamed(int hash) const {
  if (!animation) return {};
  for (const AnimationState& state : animation->states)
    if (StringToHash(state.name) == hash || pathHashOf(state.name) == hash) return state.name;
  return {};
}

Ref<AnimationClip> Animator::clipOf(std::string_view state) const {
  // An override counts even for a state that the animation lacks, but a null override falls back
  // to the state's own clip.
  if (const auto other = overrides.find(state); other != overrides.end() && other->second) return other->second;
  const AnimationState* found = find(state);
  return found ? found->clip : nullptr;
}

const Motion* Animator::motion() const {
  // A clip takes precedence over the length, moves and events that the state itself defines.
  if (clip) return clip.get();
  return playing && !playing->states.empty() ? current : nullptr;  // an animation becomes empty when its bundle closes
}

float Animator::partOf(std::string_view state, float seconds) const {
  const Ref<AnimationClip> its = clipOf(state);
  const Motion* found = its ? static_cast<const Motion*>(its.get()) : find(state);
  return found && found->length > 0 ? seconds / found->length : 0;
}

void Animator::missing(const std::string& what) const {
  // Shared by all animators, so objects of the same name that lack the same thing produce one
  // warning between them.
  static std::set<std::string> told;
  const std::string text = "the animation of " + object().name + " has no " + what;
  if (told.insert(text).second) logWarning(text);
}

// --- playing

void Animator::play(std::string state, float normalizedTime, Callback<> after) {
  // `state` is a copy because over() passes current->next, which lives in the animation that this
  // assignment may release.
  playing = animation;
  current = find(state);
  clip = current ? clipOf(state) : nullptr;
  now = std::move(state);
  nameHash = StringToHash(now);
  pathHash = pathHashOf(now);
  then = std::move(after);
  mixes.clear();
  fade = {};
  played = 0;
  ended = false;
  // Identifies this call. If a listener of onStateEnter plays another state, `plays` moves on and
  // the check below doesn't end that newer state.
  const int mine = ++plays;
  const Motion* found = motion();
  time = found ? normalizedTime * found->length : 1;
  if (!found) {
    missing("state " + now);
    return over();
  }
  bindMoves(*found);
  show(*found);
  // Listeners get a copy of the name, since a nested Play() overwrites `now`.
  onStateEnter(std::string(now));
  if (mine == plays && found->length <= 0) over();
}

void Animator::bindMoves(const Motion& motion) {
  for (const AnimationMove& move : motion.moves) {
    const Ref<SceneObject> part = move.part.empty() ? Ref<SceneObject>(&object()) : object().child(move.part);
    // Adds an entry even if nothing can be bound, because show() pairs mixes and moves by index. A
    // move without a start value takes the one that the field has now.
    FieldMix& mix = mixes.emplace_back();
    for (const auto& component : part ? part->all() : std::vector<Ref<Component>>())
      if (const Type* type = Type::of(*component); type && type->member(move.field)) {
        mix = FieldMix(*component, move.field, move.to, move.from);
        break;
      }
    // Position belongs to the scene object itself, so it is tried only after no component has
    // offered a field of that name.
    if (!mix && part && move.field == "position") mix = FieldMix(*part, move.field, move.to, move.from);
    if (!mix) missing("part " + move.part + " with a field " + move.field);
  }
}

void Animator::CrossFade(const std::string& state, float seconds, float normalizedTime) {
  // Must be taken before Play(), which replaces the clip and time and clears the fade. Without an
  // old clip there is nothing to fade from.
  const Moment from{clip, time};
  Play(state, normalizedTime);
  if (seconds > 0 && from.clip) fade = {from, seconds, seconds};
}

// --- parameters and layers

const AnimationStep* Animator::step(std::string_view on, float value) const {
  if (!animation) return nullptr;
  // The first match in the list wins. Equal limits, such as two zeros, mean no limit; otherwise
  // passing either one is enough. With above 0.5 and below 0, the values 0.7 and -0.1 match, but
  // 0.3 doesn't.
  const auto found = std::ranges::find_if(animation->steps, [&](const AnimationStep& step) {
    return step.on == on && (step.from.empty() || step.from == now) &&
           (step.above == step.below || value > step.above || value < step.below);
  });
  return found == animation->steps.end() ? nullptr : &*found;
}

void Animator::SetTrigger(const std::string& name) {
  if (const AnimationStep* step = this->step(name, 0)) Play(step->to);
  else missing("trigger " + name + " from " + now);
}

void Animator::SetFloat(const std::string& name, float value) {
  floats[name] = value;
  // Unlike a trigger, a number doesn't restart the state that is already playing, so it can be set
  // in every frame.
  if (const AnimationStep* step = this->step(name, value); step && step->to != now) Play(step->to);
}

float Animator::GetFloat(std::string_view name) const {
  if (const auto found = floats.find(name); found != floats.end()) return found->second;
  // An unset speed parameter counts as 1, because pace() multiplies by it and 0 would freeze the
  // animation.
  return animation && name == animation->speedParameter ? 1 : 0;
}

float Animator::pace() const {
  return animation && !animation->speedParameter.empty() ? speed * GetFloat(animation->speedParameter) : speed;
}

void Animator::SetLayerWeight(int layer, float weight) {
  if (layer >= 0 && layer < layerCount()) weights[layer] = weight;
}

float Animator::GetLayerWeight(int layer) const {
  const auto found = weights.find(layer);
  // Until a weight is set, layer 0 counts fully and the others not at all.
  return found != weights.end() ? found->second : layer == 0;
}

// --- current state

float Animator::normalizedTime() const {
  const Motion* found = motion();
  return !found || found->length <= 0 ? 1 : float(time / found->length);
}

AnimatorStateInfo Animator::GetCurrentAnimatorStateInfo(int) const {
  const Motion* found = motion();
  if (!found) return {};
  return {pathHash, nameHash, normalizedTime(), found->length, found->loop};
}

Animator::Moment Animator::shown() const {
  const bool stepped = updateMode == AnimatorUpdateMode::AnimatePhysics && running();
  // The clock of such an animator moves in fixed steps, so drawing adds what has passed since.
  // With a step of 0.02, a loop time of 1.03 and a fixed time of 1.02, it adds 0.01 times the
  // pace.
  return {clip, time + (stepped ? std::clamp(loop.time - loop.fixedTime, 0., double(loop.fixedStep)) * pace() : 0)};
}

// --- advancing

static std::vector<Ref<Animator>> runningAnimators;

void Animator::onEnable() {
  static bool hooked = false;
  // One hook serves all animators and stays for good.
  if (!std::exchange(hooked, true)) loop.onFixedMotion.add(forever(), [] { advanceAllFixed(); });
  runningAnimators.push_back(this);
  // Applies only if no state has been played yet, so enabling again resumes the old state instead
  // of restarting.
  if (now.empty() && animation && !animation->start.empty()) Play(animation->start);
}

void Animator::onDisable() {
  // Entries are cleared, not erased, because this may run inside the loop of advanceAllFixed(),
  // whose indices must not shift. That method removes them at its next start.
  for (Ref<Animator>& each : runningAnimators)
    if (each.get() == this) each = nullptr;
}

void Animator::advanceAllFixed() {
  std::erase_if(runningAnimators, [](const Ref<Animator>& each) { return !each; });
  // Uses indices because an animation may enable further animators and make the vector reallocate.
  // The count is fixed beforehand, so those wait for the next step.
  for (size_t i = 0, count = runningAnimators.size(); i < count; ++i)
    if (Animator* each = runningAnimators[i].get(); each && each->updateMode == AnimatorUpdateMode::AnimatePhysics)
      guarded("animation", [&] { each->advance(loop.fixedStep); });
}

void Animator::onUpdate() {
  if (updateMode != AnimatorUpdateMode::AnimatePhysics) advance(updateMode == AnimatorUpdateMode::Normal ? loop.delta : loop.realDelta);
}

void Animator::advance(float seconds) {
  const Motion* found = motion();
  if (!found) return;
  // These two references keep `found` valid while events play other states or replace the
  // animation.
  const Ref<Animation> keepStates = playing;
  const Ref<AnimationClip> keepClip = clip;
  const int mine = plays;
  const float before = float(time);
  // A negative pace runs backwards, but not beyond the start.
  time = std::max(0., time + double(seconds) * pace());
  fade.left = std::max(0.f, fade.left - seconds * std::abs(speed));
  carry(before, float(time));
  // A state that has ended no longer writes its fields or calls events, so other code can change
  // those fields. The clock and onMoved continue.
  if (!ended) {
    show(*found);
    callEvents(*found);
    if (mine == plays && !found->loop && time >= found->length) over();
  }
  onMoved();
}

void Animator::show(const Motion& motion) {
  // A looping motion wraps around, while any other stays at its end: at 2.5 s with a length of 2
  // s, the first shows 0.5 s and the second 2 s.
  const float at = motion.loop && motion.length > 0 ? float(std::fmod(time, motion.length)) : std::min(float(time), motion.length);
  for (size_t i = 0; i < std::min(mixes.size(), motion.moves.size()); ++i) {
    const AnimationMove& move = motion.moves[i];
    // Without this, a later move that is still waiting would write its start value over the result
    // of the one before. Only the directly preceding entry is compared, so moves of one field must
    // be adjacent and in order of time.
    if (at < move.at && i && motion.moves[i - 1].part == move.part && motion.moves[i - 1].field == move.field)
      continue;  // the previous move of this field still applies
    // A move at 0.2 s that takes 0.4 s is a quarter done at 0.3 s. One without any length jumps to
    // its end.
    const float length = move.seconds > 0 ? move.seconds : motion.length - move.at;
    const float part = length > 0 ? std::clamp((at - move.at) / length, 0.f, 1.f) : 1;
    const EasingFunction ease = easing(move.ease);
    mixes[i].show(ease ? ease(0, 1, part) : punch(1, part));
  }
}

void Animator::callEvents(const Motion& motion) {
  const int mine = plays, count = int(motion.events.size());
  while (mine == plays && count && (motion.loop || played < count)) {  // an event may play another state
    // `played` gives both the event and the round. With 2 events and 3 calls so far, the next is
    // event 1 of round 1, due at one length plus its `at`. The events must be sorted by time,
    // since the first one not yet due stops the search.
    const AnimationEvent& event = motion.events[size_t(played % count)];
    if (float(played / count) * motion.length + event.at > time) break;
    // Counted before sending: if the event plays another state, play() sets the count to 0, and a
    // later increment would skip that state's first event.
    ++played;
    const Any with[] = {event.with};
    object().send(event.call, std::span(with, event.with.isNull() ? 0 : 1), false);
  }
}

// Computes the root motion between two times. With applyRootMotion it also moves the object, or leaves that to listeners of onMoved.
void Animator::carry(float from, float to) {
  // Cleared first, so that listeners of onMoved don't see the movement of an earlier advance.
  deltaPosition = {};
  deltaRotation = {};
  if (!clip || clip->length <= 0 || (clip->rootMotion == Vec3() && clip->rootTurn == 0)) return;
  if (!clip->loop) {
    // Stops the movement at the clip's end. With a length of 2 s, a step from 1.8 to 2.1 gives a
    // tenth of the root motion. Looping clips need no limit, as each round adds the full motion
    // again.
    from = std::min(from, clip->length);
    to = std::min(to, clip->length);
  }
  const float part = (to - from) / clip->length;
  deltaPosition = object().world().rotation * (clip->rootMotion * part);
  deltaRotation = Quat::around({0, 1, 0}, clip->rootTurn * part);
  if (!applyRootMotion || onMoved.count()) return;
  object().setPosition(object().position() + deltaPosition);
  object().local.rotation = object().local.rotation * deltaRotation;
}

void Animator::over() {
  ended = true;
  // The name and the callback are taken out before Play() overwrites both. The next state has
  // therefore already begun, and raised onStateEnter, when the callback and onStateEnd of the old
  // one run.
  const std::string was = now;
  const Callback<> last = std::exchange(then, {});
  ++depth;  // prevents an endless loop of states without a length that lead to each other
  // A motion implies that `playing` and `current` are set, so motion() must be tested first.
  if (motion() && !playing->states.empty() && !current->next.empty() && depth < 20) Play(current->next);
  --depth;
  last();
  onStateEnd(was);
}

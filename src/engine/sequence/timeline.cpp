/*
 * Plays a Timeline in real time. Each update advances `now`, shows the moves at that moment, then
 * starts the cues passed since the last update and handles the end. The state of each move is in
 * `moving`, at the same index as in the timeline, and is reset by rewind. The director keeps the
 * sequences it has begun, to close them when it stops, jumps or is disabled.
 */
#include "engine/sequence/timeline.h"

#include "engine/core/log.h"
#include "engine/scene/loop.h"
#include "engine/sequence/sequencer.h"

DESCRIBE("TimelineCue", TimelineCue, void, at, sequence);
DESCRIBE("Timeline", Timeline, void, duration, moves, cues);
DESCRIBE_ENUM("DirectorWrapMode", DirectorWrapMode, Hold, Loop, None);
DESCRIBE("PlayableDirector", PlayableDirector, void, playableAsset, extrapolationMode, playOnAwake, stopped, Play, Stop);

void PlayableDirector::onStart() {
  if (playOnAwake && !playing) Play();
}

void PlayableDirector::Play() {
  playing = bool(playableAsset);
  rewind();
}

void PlayableDirector::rewind() {
  now = 0;
  // Below 0, so that a cue at 0 is still passed by the first update.
  cuedUntil = -1;
  moving.assign(playableAsset ? playableAsset->moves.size() : 0, {});
}

void PlayableDirector::Stop() {
  if (!std::exchange(playing, false)) return;
  closeSequences();
  stopped(this);
}

// `cuedUntil` stays as it was. After a jump from 2 to 5, the next update plays the cues after 2 up
// to 5 and beyond; a jump back repeats none.
void PlayableDirector::goOn(double moment) {
  closeSequences();
  now = moment;
}

void PlayableDirector::closeSequences() {
  for (const Ref<Sequencer>& each : std::exchange(sequences, {}))
    if (each) each->Close();
}

void PlayableDirector::onUpdate() {
  if (!playing) return;
  const Ref<Timeline> timeline = playableAsset;
  now = std::min(now + loop.realDelta, duration());
  // The asset may have been replaced since rewind, so the two lengths can differ.
  for (size_t i = 0; i < std::min(moving.size(), timeline->moves.size()); ++i) show(timeline->moves[i], moving[i]);

  const double from = std::exchange(cuedUntil, now);
  std::erase_if(sequences, [](const Ref<Sequencer>& each) { return !each; });
  // With updates at 0.98 and 1.01, a cue at 1 is played by the second one only. `playing` is
  // tested for each cue, as a sequence may stop the director.
  for (const TimelineCue& cue : timeline->cues)
    if (playing && from < cue.at && cue.at <= now) sequences.push_back(Sequencer::Play(cue.sequence, {.speaker = &object()}));

  if (now < duration()) return;
  // Hold does nothing here: the director still counts as playing and goes on showing the end.
  if (extrapolationMode == DirectorWrapMode::Loop) rewind();
  else if (extrapolationMode == DirectorWrapMode::None) Stop();
}

// Runs when a move begins, not when the timeline does, so a move without `from` continues from
// where earlier moves have left the value. A field is taken from the first component that has it.
void PlayableDirector::bind(const AnimationMove& move, Moving& state) const {
  state.part = move.part.empty() ? Ref<SceneObject>(&object()) : object().child(move.part);
  if (!state.part) return logError("the timeline of " + object().name + " has no part " + move.part);
  if (move.field == "position" || move.field == "scale") {
    state.ofPose = move.field == "position" ? &Pose::position : &Pose::scale;
    state.from = as<Vec3>(move.from, state.part->local.*state.ofPose);
    return;
  }
  for (const Ref<Component>& component : state.part->all())
    if (const Type* type = Type::of(*component); !state.field && type && type->member(move.field))
      state.field = FieldMix(*component, move.field, move.to, move.from);
  if (!state.field) logError("the timeline of " + object().name + " has no field " + move.field);
}

void PlayableDirector::show(const AnimationMove& move, Moving& state) const {
  if (state.done || now < move.at) return;
  if (!std::exchange(state.begun, true)) bind(move, state);
  // Without a length, the move lasts until the end of the timeline.
  const double length = move.seconds > 0 ? move.seconds : duration() - move.at;
  state.done = now >= move.at + length;
  // A move at 1 for 2 seconds is half done at 2. The last step is exactly 1, so the end value is
  // reached, and a length of 0 is never divided by.
  const float part = state.done ? 1 : float((now - move.at) / length);
  const EasingFunction ease = easing(move.ease);
  const float eased = ease ? ease(0, 1, part) : punch(1, part);
  if (state.field) state.field.show(eased);
  else if (state.part && state.ofPose) state.part->local.*state.ofPose = mix(state.from, as<Vec3>(move.to), eased);
}

/*
 * Describes the animation data for the engine and computes a figure's posture at a given time by
 * easing between neighbouring entries of a list.
 */
#include "engine/motion/clip.h"

DESCRIBE_ENUM("WrapMode", WrapMode, Default, Once, Loop, PingPong, ClampForever);
DESCRIBE("AnimationEvent", AnimationEvent, void, at, call, with);
DESCRIBE("AnimationMove", AnimationMove, void, part, field, from, to, at, seconds, ease);
DESCRIBE("Posture", Posture, void, at, shift, stretch, lean, alpha, glow);
DESCRIBE("AnimationClip", AnimationClip, void, name, length, loop, frameRate, wrapMode, moves, events, rootMotion, rootTurn, film, blows,
         postures, unpainted);

Posture mix(const Posture& from, const Posture& to, float part) {
  return {mix(from.at, to.at, part),
          from.shift + (to.shift - from.shift) * part,
          from.stretch + (to.stretch - from.stretch) * part,
          mix(from.lean, to.lean, part),
          mix(from.alpha, to.alpha, part),
          mix(from.glow, to.glow, part)};
}

Posture postureAt(const std::vector<Posture>& postures, float seconds) {
  // Starts from the neutral default at 0 s, so a first posture at 0.4 s is eased into: at 0.1 s a
  // quarter of the time has passed, which gives a part of about 0.16. The list must be sorted by
  // time. After the last entry its posture stays.
  Posture before;
  for (const Posture& next : postures) {
    if (next.at > seconds) {
      const float part = (seconds - before.at) / (next.at - before.at);
      return mix(before, next, part * part * (3 - 2 * part));
    }
    before = next;
  }
  return before;
}

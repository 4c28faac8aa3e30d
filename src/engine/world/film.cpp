/*
 * Chooses which painted state of a picture stands in for an animation clip, and which of its
 * frames is due. filmFrame gets the state from paintedFilm, then has fromBlow shift and stretch
 * the clip's time, so that the painted blow falls on the nearest blow of the clip. If no state
 * fits, or the film has not begun or is over, it shows "stand" instead.
 */
#include "engine/world/film.h"

#include "engine/draw/display.h"

std::string paintedFilm(const Json& about, const AnimationClip& clip) {
  const Json& play = about["play"];
  const std::vector<Json>& attacks = about["attacks"].items();
  for (const std::string& wanted : clip.film) {
    if (play.has(wanted)) return wanted;
    for (size_t n = 0; n < attacks.size(); ++n) {
      const size_t index = wanted == "other" ? attacks.size() - 1 - n : n;  // the last attack looks best
      if (wanted != "other" && attacks[index]["range"].str() != wanted) continue;
      // The first attack is painted as "attack", the second as "attack2". If the picture lacks
      // that state, the search goes on.
      if (std::string state = index ? "attack" + text(index + 1) : "attack"; play.has(state)) return state;
    }
  }
  return {};
}

// Returns how far the film is from its blow, in seconds. It runs a little slower than painted, and faster only if the clip leaves too
// little time.
static float fromBlow(const AnimationClip& clip, float seconds, float before, float after) {
  constexpr float easy = .8f;
  const std::vector<float>& blows = clip.blows;
  size_t n = 0;
  while (n + 1 < blows.size() && seconds > (blows[n] + blows[n + 1]) / 2) ++n;
  const float begin = n ? (blows[n - 1] + blows[n]) / 2 : 0, end = n + 1 < blows.size() ? (blows[n] + blows[n + 1]) / 2 : clip.length;
  // Example: the clip strikes at .5 s, the film at .3 s. The rate is max(.8, .3 / .5) = .8, so at
  // the clip's start the result is -.4, and the film has not begun yet. The .01 prevents a
  // division by 0.
  const float off = seconds - blows[n], room = std::max(off < 0 ? blows[n] - begin : end - blows[n], .01f);
  return off * std::max(easy, (off < 0 ? before : after) / room);
}

int filmFrame(const std::string& picture, const Json& about, const AnimationClip& clip, double seconds) {
  Pictures& pictures = display->pictures;
  const std::string state = paintedFilm(about, clip);
  if (state.empty()) return pictures.frameAt(picture, "stand", seconds);
  if (clip.blows.empty()) return pictures.frameAt(picture, state, seconds);
  float length = 0;
  for (const Json& frame : about["play"][state].items()) length += as<float>(frame[1]) / 1000;
  // Without an entry in "blows", the blow falls at 57% of the film: length is in seconds, and 570
  // turns that into milliseconds.
  const float blow = as<float>(about["blows"][state], length * 570) / 1000;
  const float at = blow + fromBlow(clip, float(clip.loop ? std::fmod(seconds, clip.length) : seconds), blow, length - blow);
  return at < 0 || at >= length ? pictures.frameAt(picture, "stand", seconds) : pictures.frameAt(picture, state, at);
}

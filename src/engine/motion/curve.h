// A value over time, written as keys: [[time, value], …]. The curve eases at each key, unless the key gives slopes:
// [time, value, slope in, slope out].
#pragma once
#include <vector>

#include "engine/core/json.h"

struct AnimationCurve {
  struct Key {
    float time = 0, value = 0, in = 0, out = 0;
  };
  std::vector<Key> keys;

  static AnimationCurve EaseInOut(float begin, float from, float end, float to) { return {{{begin, from}, {end, to}}}; }
  static AnimationCurve Linear(float begin, float from, float end, float to);
  float Evaluate(float time) const;  // constant before the first key and after the last; 0 without keys
};

bool read(const Json& from, AnimationCurve& to);
Json write(const AnimationCurve& curve);

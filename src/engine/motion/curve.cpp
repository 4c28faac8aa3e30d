/*
 * Evaluates curves made of keys with slopes, and converts them from and to JSON lists.
 */
#include "engine/motion/curve.h"

#include <algorithm>

AnimationCurve AnimationCurve::Linear(float begin, float from, float end, float to) {
  // Equal slopes at both ends make Evaluate() return a straight line. Keys at the same time get
  // slope 0 to avoid dividing by zero.
  const float slope = end == begin ? 0 : (to - from) / (end - begin);
  return {{{begin, from, slope, slope}, {end, to, slope, slope}}};
}

float AnimationCurve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  // Needs keys sorted by time. The strict comparison also keeps `length` below above zero.
  const auto next = std::ranges::find_if(keys, [time](const Key& key) { return key.time > time; });
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;
  const Key &a = next[-1], &b = *next;
  const float length = b.time - a.time, t = (time - a.time) / length, left = 1 - t;
  // Cubic Hermite interpolation: an S-curve between the values, plus a term for the slopes that
  // vanishes at both keys.
  return a.value + (b.value - a.value) * t * t * (3 - 2 * t) + length * t * left * (a.out * left - b.in * t);
}

bool read(const Json& from, AnimationCurve& to) {
  if (!from.isArray()) return false;
  // Filled separately, so a malformed key leaves `to` unchanged.
  AnimationCurve curve;
  for (const Json& key : from.items()) {
    if (!key.isArray() || key.size() < 2) return false;
    curve.keys.push_back({as<float>(key[0]), as<float>(key[1]), as<float>(key[2]), as<float>(key[3])});
  }
  to = std::move(curve);
  return true;
}

Json write(const AnimationCurve& curve) {
  Json keys = Json::list();
  for (const auto& key : curve.keys) keys.add(Json::list({double(key.time), double(key.value), double(key.in), double(key.out)}));
  return keys;
}

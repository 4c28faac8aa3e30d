/*
 * Provides the easing functions behind EaseType. Most are built from a small shape that runs from
 * 0 to 1, which the templates in, out and inOut turn into functions of start, end and time.
 * easing() looks them up in a table by the enum's value, and punch() stands apart because it
 * returns to its start.
 */
#include "engine/motion/ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/describe.h"

DESCRIBE_ENUM("EaseType", EaseType, easeInQuad, easeOutQuad, easeInOutQuad, easeInCubic, easeOutCubic, easeInOutCubic, easeInQuart,
              easeOutQuart, easeInOutQuart, easeInQuint, easeOutQuint, easeInOutQuint, easeInSine, easeOutSine, easeInOutSine, easeInExpo,
              easeOutExpo, easeInOutExpo, easeInCirc, easeOutCirc, easeInOutCirc, linear, spring, easeInBounce, easeOutBounce,
              easeInOutBounce, easeInBack, easeOutBack, easeInOutBack, easeInElastic, easeOutElastic, easeInOutElastic, punch);

constexpr float pi = std::numbers::pi_v<float>;

// Each shape returns the progress at time t, both from 0 to 1. "Out" is "in" reversed; "in and out" joins both at half the size.
using Curve = float (*)(float t);
// Raises t to the given power, so to<2> is the quadratic shape.
template <int power> static float to(float t) {
  float all = t;
  for (int i = 1; i < power; ++i) all *= t;
  return all;
}
static float sineIn(float t) { return 1 - std::cos(t * pi / 2); }
// Valid up to t = 1 only; beyond that the root of a negative number gives NaN.
static float circIn(float t) { return 1 - std::sqrt(1 - t * t); }
// Dips below 0 before it rises: at 0.5 it is about -0.088, so a value first moves away from its
// target.
static float backIn(float t) { return t * t * (2.70158f * t - 1.70158f); }
static float widerBackIn(float t) { return t * t * (3.5949095f * t - 2.5949095f); }  // for "in and out", which swings further
static float expoIn(float t) { return std::pow(2.f, 10 * (t - 1)); }
static float bounceOut(float t) {
  // Each row is one parabola: where it ends, the time of its lowest point, and its height there.
  // At t = 0.5 the second row applies and gives about 0.766. The infinite limit lets the last row
  // take all remaining times.
  constexpr float arcs[][3] = {
      {1 / 2.75f, 0, 0}, {2 / 2.75f, 1.5f / 2.75f, .75f}, {2.5f / 2.75f, 2.25f / 2.75f, .9375f}, {INFINITY, 2.625f / 2.75f, .984375f}};
  for (const auto& [until, offset, height] : arcs)
    if (t < until) return 7.5625f * (t - offset) * (t - offset) + height;
  return 1;
}
static float bounceIn(float t) { return 1 - bounceOut(1 - t); }

template <Curve shape> static float in(float start, float end, float t) { return start + (end - start) * shape(t); }
template <Curve shape> static float out(float start, float end, float t) { return start + (end - start) * (1 - shape(1 - t)); }
template <Curve shape> static float inOut(float start, float end, float t) {
  // With the quadratic shape, t = 0.25 gives 0.125 and t = 0.75 gives 0.875; both halves meet at
  // 0.5.
  return start + (end - start) * (t < .5f ? shape(2 * t) / 2 : 1 - shape(2 - 2 * t) / 2);
}

static float lineFrom(float start, float end, float t) { return start + (end - start) * std::clamp(t, 0.f, 1.f); }
static float springFrom(float start, float end, float t) {
  // Must come before the formula, because a negative 1 - t raised to 2.2 would be NaN.
  t = std::clamp(t, 0.f, 1.f);
  t = (std::sin(t * pi * (.2f + 2.5f * t * t * t)) * std::pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t));
  return start + (end - start) * t;
}

// A sine with a period of 0.3, shifted by a quarter so that it is -1 at 0. This makes elasticOut
// begin at `start` and lets the halves of elasticInOut meet in the middle.
static float wave(float t) { return std::sin((t - .075f) * 2 * pi / .3f); }
static float elasticIn(float start, float end, float t) {
  // The ends are returned directly, since the decaying wave would still leave a small remainder
  // there.
  return t == 0 ? start : t == 1 ? end : start - (end - start) * std::pow(2.f, 10 * (t - 1)) * wave(t - 1);
}
static float elasticOut(float start, float end, float t) {
  return t == 0 ? start : t == 1 ? end : end + (end - start) * std::pow(2.f, -10 * t) * wave(t);
}
static float elasticInOut(float start, float end, float t) {
  if (t == 0 || t == 1) return t == 0 ? start : end;
  const float u = 2 * t - 1, half = (end - start) / 2;
  return u < 0 ? start - half * std::pow(2.f, 10 * u) * wave(u) : end + half * std::pow(2.f, -10 * u) * wave(u);
}

EasingFunction easing(EaseType type) {
  // Must keep the order of EaseType. punch is the last value and lies just past the table, which
  // makes it null; a new easing therefore belongs before it, at the same place in both lists.
  constexpr EasingFunction all[] = {
      in<to<2>>,     out<to<2>>,      inOut<to<2>>, in<to<3>>,    out<to<3>>,         inOut<to<3>>, in<to<4>>,     out<to<4>>,
      inOut<to<4>>,  in<to<5>>,       out<to<5>>,   inOut<to<5>>, in<sineIn>,         out<sineIn>,  inOut<sineIn>, in<expoIn>,
      out<expoIn>,   inOut<expoIn>,   in<circIn>,   out<circIn>,  inOut<circIn>,      lineFrom,     springFrom,    in<bounceIn>,
      out<bounceIn>, inOut<bounceIn>, in<backIn>,   out<backIn>,  inOut<widerBackIn>, elasticIn,    elasticOut,    elasticInOut};
  return size_t(type) < std::size(all) ? all[size_t(type)] : nullptr;
}

float punch(float amplitude, float value) {
  // Swings to both sides of 0 with a period of 0.3. The first peak, near 0.075, reaches about 0.6
  // of the amplitude.
  return value == 0 || value == 1 ? 0 : amplitude * std::pow(2.f, -10 * value) * std::sin(value * 2 * pi / .3f);
}

float clerp(float start, float end, float value) {
  // Corrects by one turn at most. From 350 to 10 the way is -340, which becomes 20, so halfway the
  // result is 360; it isn't wrapped back.
  const float way = end - start;
  return start + (way < -180 ? way + 360 : way > 180 ? way - 360 : way) * value;
}

// Easing: how a change speeds up and slows down between its start and its end.
#pragma once
#include <cstdint>

enum class EaseType : uint8_t {
  easeInQuad,
  easeOutQuad,
  easeInOutQuad,
  easeInCubic,
  easeOutCubic,
  easeInOutCubic,
  easeInQuart,
  easeOutQuart,
  easeInOutQuart,
  easeInQuint,
  easeOutQuint,
  easeInOutQuint,
  easeInSine,
  easeOutSine,
  easeInOutSine,
  easeInExpo,
  easeOutExpo,
  easeInOutExpo,
  easeInCirc,
  easeOutCirc,
  easeInOutCirc,
  linear,
  spring,
  easeInBounce,
  easeOutBounce,
  easeInOutBounce,
  easeInBack,
  easeOutBack,
  easeInOutBack,
  easeInElastic,
  easeOutElastic,
  easeInOutElastic,
  punch
};

using EasingFunction = float (*)(float start, float end, float value);  // value: 0 at the start, 1 at the end
EasingFunction easing(EaseType type);                                   // null for punch, which ends where it starts

float punch(float amplitude, float value);         // a shake that dies away
float clerp(float start, float end, float value);  // between two angles, the shorter way around

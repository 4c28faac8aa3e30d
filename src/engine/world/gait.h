// How somebody gets along who was painted standing only: tools/art/gaits.mjs has found what hangs below his hips, and each leg takes its
// steps.
#pragma once
#include "engine/core/math.h"

// A piece of his picture, upwards from its anchor, and how far its upper edge and its two lower corners have moved.
struct GaitPiece {
  float left = 0, right = 0, upper = 0, lower = 0;
  Vec2 rises = {}, near = {}, far = {};
};

struct Gait {
  struct Leg {
    float left = 0, right = 0;
    float when = 0;  // in a step, from 0 to 1
  };
  float wings = 0;  // above this he beats the air; else he has legs
  float hips = 0, swing = 0;
  std::vector<Leg> legs;

  explicit Gait(const Json& about);
  static float steps(float way, float seconds);  // how many they take; the way in a man's heights
  float rise(float step) const;                  // how high all but the feet are lifted, in a man's heights
  // In the order in which they are drawn. step: from 0 to 2π; walk: how much of one, from 0 to 1; rise: in pixels of the picture, as all
  // here
  std::vector<GaitPiece> pieces(Rect painted, float step, float walk, float rise) const;
};

// Makes figures walk that were only painted standing. tools/art/gaits.mjs has measured their legs and wings; here these parts of the
// picture are moved.
#pragma once
#include "engine/core/math.h"

// A piece of the picture, measured upwards from its anchor. rises, near, far: how far its upper edge, its lower left and its lower right
// corner have moved.
struct GaitPiece {
  float left = 0, right = 0, upper = 0, lower = 0;
  Vec2 rises = {}, near = {}, far = {};
};

struct Gait {
  struct Leg {
    float left = 0, right = 0;
    float when = 0;  // when it moves, as a fraction of a whole step
  };
  float wings = 0;  // above this height are its wings; 0: it has legs
  float hips = 0, swing = 0;
  std::vector<Leg> legs;

  explicit Gait(const Json& about);
  static float steps(float way, float seconds);  // the number of steps in this time; way: the distance, in heights of a man
  float rise(float step) const;                  // how high everything but the feet is lifted, in heights of a man
  // Returns the pieces in drawing order. step: from 0 to 2π; walk: how much it walks, from 0 to 1. Lengths are in pixels of the picture.
  std::vector<GaitPiece> pieces(Rect painted, float step, float walk, float rise) const;
};

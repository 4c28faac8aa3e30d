// Makes a film of shots: a view wanders over a backdrop, on which painted figures play. Nothing in here is shared, so several can be made
// at once.
#pragma once
#include <optional>

#include "engine/world/gait.h"

namespace studio {
struct Frame {
  Rect crop;    // in its sheet
  Vec2 anchor;  // its feet
  float seconds = 0;
};

// Places are parts of the backdrop, from its upper left.
struct Actor {
  std::string file;
  std::vector<Frame> frames;  // one after the other, and again
  Vec2 from, to;
  float size = 1, begins = 0;
  float ends = 0;      // else it is only there from when it begins until then, and goes its whole way meanwhile
  bool flies = false;  // it was painted pointing upwards, and points to the right
  bool rolls = false;  // a wheel: it turns as far as it gets
  bool mirrored = false;
  std::optional<Gait> gait;  // he was painted standing, and walks
  bool stands = false;       // on the ground, with a shadow; else an effect, shown once
  Colour tint;               // of an effect
};

struct Shot {
  std::string backdrop;
  float seconds = 0;
  Vec3 from, to;  // the middle of the view, and how many times it is magnified
  Colour light;
  std::vector<Actor> cast;
};

struct Film {
  int width = 0, height = 0;
  std::vector<Shot> shots;
};

constexpr int edition = 2;  // grows when the same shots are to look different
std::string shoot(const Film& film);
}  // namespace studio

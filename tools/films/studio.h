// Makes films. In each shot, the camera moves over a backdrop with painted figures. Nothing is shared, so several films can be made at
// once.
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
  std::vector<Frame> frames;  // repeated
  Vec2 from, to;
  float size = 1, begins = 0;
  float ends = 0;      // if set, the actor is only seen from `begins` to `ends`, and moves all the way in that time
  bool flies = false;  // a missile: painted pointing upwards, shown pointing to the right
  bool rolls = false;  // a wheel: turns as it moves
  bool mirrored = false;
  std::optional<Gait> gait;  // makes a figure walk that was only painted standing
  bool stands = false;       // a figure on the ground, with a shadow. False: an effect, shown once
  Colour tint;               // for effects only
};

struct Shot {
  std::string backdrop;
  float seconds = 0;
  Vec3 from, to;  // x, y: the middle of the view; z: how many times it is enlarged
  Colour light;
  std::vector<Actor> cast;
};

struct Film {
  int width = 0, height = 0;
  std::vector<Shot> shots;
};

constexpr int edition = 2;  // raise it when the same shots should look different
std::string shoot(const Film& film);
}  // namespace studio

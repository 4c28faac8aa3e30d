// Makes films. In each shot, the camera moves over a backdrop with painted figures. Nothing is shared, so several films can be made at
// once.
#pragma once
#include <optional>

#include "engine/world/gait.h"

namespace studio {
struct Frame {
  Rect crop;    // in its sheet
  Vec2 anchor;  // from the crop's upper left: a figure's feet, or the middle of a thing
  float seconds = 0;
};

// Places are fractions of the backdrop's width and height, from its upper left.
struct Actor {
  std::string file;
  std::vector<Frame> frames;  // repeated. An actor that neither stands nor has `ends` shows them once
  Vec2 from, to;
  float size = 1, begins = 0;
  float ends = 0;      // if set, the actor is only seen from `begins` to `ends`, and moves all the way in that time
  bool flies = false;  // a missile: painted pointing upwards, shown pointing to the right
  bool rolls = false;  // a wheel: turns as it moves
  bool mirrored = false;
  std::optional<Gait> gait;  // makes a figure walk that was only painted standing
  bool stands = false;       // a figure on the ground, with a shadow
  Colour tint;               // only if `stands` is false: figures have the shot's light
};

struct Shot {
  std::string backdrop;
  float seconds = 0;
  Vec3 from, to;  // x, y: the middle of the view, as fractions of the backdrop; z: the zoom
  Colour light;
  std::vector<Actor> cast;
};

struct Film {
  int width = 0, height = 0;
  std::vector<Shot> shots;
};

constexpr int edition = 2;  // raise it after a change to this code, so that all films are made again
std::string shoot(const Film& film);
}  // namespace studio

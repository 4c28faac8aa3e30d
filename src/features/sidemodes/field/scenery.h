// What the side modes are played on: soil, a vault with its doors, a road with carts.
#pragma once
#include "engine/interface/blocks.h"

namespace sidemodes {

// Fills a box, behind what stands in it.
template <class T> Ref<T> underlay(const Box& box) {
  const Ref<T> ground = hang(put<T>(box, "underlay"), hangFull());
  ground->wish.behind = true, ground->blocksTouches = false;
  return ground;
}

// One square of a digging ground.
class Soil : public Box {
 public:
  bool covered = true;
  float broken = 0;  // of its cover, up to 1
  int seed = 0;      // where its pebbles lie
  Colour colour{0x8A6238};
  void paint(Painter& to) override;
};

// A wall of cut stone over a floor.
class Masonry : public Box {
 public:
  Colour colour{0x4A5560};
  float floor = .24f;  // its share of the height
  void paint(Painter& to) override;
};

class Doorway : public Box {
 public:
  enum State { shut, broken, stairs };
  State state = shut;
  void paint(Painter& to) override;
};

// A track below a landscape, whose stones pass by while one travels.
class Road : public Box {
 public:
  std::string landscape = "backdrops/war-bridge";
  float horizon = .55f;  // the share of the height at which the track begins
  bool moving = false;
  void onUpdate() override;
  void paint(Painter& to) override;

 private:
  float travelled = 0;
};

// A horse and its load, which is the richer the higher its quality. It is drawn twice as wide as high.
class Cart : public Box {
 public:
  int quality = 1;
  bool walking = false, flip = false;
  void onUpdate() override;
  void paint(Painter& to) override;

 private:
  float walked = 0;
};

}  // namespace sidemodes

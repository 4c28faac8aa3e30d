// The scenery of the side modes: earth, a vault with its doors, a road with carts.
#pragma once
#include "engine/interface/blocks.h"

namespace sidemodes {

// Adds a background that fills the box.
template <class T> Ref<T> underlay(const Box& box) {
  const Ref<T> ground = hang(put<T>(box, "underlay"), hangFull());
  ground->wish.behind = true;
  ground->blocksTouches = false;
  return ground;
}

// Earth that is dug up square by square, down to the gravel below it.
class Diggings : public Box {
 public:
  struct Square {
    bool covered = true;
    float broken = 0;  // how far its cover is broken, up to 1
  };
  static constexpr int columns = 7;
  std::vector<Square> squares = std::vector<Square>(35);
  Colour earth;  // the earth's colour in the layer's light
  bool hasGems = false;
  void paint(Painter& to) override;

 private:
  bool isCovered(int column, int row) const;  // true beyond the edge
  void paintPit(Painter& to, Rect square, int column, int row) const;
  void paintGems(Painter& to, Rect square, int seed) const;
};

// A wall of cut stone over a floor, in the light of two braziers.
class Masonry : public Box {
 public:
  Colour colour{0xC8C8C8};
  float floor = 124;  // the floor's height
  void paint(Painter& to) override;
};

class Doorway : public Box {
 public:
  enum State { shut, broken, stairs };
  State state = shut;
  void paint(Painter& to) override;
};

// A track below a landscape. While `moving`, trees and rocks pass by.
class Road : public Box {
 public:
  std::string landscape = "backdrops/war-bridge";
  float horizon = .55f;  // where the track begins, as a fraction of the height
  bool moving = false;
  void onUpdate() override;
  void paint(Painter& to) override;

 private:
  float travelled = 0;
};

// A horse and cart, drawn twice as wide as high. The cart's cover shows how rich the load is.
class Cart : public Box {
 public:
  int quality = 1;
  bool walking = false, flip = false;
  void onUpdate() override;
  void paint(Painter& to) override;

 private:
  double walked = 0;
};

}  // namespace sidemodes

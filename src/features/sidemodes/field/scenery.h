// What the side modes are played on: earth, a vault with its doors, a road with carts.
#pragma once
#include "engine/interface/blocks.h"

namespace sidemodes {

// Fills a box, behind what stands in it.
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
    float broken = 0;  // of its cover, up to 1
  };
  static constexpr int columns = 7;
  std::vector<Square> squares = std::vector<Square>(35);
  Colour earth;  // as it is lit
  bool hasGems = false;
  void paint(Painter& to) override;

 private:
  bool isCovered(int column, int row) const;  // beyond the edge all is
  void paintPit(Painter& to, Rect square, int column, int row) const;
  void paintGems(Painter& to, Rect square, int seed) const;
};

// A wall of cut stone over a floor, in the light of two braziers.
class Masonry : public Box {
 public:
  Colour colour{0xC8C8C8};
  float floor = 124;  // how high it is
  void paint(Painter& to) override;
};

class Doorway : public Box {
 public:
  enum State { shut, broken, stairs };
  State state = shut;
  void paint(Painter& to) override;
};

// A track below a landscape, on which all passes by while one travels.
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

// A horse and its cart, whose tilt tells how rich the load is. It is drawn twice as wide as high.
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

// A band that follows its object and fades: behind a missile, along a blade.
#pragma once
#include "engine/world/camera.h"

class Trail : public Visible {
 public:
  float seconds = .2f;
  float width = .1f, endWidth = 0;
  Colour colour, endColour{0xFFFFFF, 0};
  bool additive = true;

  void Clear() { points.clear(); }
  void onDisable() override;
  void draw(const Camera& camera) override;

 private:
  struct Point {
    Vec3 at;
    double time;
  };
  void follow();
  std::vector<Point> points;  // the oldest first
};

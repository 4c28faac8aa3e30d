// Sparks, smoke, snow: many small pictures that are born, fly and fade.
#pragma once
#include <string>
#include <vector>

#include "engine/world/camera.h"

class Particles : public Visible {
 public:
  std::string picture;  // none: the kit's soft glow
  float rate = 10;      // born in a second
  int most = 200;
  float life = 1;                // seconds
  float speed = 1, spread = 30;  // along the object's y, and up to how many degrees off it
  Vec3 gravity;
  float area = 0;  // born up to that far from the object
  float size = 0.2f, endSize = 0;
  Colour colour, endColour{0xFFFFFF, 0};
  float spin = 0;  // degrees in a second
  bool additive = false, emitting = true;

  void burst(int count);
  bool alive() const { return emitting || !all.empty(); }
  void onUpdate() override;
  void onReturned() override { all.clear(); }
  void draw(const Camera& camera) override;

 private:
  struct Particle {
    Vec3 at, speed;
    float age, turn;
  };
  std::vector<Particle> all;
  float due = 0;
};

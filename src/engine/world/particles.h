// Sparks, smoke, snow: many small pictures that appear, fly and fade.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/world/camera.h"

class Particles : public Visible {
 public:
  std::string picture;  // empty: the kit's soft glow
  float rate = 10;      // new particles per second
  int most = 200;
  float life = 1;                // seconds
  float speed = 1, spread = 30;  // speed along the object's y, and the largest angle to it, in degrees
  Vec3 gravity;
  float area = 0;  // particles appear up to this far from the object
  float size = 0.2f, endSize = 0;
  Colour colour, endColour{0xFFFFFF, 0};
  float spin = 0;  // degrees per second
  bool additive = false, emitting = true;
  bool loop = true;                    // false: it emits only for `duration`
  float duration = 1, startDelay = 0;  // seconds
  int first = 0;                       // number of particles at the very beginning
  float drag = 0;                      // the fraction of their speed that they lose per second
  bool scaled = false;                 // particles grow with their object, but more slowly if it is larger than usual
  bool puffs = false;                  // clouds: some larger than others, lit from above
  bool follows = false;                // particles move with their object
  bool useUnscaledTime = false;

  void burst(int count);
  bool alive() const { return (emitting && !over()) || !all.empty(); }
  int count() const { return int(all.size()); }
  void Play() {
    emitting = true;
    paused = false;
  }
  void Pause() { paused = true; }
  bool isPaused() const { return paused; }
  void Stop() { emitting = false; }
  void Clear() { all.clear(); }
  void Restart();
  void Simulate(float seconds);  // moves on by this time, even if it is paused
  void onUpdate() override;
  void onReturned() override { all.clear(); }
  void draw(const Camera& camera) override;

  struct Particle {
    Vec3 at, speed;
    float age, turn;
  };
  std::vector<Particle> all;
  std::optional<float> startTurn;  // in degrees; empty: random
  bool onFigure = false;           // particles appear all over `shape`
  Ref<Visible> shape;

 private:
  bool over() const { return !loop && time > startDelay + duration; }
  float growth() const;
  float due = 0, time = 0;
  bool paused = false, begun = false;
};

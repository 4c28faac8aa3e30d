// Sparks, smoke, snow: many small pictures that are born, fly and fade.
#pragma once
#include <optional>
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
  bool loop = true;                    // else it emits for its duration
  float duration = 1, startDelay = 0;  // seconds
  int first = 0;                       // born at once when it begins
  float drag = 0;                      // the part of their speed that they lose in a second
  bool scaled = false;                 // they grow with their object, though less than a giant
  bool puffs = false;                  // clouds: some larger than others, lit from above
  bool follows = false;                // and move with it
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
  void Simulate(float seconds);  // by hand, also while it is paused
  void onUpdate() override;
  void onReturned() override { all.clear(); }
  void draw(const Camera& camera) override;

  struct Particle {
    Vec3 at, speed;
    float age, turn;
  };
  std::vector<Particle> all;
  std::optional<float> startTurn;  // degrees; else any
  bool onFigure = false;           // they are born all over their shape
  Ref<Visible> shape;

 private:
  bool over() const { return !loop && time > startDelay + duration; }
  float growth() const;
  float due = 0, time = 0;
  bool paused = false, begun = false;
};

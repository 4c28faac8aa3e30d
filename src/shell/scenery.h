// What makes the town live: its painted hill, clouds that drift behind the castle, banners, and people who go about their day.
#pragma once
#include "engine/world/sprite_view.h"

// The painted ground. What stands on it is placed on a screen 1280 wide, a hundredth of it a unit, from the middle of the horizon.
// Wider phones stretch all of it and keep the horizon where it is; what is nearer covers what is farther off.
class TownStage : public Visible {
 public:
  static inline Ref<TownStage> instance;
  void rest(bool covered);  // behind a page nobody sees the town: it stands still as soon as the page has come up
  std::string picture;
  std::string land;                      // the same picture without its sky, from landTop down: clouds pass behind it
  float landTop = 0;                     // in pixels of the picture
  float horizon = 400, horizonAt = 254;  // of the picture, on the screen
  void onCreate() override { instance = this; }
  void onEnable() override;
  void onUpdate() override { fit(); }
  void draw(const Camera& camera) override;
  void drawLand();

 private:
  void sleep() { object().setActive(false); }
  void fit();
  void paint(const std::string& name, float top) const;
  Vec2 stretch{1, 1};
};

class TownLand : public Visible {  // the stage's foreground, in an order of its own
 public:
  Ref<TownStage> stage;
  void draw(const Camera&) override {
    if (stage) stage->drawLand();
  }
};

// Soft heaps that drift by and come back on the other side: white in the sky, dark as shadows on the ground.
class Clouds : public Visible {
 public:
  int count = 5;
  float wide = 18, high = 1.5f;  // where they are
  float size = 1.3f, flat = .5f, speed = .06f;
  Colour colour;
  void onUpdate() override;
  void draw(const Camera& camera) override;

 private:
  double time = 0;
};

class Banner : public Visible {
 public:
  float wide = .4f, high = .26f;
  Colour colour{0xA5332B}, hem{0xD9AC55};
  void draw(const Camera& camera) override;
};

// Walks from point to point, rests at the ends, and turns back. Farther up the hill he is smaller. With one point he stays there.
class Walker : public Component {
 public:
  std::vector<Vec2> path;  // on the stage
  float speed = .35f, rest = 4, shrink = .25f;
  float hop = .035f;   // those who were never painted walking
  bool round = false;  // begins anew instead of turning back
  float wait = 0;      // before he sets out
  void onStart() override;
  void onUpdate() override;

 private:
  void idle();
  void arrive();
  Ref<SpriteView> figure;
  size_t next = 1;
  bool forth = true, hops = false;
};

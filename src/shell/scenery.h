// A map's painting, and what moves in it: clouds behind the castle, banners, birds.
#pragma once
#include "engine/world/sprite_view.h"

Colour lightOfHour();  // by the player's clock

// Gives a picture, a figure or a page's ground the light of the hour, as the town has it.
class Daylight : public Component {
 public:
  void onUpdate() override;
};

// The painted land. It faces the camera, with its middle on this object. Figures walk on separate boxes of the layer Ground.
class TownStage : public Visible {
 public:
  static inline Ref<TownStage> instance;
  static constexpr float pixel = .016f;  // size of one of the painting's pixels in the world
  void rest(bool covered);               // stops the town once a page covers it
  std::string picture;
  std::string land;   // the same picture without its sky, from landTop down: clouds pass behind it
  float landTop = 0;  // in pixels of the picture
  std::string music;  // this map's music; empty: the town's
  Vec2 size() const;  // in the world
  void onCreate() override { instance = this; }
  void onUpdate() override;  // sets the light of the hour
  void onDisable() override;
  void draw(const Camera& camera) override { paint(camera, picture, 0); }
  void drawLand(const Camera& camera) const { paint(camera, land, landTop); }

 private:
  void sleep() { object().setActive(false); }
  void paint(const Camera& camera, const std::string& name, float top) const;
};

class TownLand : public Visible {  // draws the stage's land in an order of its own, so that clouds pass behind it
 public:
  Ref<TownStage> stage;
  void draw(const Camera& camera) override {
    if (stage) stage->drawLand(camera);
  }
};

// Soft clouds that drift by and come back on the other side: white in the sky, dark as shadows on the ground.
class Clouds : public Visible {
 public:
  int count = 5;
  float wide = 18, high = 1.5f;  // the area where they drift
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

// A figure that walks from point to point, rests at the ends, and turns back. It gets smaller up the hill. With one point it stays there.
class Walker : public Component {
 public:
  std::vector<Vec2> path;  // relative to the parent; y is also the depth
  float speed = .35f, rest = 4, shrink = .25f;
  float hop = .035f;   // height of its hops, if it has no walking animation
  bool round = false;  // starts again at the first point instead of turning back
  float wait = 0;      // seconds before it begins to walk
  void onStart() override;
  void onUpdate() override;

 private:
  void idle();
  void arrive();
  Ref<SpriteView> figure;
  size_t next = 1;
  bool forth = true, hops = false;
};

// A map's painting, and what moves in its air: clouds that drift behind the castle, banners, birds.
#pragma once
#include "engine/world/sprite_view.h"

Colour lightOfHour();  // on his own clock

// What a view marks with it lies in the light of the hour, as the town does: a picture, a figure, or a page's own ground.
class Daylight : public Component {
 public:
  void onUpdate() override;
};

// The painted land. It faces the camera with its middle on this object, and the ground that one walks on lies over its meadows.
class TownStage : public Visible {
 public:
  static inline Ref<TownStage> instance;
  static constexpr float pixel = .016f;  // units of the world in one of the painting
  void rest(bool covered);               // behind a page nobody sees the town: it stands still as soon as the page has come up
  std::string picture;
  std::string land;   // the same picture without its sky, from landTop down: clouds pass behind it
  float landTop = 0;  // in pixels of the picture
  std::string music;  // of this map; empty: the town's
  Vec2 size() const;  // in the world
  void onCreate() override { instance = this; }
  void onUpdate() override;  // it lies in the light of the hour
  void onDisable() override;
  void draw(const Camera& camera) override { paint(camera, picture, 0); }
  void drawLand(const Camera& camera) const { paint(camera, land, landTop); }

 private:
  void sleep() { object().setActive(false); }
  void paint(const Camera& camera, const std::string& name, float top) const;
};

class TownLand : public Visible {  // the stage's foreground, in an order of its own
 public:
  Ref<TownStage> stage;
  void draw(const Camera& camera) override {
    if (stage) stage->drawLand(camera);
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

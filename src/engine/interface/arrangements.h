// Boxes that a view file's tree is built of, beside rows, columns and grids.
#pragma once
#include "engine/interface/blocks.h"

// One thing over the other. What flows in it fills it and gives it its size; the rest hangs on it.
class Overlay : public Box {
 public:
  Vec2 want(float width) override;
  void place(Rect rect) override;
  bool blank() const override;
};

// A caption or a sign with the figure that it belongs to, its leader: it is there only while that has something to show.
class CaptionLine : public Flow {
 public:
  bool blank() const override { return leader ? leader->blank() : noneInFlow(); }
};

// What a part has for the wall of the page that it is put on later. It hangs there as long as the part is there; where no wall
// is, it stays at the part's foot.
class WallShare : public Component {
 public:
  std::vector<Ref<Box>> shared;
  void onCreate() override;
  void onDestroy() override;
};
void putOnWall(Wall& wall, const std::vector<Ref<Box>>& shared);  // buttons right, what they cost left

// A painting with places on it. What has no place of its own winds over it from left to right.
class MapBox : public Box {
 public:
  std::string picture;
  bool path = false;       // a way leads from each place to the next
  std::vector<int> links;  // or between these, in pairs, counted from 0
  int reached = -1;        // ways up to this place are golden
  float step = 190;        // between two places that wind
  bool low = false;        // its land is the page's ground, which on a higher screen shows more sky

  void put(const Ref<Component>& place, Vec2 percent);  // its middle, from the upper left
  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;

 private:
  std::vector<Vec2> places() const;
};

// The place for a living figure: light behind it and a shadow below its feet. Whatever draws the figure stands below this box.
class FigurePlace : public Box {
 public:
  Colour glow{0xEE9030, .28f};
  Vec2 foot() const { return {at.middle().x, at.bottom() - at.h * .12f}; }
  Vec2 want(float) override { return {160, 180}; }
  void paint(Painter& to) override;
};

// One page at a time, turned by a swipe or by the arrows at its sides. Its pages are what flows in it.
class Carousel : public Box {
 public:
  int chosen = 0;
  float every = 0;  // seconds after which it turns by itself; 0: never
  Event<int> onChosen;

  void set(int index);  // told like a swipe; beyond an end it begins at the other
  int pages() const;
  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;
  bool changed() override { return std::exchange(laid, offset) != offset; }
  bool solid() const override { return true; }
  bool clips() const override { return true; }
  bool takes(Touch::Kind kind) const override { return kind == Touch::click || (kind >= Touch::dragStart && kind <= Touch::dragEnd); }
  bool dragsAlong(Vec2 by) const override { return std::abs(by.x) > std::abs(by.y); }
  void touched(const Touch& touch) override;
  void onUpdate() override;

 private:
  float offset = 0, laid = 0, rested = 0;  // offset: in pages
  bool held = false;
};

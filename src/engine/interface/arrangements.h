// More boxes for the tree of a view file, besides rows, columns and grids.
#pragma once
#include "engine/interface/blocks.h"

// Boxes on top of one another. Each fills the whole area, and the largest sets its size. Hung boxes are placed by their anchors instead.
class Overlay : public Box {
 public:
  Vec2 want(float width) override;
  void place(Rect rect) override;
  bool blank() const override;
};

// A line with a caption or symbol and a value. The value is the line's leader: while it is blank, so is the whole line.
class CaptionLine : public Flow {
 public:
  bool blank() const override { return leader ? leader->blank() : noneInFlow(); }
};

// A part's boxes for the wall, the bar at the bottom of a page. They move there when the part is put on a page, and are destroyed with the
// part. In a popup they stay at the bottom of the part.
class WallShare : public Component {
 public:
  std::vector<Ref<Box>> shared;
  void onCreate() override;
  void onDestroy() override;
};
void putOnWall(Wall& wall, const std::vector<Ref<Box>>& shared);  // buttons go to the right, everything else to the left

// A painting with places on it. Places without a position of their own are arranged along a winding line, from left to right.
class MapBox : public Box {
 public:
  std::string picture;
  bool path = false;       // draws a path from each place to the next
  std::vector<int> links;  // or draws paths between these pairs of places, by index
  int reached = -1;        // paths up to this place are golden
  float step = 190;        // distance between two places on the winding line
  bool low = false;        // on a higher screen it moves down, to leave more room for the sky

  void put(const Ref<Component>& place, Vec2 percent);  // percent: where its middle is, from the upper left corner
  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;

 private:
  std::vector<Vec2> places() const;
};

// The place of a moving figure, with a light behind it and a shadow at its feet. The figure itself is a child of this box.
class FigurePlace : public Box {
 public:
  Colour glow{0xEE9030, .28f};
  Vec2 foot() const { return {at.middle().x, at.bottom() - at.h * .12f}; }
  Vec2 want(float) override { return {160, 180}; }
  void paint(Painter& to) override;
};

// Shows one of its children at a time. A swipe or the arrows at the sides turn to another.
class Carousel : public Box {
 public:
  int chosen = 0;
  float every = 0;  // seconds until it turns to the next child; 0: never
  Event<int> onChosen;

  void set(int index);  // raises onChosen; beyond the last page comes the first, and the other way round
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

// The rects of the interface. A box says how large it would like to be, is given its place, and draws itself.
// What is hidden or empty takes no room, so a screen closes up when its controller hides a thing.
// All fields can be set at any time: each frame looks for what changed and lays out anew where it must.
#pragma once
#include "engine/draw/display.h"
#include "engine/scene/scene.h"

// A place relative to the parent: anchors (shares of the parent) and offsets in units. Equal anchors: a point at which
// the box hangs with its own size, by its pivot. Different ones: stretched between them.
struct Hang {
  Vec2 from, to, pivot;
  float left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Hang&) const = default;
};
constexpr Hang hangAt(float x, float y, float dx = 0, float dy = 0) { return {{x, y}, {x, y}, {x, y}, dx, dy, 0, 0}; }
constexpr Hang hangFull(float left = 0, float top = 0, float right = 0, float bottom = 0) {
  return {{0, 0}, {1, 1}, {0, 0}, left, top, right, bottom};
}
constexpr Hang hangWide(float y, float left = 0, float dy = 0, float right = 0) { return {{0, y}, {1, y}, {0, y}, left, dy, right, 0}; }

// What a box wishes for. 0: as large as its content.
struct Wish {
  float w = 0, h = 0, minW = 0, minH = 0, maxW = 1e6, maxH = 1e6;
  float grow = 0;       // its share of spare room
  float across = -2;    // its own alignment across the row or column: -1 stretched, 0 start, .5 middle, 1 end, -2 as the others
  float before = 0;     // extra room before it
  bool hung = false;    // placed by its anchors, over what flows
  bool behind = false;  // drawn before the others
  Hang hang;
  bool operator==(const Wish&) const = default;
};

struct Touch {
  enum Kind : uint8_t { down, up, click, exit, dragStart, drag, dragEnd, wheel };
  Kind kind;
  Vec2 at, start, by;  // where it is, where it went down, how far it moved since the last time
};

class Box : public Component {
 public:
  Box();
  ~Box() override;

  Wish wish;
  Ref<Box> leader;  // it is hidden with its leader, wherever that stands
  float alpha = 1;
  bool grey = false;
  bool greyAlone = false;     // what stands in it keeps its colours
  bool interactable = true;   // else nothing below it can be pressed
  bool blocksTouches = true;  // else touches go through it and all below it
  bool mark = false;          // takes no room: the block it stands in shows it as a state of its own, chosen or done
  Rect at;                    // its place in the canvas, in units

  virtual Vec2 want(float) { return {}; }  // in this width
  virtual void place(Rect rect);
  virtual void paint(Painter& to) { paintChildren(to); }
  virtual bool blank() const { return false; }  // has nothing to show
  virtual bool changed() { return false; }      // since the last frame, in a way that moves things
  virtual bool solid() const { return false; }  // stops touches
  virtual bool takes(Touch::Kind) const { return false; }
  virtual void touched(const Touch&) {}
  virtual bool dragsAlong(Vec2) const { return true; }  // a drag in this direction is for it rather than for what it stands in
  virtual bool clips() const { return false; }          // what lies outside isn't seen or hit

  bool on() const;           // neither it nor its leader is hidden by code
  bool shown() const;        // and it has something to show: it takes room
  bool reallyShown() const;  // so do all that it stands in
  Vec2 size(float width);    // want(), with fixed and least sizes
  Box* parentBox() const;
  template <class Visit> void eachChild(Visit visit) const {
    for (SceneObject* child : object().children())
      if (Box* box = child->box; box && lifeOf(box)->here) visit(*box);
  }
  template <class Visit> void eachInFlow(Visit visit) const {
    eachChild([&](Box& child) {
      if (!child.wish.hung && child.shown()) visit(child);
    });
  }
  bool noneInFlow() const;
  void paintAll(Painter& to);  // itself, with its alpha, tint and scale
  void paintChildren(Painter& to);
  void placeHung();
  Box* hit(Vec2 point);  // the topmost solid box there
  bool stale();          // something in here changed

 private:
  friend void paintDepths(const Box& box, Painter& to, int from, int last);
  bool wasShown = false, greyAround = false;
  Wish wasWish;
};

// put<Text>(*row, "title"): another box at the end of this one.
template <class T> Ref<T> put(const Component& in, std::string name) { return create(std::move(name), &in.object())->add<T>(); }

// --- how boxes stand together

// One after the other, from left to right or from top to bottom.
class Flow : public Box {
 public:
  bool down = false;
  float gap = 0, side = -1;  // side: alignment across, -1 stretched
  float along = 0;           // where the content lies when there is room to spare
  float left = 0, top = 0, right = 0, bottom = 0;
  bool spread = false;  // spare room goes into the gaps
  bool whole = false;   // takes all the width it is offered
  bool shares = false;  // those that grow share what the others leave, whatever their content
  std::string ground;   // a texture of the kit below it
  Colour tint, tint2;

  void pad(float l, float t, float r, float b) {
    left = l;
    top = t;
    right = r;
    bottom = b;
  }
  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;
  bool blank() const override;
  bool solid() const override { return !ground.empty(); }
};

// As many columns as fit at the least gap; spare width goes into the gaps.
class Grid : public Box {
 public:
  float gapX = 18, gapY = 18;
  int most = 99;
  bool spread = true;
  bool shares = false;  // exactly so many columns share its width
  Vec2 want(float width) override;
  void place(Rect rect) override;
  bool blank() const override;

 private:
  int columns(float width, Vec2 cell) const;
  Vec2 cell(float width, int& count) const;
};

// From left to right, line under line.
class Wrap : public Box {
 public:
  float gapX = 24, gapY = 8;
  float along = 0;   // where a line lies when there is room to spare
  float cells = 96;  // the side of the cells that code puts into it
  Vec2 want(float width) override { return lay(width, false); }
  void place(Rect rect) override;
  bool blank() const override;

 private:
  Vec2 lay(float width, bool put);
};

// Shows a part of something taller. A drag or the wheel moves it, with a little swing.
class Scroll : public Box {
 public:
  float scroll = 0;
  bool sideways = false;
  bool loose = false;  // while all fits it is as if it weren't there
  float sinks = 0;     // how far below its place it is still seen: behind the teeth of the wall
  Event<float> onScroll;
  virtual float length() const { return full; }
  float furthest() const { return std::max(0.f, length() - (sideways ? at.w : at.h)); }
  void scrollTo(float to);
  bool stop();  // under a finger. False: it had all but come to rest

  Vec2 want(float width) override;
  void place(Rect rect) override;
  void paint(Painter& to) override;
  bool changed() override;
  bool blank() const override { return loose && noneInFlow(); }
  bool clips() const override { return !loose || furthest() > .5f || scroll != 0; }
  bool solid() const override { return clips(); }
  bool takes(Touch::Kind kind) const override { return clips() && kind >= Touch::dragStart && kind <= Touch::wheel; }
  void touched(const Touch& touch) override;
  bool dragsAlong(Vec2 by) const override { return sideways == (std::abs(by.x) > std::abs(by.y)); }
  void onUpdate() override;  // goes on by its own weight, and back from beyond its ends

 private:
  void follow();
  float full = 0, speed = 0, moved = 0, was = -1;  // moved: by the finger, since the last frame
  bool held = false;
};

// The top of a tree of boxes: it covers the screen. Higher ones lie over lower ones, later ones over earlier ones.
class Canvas : public Box {
 public:
  int order = 0;
  bool takesAll = false;  // nothing below it can be touched
  bool solid() const override { return takesAll; }
  void onEnable() override;
};

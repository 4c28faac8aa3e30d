// The rectangles that make up the interface. A box says how large it wants to be, is given its place, and draws itself.
// Hidden and empty boxes take no room: hide one, and its neighbours close up.
// Set any field at any time. Each frame finds what has changed and lays out again only where needed.
#pragma once
#include "engine/draw/display.h"
#include "engine/scene/scene.h"

// A place relative to the parent: two anchors, as fractions of the parent, and offsets in units. Between different anchors
// the box is stretched. At equal ones it keeps its own size and hangs by its pivot.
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

// The size and place that a box asks for. Size 0 fits the content.
struct Wish {
  float w = 0, h = 0, minW = 0, minH = 0, maxW = 1e6, maxH = 1e6;
  float grow = 0;       // its share of spare room
  float across = -2;    // alignment across the row or column: -1 stretched, 0 start, .5 middle, 1 end, -2 as the parent's `side`
  float before = 0;     // extra room before it
  bool hung = false;    // placed by its anchors, on top of the row or column
  bool behind = false;  // drawn first, so the others cover it
  Hang hang;
  bool operator==(const Wish&) const = default;
};

struct Touch {
  enum Kind : uint8_t { down, up, click, exit, dragStart, drag, dragEnd, wheel };
  Kind kind;
  Vec2 at, start, by;  // where the finger is, where it went down, how far it has moved since the last event
};

class Box : public Component {
 public:
  Box();
  ~Box() override;

  Wish wish;
  Ref<Box> leader;  // while the leader is hidden, so is this box; it can be anywhere in the tree
  float alpha = 1;
  bool grey = false;
  bool greyAlone = false;     // its children keep their colours
  bool interactable = true;   // false: nothing in it can be pressed
  bool blocksTouches = true;  // false: touches pass through it and its children
  bool mark = false;          // takes no room: its parent draws it as a state, such as chosen or done
  Rect at;                    // its place in the canvas, in units

  virtual Vec2 want(float) { return {}; }  // preferred size, if it may be this wide
  virtual void place(Rect rect);
  virtual void paint(Painter& to) { paintChildren(to); }
  virtual bool blank() const { return false; }  // has nothing to show
  virtual bool changed() { return false; }      // true: it has changed since the last frame, and needs a new layout
  virtual bool solid() const { return false; }  // stops touches
  virtual bool takes(Touch::Kind) const { return false; }
  virtual void touched(const Touch&) {}
  virtual bool dragsAlong(Vec2) const { return true; }  // takes drags in this direction itself, before its parents
  virtual bool clips() const { return false; }          // whatever sticks out can't be seen or touched

  bool on() const;           // code has hidden neither it nor its leader
  bool shown() const;        // on, not blank, and not a `mark`
  bool reallyShown() const;  // shown, and so are all its parents
  Vec2 size(float width);    // want(), within the limits of `wish`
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
  void paintAll(Painter& to);  // paint(), with its alpha, grey and scale
  void paintChildren(Painter& to);
  void placeHung();
  Box* hit(Vec2 point);  // the topmost box at this point that stops touches or reacts to them
  bool stale();          // something in it has changed

 private:
  friend void paintDepths(const Box& box, Painter& to, int from, int last);
  bool wasShown = false, greyAround = false;
  Wish wasWish;
};

// Adds a box as the last child: put<Text>(*row, "title").
template <class T> Ref<T> put(const Component& in, std::string name) { return create(std::move(name), &in.object())->add<T>(); }

// --- layouts

// A row or, with `down`, a column.
class Flow : public Box {
 public:
  bool down = false;
  float gap = 0, side = -1;  // side: alignment across, -1 stretched
  float along = 0;           // where the content goes when there is room to spare: 0 start, 1 end
  float left = 0, top = 0, right = 0, bottom = 0;
  bool spread = false;  // spare room goes into the gaps
  bool whole = false;   // takes all the width that it is offered
  bool shares = false;  // growing children share the room that the others leave, whatever their content
  std::string ground;   // the texture behind it, such as "panel"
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

// As many columns as fit, but not more than `most`. With `spread`, spare width goes into the gaps.
class Grid : public Box {
 public:
  float gapX = 18, gapY = 18;
  int most = 99;
  bool spread = true;
  bool shares = false;  // exactly `most` columns share the width
  Vec2 want(float width) override;
  void place(Rect rect) override;
  bool blank() const override;

 private:
  int columns(float width, Vec2 cell) const;
  Vec2 cell(float width, int& count) const;
};

// Lines that wrap, like text.
class Wrap : public Box {
 public:
  float gapX = 24, gapY = 8;
  float along = 0;   // where a line goes when there is room to spare: 0 start, 1 end
  float cells = 96;  // size of the cells that code adds
  Vec2 want(float width) override { return lay(width, false); }
  void place(Rect rect) override;
  bool blank() const override;

 private:
  Vec2 lay(float width, bool put);
};

// Shows part of something taller or, with `sideways`, wider. A drag or the wheel moves it; after a drag it glides on.
class Scroll : public Box {
 public:
  float scroll = 0;
  bool sideways = false;
  bool loose = false;  // does nothing while everything fits
  float sinks = 0;     // how far it shows below its edge, behind the battlements of the wall
  Event<float> onScroll;
  virtual float length() const { return full; }
  float furthest() const { return std::max(0.f, length() - (sideways ? at.w : at.h)); }
  void scrollTo(float to);
  bool stop();  // a finger stops it. False: it was hardly moving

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
  void onUpdate() override;  // glides on, and springs back from beyond its ends

 private:
  void follow();
  float full = 0, speed = 0, moved = 0, was = -1;  // moved: by the finger, since the last frame
  bool held = false;
};

// The root of a tree of boxes, as large as the screen. A higher `order` is on top. With equal orders, the later canvas is.
class Canvas : public Box {
 public:
  int order = 0;
  bool takesAll = false;  // canvases below it can't be touched
  bool solid() const override { return takesAll; }
  void onEnable() override;
};

// The whole interface: lays out what has changed, draws it, and handles touches and keys.
#pragma once
#include "engine/draw/window.h"
#include "engine/interface/widgets.h"

class Screen {
 public:
  void start();  // from now on, every frame is laid out and drawn

  void input(const InputEvent& event);  // takes an event of the window
  // Touches by the first finger, in units. MultiTouch handles the others.
  void down(Vec2 at);
  void move(Vec2 to);
  void up(Vec2 at);
  void wheel(Vec2 at, float by);
  Vec2 pointer() const { return last; }  // the first finger's last position
  bool touching() const { return isDown; }
  Event<const Touch&> onFinger;  // down, drag, up and exit, even on boxes; raised before the boxes get the touch
  void typed(std::string_view text);
  void key(std::string_view name);

  Ref<Box> hit(Vec2 at) const;                // the topmost box at this point that stops or takes touches
  std::vector<Ref<Box>> hits(Vec2 at) const;  // the same box and all its parents
  Ref<Box> pressed() const { return held; }
  Ref<Box> focus;  // the box that receives what is typed
  void setFocus(const Ref<Box>& to);
  void spend() { spent = true; }  // the pressed box has acted already: lifting the finger is no click
  void letGo();                   // ends all touches without a click
  Event<std::string> onKey;       // keys that no text field took; "escape" is also a phone's Back button

  Event<const Touch&> onWorldTouch;  // touches that began outside all boxes
  Event<> onWorld;                   // draws what is below the interface

  float dragDistance = 10;
  float rollDistance = 16;  // on a button, a finger may move this far before it drags the list around it
  double slowTap = 1;       // seconds: a press that lasts this long is a long one
  float side = 24;          // margin at the sides: wider if the phone has a notch, at most 84
  double lastAct = 0;       // real time of the last lifted finger or pressed key
  double lastChange = 0;    // real time of the last change in the layout

  void layout();  // lays out now, if something has changed
  void frame();   // layout and drawing, at the end of each frame

 private:
  friend class Canvas;
  std::vector<Ref<Canvas>> canvases() const;  // from the lowest to the highest
  void tell(Touch::Kind kind, const Ref<Box>& box, Vec2 by = {});
  void tellWorld(Touch::Kind kind, Vec2 by = {}) const;
  Ref<Box> listener(Ref<Box> from, Touch::Kind kind, Vec2 by = {}) const;  // the nearest box that takes this touch, from here up

  std::vector<Ref<Canvas>> all;
  Ref<Box> held, dragged, under;
  Vec2 from, last;
  bool started = false, isDown = false, spent = false, onNothing = false, worldDragged = false;
  Vec2 laidFor;
  int age = -1;
};
Rect seenAt(const Box& box);  // where it is drawn, even while it moves
extern Screen screen;
extern Question<void(const Box& box, Painter& to)> paintModels;  // draws the children of a box that aren't boxes, such as figures

// The whole interface on the player's screen: lays out what changed, draws it, and takes his touches.
#pragma once
#include "engine/draw/window.h"
#include "engine/interface/widgets.h"

class Screen {
 public:
  void start();  // from now on every frame is laid out and drawn

  void input(const InputEvent& event);  // what the window tells
  // Touches in units. One finger is the interface's.
  void down(Vec2 at);
  void move(Vec2 to);
  void up(Vec2 at);
  void wheel(Vec2 at, float by);
  Vec2 pointer() const { return last; }  // where it was last
  bool touching() const { return isDown; }
  Event<const Touch&> onFinger;  // down, drag and up, whatever lies under it; before the boxes hear of it
  void typed(std::string_view text);
  void key(std::string_view name);

  Ref<Box> hit(Vec2 at) const;                // the topmost one there
  std::vector<Ref<Box>> hits(Vec2 at) const;  // it, what it stands in, and so on
  Ref<Box> pressed() const { return held; }
  Ref<Box> focus;  // gets what is typed
  void setFocus(const Ref<Box>& to);
  void spend() { spent = true; }  // what is held has acted: letting go of it isn't a click any more
  void letGo();                   // a finger that is down counts no more
  Event<std::string> onKey;       // keys that no field took: "escape" is also a phone's back

  Event<const Touch&> onWorldTouch;  // of a finger that came down on no box
  Event<> onWorld;                   // draws what lies below the interface

  float dragDistance = 10;
  float rollDistance = 16;  // a thumb rolls so far on what it presses before a list takes it for a drag
  double slowTap = 1;       // seconds: a finger that lies no longer means one thing, as a quick one does
  float side = 24;          // margin at the sides: wider where the phone has a notch, at most 84
  double lastAct = 0;       // real time at which a finger went up, or a key down
  double lastChange = 0;    // real time at which something was last laid out anew

  void layout();  // now, if something changed
  void frame();   // layout and drawing, at the end of each frame

 private:
  friend class Canvas;
  std::vector<Ref<Canvas>> canvases() const;  // from the lowest to the highest
  void tell(Touch::Kind kind, const Ref<Box>& box, Vec2 by = {});
  void tellWorld(Touch::Kind kind, Vec2 by = {}) const;
  Ref<Box> listener(Ref<Box> from, Touch::Kind kind, Vec2 by = {}) const;  // the nearest that takes it, from here up

  std::vector<Ref<Canvas>> all;
  Ref<Box> held, dragged, under;
  Vec2 from, last;
  bool started = false, isDown = false, spent = false, onNothing = false, worldDragged = false;
  Vec2 laidFor;
  int age = -1;
};
Rect seenAt(const Box& box);  // where it is now, also while it moves
extern Screen screen;
extern Question<void(const Box& box, Painter& to)> paintModels;  // what of the world stands below a box

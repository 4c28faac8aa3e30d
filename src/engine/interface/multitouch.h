// Handles all fingers but the first, which belongs to Screen. They press buttons. Outside all boxes, two fingers pinch and twist.
#pragma once
#include <map>

#include "engine/interface/screen.h"

struct TwoFingerGesture {
  enum Kind : uint8_t { pinch, twist, end } kind;
  float amount = 0;  // change since the last event. pinch: how much farther apart the fingers are; twist: degrees, counter-clockwise
};

class MultiTouch {
 public:
  void input(const InputEvent& event);  // takes the events of all fingers
  void letGo();                         // releases everything that the fingers hold
  bool gesturing() const { return partner != 0; }
  Event<int, const Touch&> onFurther;        // down, drag and up of every finger but the first, even on boxes; exit after letGo()
  Event<const TwoFingerGesture&> onGesture;  // the kind stays the same until one of the two fingers lifts

 private:
  void land(int finger, Vec2 at);
  void lift(int finger, Vec2 at);
  void follow();
  void endGesture();

  std::map<int, Vec2> places;
  std::map<int, Ref<Button>> pressed;
  int partner = 0;  // the second finger of a gesture
  Vec2 span;        // from the first finger to the partner, at the last event
  bool firstIsFree = false;
  TwoFingerGesture::Kind kind = TwoFingerGesture::end;  // end: not known yet
};
extern MultiTouch multiTouch;

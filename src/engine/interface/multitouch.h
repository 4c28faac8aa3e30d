// What further fingers do while the first is the interface's: they press buttons, and on free ground they pinch and twist.
#pragma once
#include <map>

#include "engine/interface/screen.h"

struct TwoFingerGesture {
  enum Kind : uint8_t { pinch, twist, end } kind;
  float amount = 0;  // since it was last told. pinch: how much farther apart they are; twist: degrees, counter-clockwise
};

class MultiTouch {
 public:
  void input(const InputEvent& event);  // of every finger
  void letGo();                         // of whatever they hold
  bool gesturing() const { return partner != 0; }
  Event<int, const Touch&> onFurther;  // down, drag and up of every finger but the first, whatever lies under it; exit when it is let go
  Event<const TwoFingerGesture&> onGesture;  // from the second finger's landing to either's lifting it stays of one kind

 private:
  void land(int finger, Vec2 at);
  void lift(int finger, Vec2 at);
  void follow();
  void endGesture();

  std::map<int, Vec2> places;
  std::map<int, Ref<Button>> pressed;
  int partner = 0;  // the finger that makes a pair with the first
  Vec2 span;        // from the first to it, as last told
  bool firstIsFree = false;
  TwoFingerGesture::Kind kind = TwoFingerGesture::end;  // until it is known
};
extern MultiTouch multiTouch;

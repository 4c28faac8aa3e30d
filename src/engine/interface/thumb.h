// What a thumb means: it is wider than many a thing on the screen, and often taps twice.
#pragma once
#include <optional>

#include "engine/core/question.h"
#include "engine/interface/box.h"

class Thumb {
 public:
  Ref<Box> beside(Vec2 at) const;  // the nearest small thing that takes a click, where a page has nothing else that does

  void pressed(Vec2 at, const Ref<Box>& box);        // before that acts; nothing: in the world
  void watch();                                      // each frame: what has come of it
  bool isAhead(Vec2 at, const Ref<Box>& box) const;  // of his eye: he has pressed there, and can't have seen yet what that has changed
  void lookedUp() { last = {}; }                     // his next tap is meant for whatever stands there

 private:
  bool hasChanged();  // what lies there

  struct Press {
    std::optional<Vec2> at;
    Ref<Box> box, there;
    std::string meaning, price, priceThere;  // in rubies, which he can't earn back
    int64_t purse = 0;
    double came = -1, paid = -1;       // in real time: when he first saw what is there, and that the press has cost him rubies
    bool comes = false, pays = false;  // with the frame that is being painted
  } last;
};
extern Thumb thumb;

float reachOfThumb(const Box& box);                        // how far beside a thing he still means it
bool listens(const Box& box, Touch::Kind kind);            // itself, or who stands beside it
extern Question<std::string(const Box& button)> rubiesOn;  // the price in rubies that is written there, in any words
extern Question<int64_t()> rubiesLeft;                     // that he has

// Corrects taps: a thumb is wider than many buttons, and often taps twice.
#pragma once
#include <optional>

#include "engine/core/question.h"
#include "engine/interface/box.h"

class Thumb {
 public:
  Ref<Box> beside(Vec2 at) const;  // the nearest small button, if nothing at this point takes clicks

  void pressed(Vec2 at, const Ref<Box>& box);        // call it before the box acts; null: a tap in the world
  void watch();                                      // in each frame: notes what the last press has changed
  bool isAhead(Vec2 at, const Ref<Box>& box) const;  // true: a second tap, before the player can have seen the change
  void forgetLastPress() { last = {}; }

 private:
  bool hasChanged();  // whether something else is now at the pressed point

  struct Press {
    std::optional<Vec2> at;
    Ref<Box> box, there;
    std::string meaning, price, priceThere;  // prices: in rubies
    int64_t purse = 0;
    double came = -1, paid = -1;       // real time at which the player first saw the new box, and the loss of rubies
    bool comes = false, pays = false;  // the box or the rubies change in the frame that is being drawn
  } last;
};
extern Thumb thumb;

float reachOfThumb(const Box& box);                        // how far beside a box a tap still counts
bool listens(const Box& box, Touch::Kind kind);            // true if the box or its TouchEvents react to this touch
extern Question<std::string(const Box& button)> rubiesOn;  // the price in rubies that the button shows; empty: none
extern Question<int64_t()> rubiesLeft;                     // how many the player has

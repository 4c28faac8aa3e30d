// A place for parts of the main screen, found by name. The scene (content/scenes/town/Main.yaml) has all places, and says when each is
// hidden.
#pragma once
#include "engine/interface/box.h"

class HudPlace : public Flow {
 public:
  std::vector<Ref<Box>> awayFor;  // while one of these shows anything, this place is hidden
  Ref<Box> clearOf;               // a box at the parent's right edge, which this place must not cover
  HudPlace() { down = true; }
  bool blank() const override;
  void place(Rect rect) override;
};

Ref<HudPlace> hudPlace(std::string_view name);  // null: there is no main screen

// Where the main screen's parts stand: its scene (content/scenes/town/Main.yaml) has a place for each, by name, and says what it makes way
// for.
#pragma once
#include "engine/interface/box.h"

class HudPlace : public Flow {
 public:
  std::vector<Ref<Box>> awayFor;  // as long as one of these shows anything, what stands here doesn't
  Ref<Box> clearOf;               // at its parent's right edge: this ends before it, however wide it grows
  HudPlace() { down = true; }
  bool blank() const override;
  void place(Rect rect) override;
};

Ref<HudPlace> hudPlace(std::string_view name);  // null: there is no main screen

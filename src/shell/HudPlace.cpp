/*
 * Lets a place on the main screen disappear while certain other boxes are shown, end before a box
 * at its right, and be found by its name.
 */
#include "shell/HudPlace.h"

#include <algorithm>

#include "shell/MainBarShowHide.h"

DESCRIBE("HudPlace", HudPlace, Flow, awayFor, clearOf);

bool HudPlace::blank() const {
  return noneInFlow() || std::ranges::any_of(awayFor, [](const Ref<Box>& other) { return other && other->shown(); });
}

void HudPlace::place(Rect rect) {
  constexpr float between = 12;
  if (clearOf && clearOf->shown()) {
    const Rect& around = parentBox()->at;
    // In a parent from 0 to 1000 with a box 200 wide, a place at 100 gets at most 1000 - 200 - 12
    // - 100 = 688.
    rect.w = std::min(rect.w, around.x + around.w - clearOf->size(around.w).x - between - rect.x);
  }
  Flow::place(rect);
}

Ref<HudPlace> hudPlace(std::string_view name) {
  if (!MainBarShowHide::instance || !MainBarShowHide::instance->bar_Menu) return nullptr;
  for (const Ref<HudPlace>& place : MainBarShowHide::instance->bar_Menu->allBelow<HudPlace>())
    if (place->object().name == name) return place;
  return nullptr;
}

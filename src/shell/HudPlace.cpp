#include "shell/HudPlace.h"

#include <algorithm>

#include "shell/MainBarShowHide.h"

DESCRIBE("HudPlace", HudPlace, Flow, awayFor);

bool HudPlace::blank() const {
  return noneInFlow() || std::ranges::any_of(awayFor, [](const Ref<Box>& other) { return other && other->shown(); });
}

Ref<HudPlace> hudPlace(std::string_view name) {
  if (!MainBarShowHide::instance || !MainBarShowHide::instance->bar_Menu) return nullptr;
  for (const Ref<HudPlace>& place : MainBarShowHide::instance->bar_Menu->allBelow<HudPlace>())
    if (place->object().name == name) return place;
  return nullptr;
}

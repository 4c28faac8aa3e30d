// How a part comes onto the main screen. It is seen as long as the player's card is.
#pragma once
#include "shell/MainBarShowHide.h"
#include "shell/MainController.h"
#include "ui/views/templates.h"

namespace town {

template <class Part> Ref<Part> putOnHud(const char* name, Hang where, float width = 0) {
  if (!MainBarShowHide::instance || !MainBarShowHide::instance->bar_Main) return nullptr;
  const Ref<Flow> place = create(name, MainBarShowHide::instance->bar_Main)->add<Flow>();
  place->down = true;
  place->wish.hung = place->wish.behind = true, place->wish.hang = where, place->wish.w = width;
  place->object().setIndex(0);
  return putPart<Part>(&place->object());
}

}  // namespace town

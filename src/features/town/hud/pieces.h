// Puts a part into a named place of the main screen (shell/HudPlace.h).
#pragma once
#include "shell/HudPlace.h"
#include "shell/MainController.h"
#include "ui/views/templates.h"

namespace town {

template <class Part> Ref<Part> putOnHud(const char* name) {
  const Ref<HudPlace> place = hudPlace(name);
  return place ? putPart<Part>(&place->object()) : nullptr;
}

}  // namespace town

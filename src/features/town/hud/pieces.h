// How a part comes onto the main screen: into the place of its name (shell/HudPlace.h). It is seen as long as the player's card is.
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

// Runs a callback once, when the view that it is on is hidden:
//   view->getOrAdd<WhenHidden>()->then = {this, &Shop::redraw};
#pragma once
#include "engine/scene/scene.h"

struct WhenHidden : Component {
  Callback<> then;
  void onDisable() override;
};

// Tells once that the view on which it lies has gone:
//   view->getOrAdd<WhenHidden>()->then = {this, &Shop::redraw};
#pragma once
#include "engine/scene/scene.h"

struct WhenHidden : Component {
  Callback<> then;
  void onDisable() override;
};

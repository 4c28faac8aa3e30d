#pragma once
#include "engine/interface/widgets.h"

// Keeps a piece of the interface over something in the world, or over a figure that a screen shows.
class RectOverlay : public Component {
 public:
  Ref<SceneObject> target;
  Vec3 posTargetOff;  // in the world
  Vec2 posRectOff;    // on the screen
  void onLate() override;
};

// A picture or a figure that stands in the world, always turned towards the camera.
#pragma once
#include <string>

#include "engine/world/camera.h"

class SpriteView : public Visible {
 public:
  std::string picture;  // "units/knight", "scenery/well"
  std::string state = "stand";
  float pixel = 0.0045f;  // units of the world in a pixel of the picture: with a camera of size 3.6 the natural size
  float speed = 1;
  Colour tint;
  bool flip = false, grey = false, additive = false;
  bool shadow = false;  // a soft oval under a figure's feet
  float time = 0;       // seconds since the state began

  void play(std::string_view state);  // from its beginning
  bool over() const;                  // the state has been shown once; one that was never painted is over at once
  void onUpdate() override;
  void draw(const Camera& camera) override;
};

// A picture or a figure that stands in the world, always turned towards the camera.
#pragma once
#include <optional>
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
  bool shadow = false;                         // a soft oval under a figure's feet
  double time = 0;                             // seconds since the state began, which may be days
  float progress = -1;                         // from 0 to 1 it goes once through its film and is gone; below 0 time does it
  enum class Aim { upright, facing, flight };  // facing: mirrored when its object faces left; flight: its top points the way it goes
  Aim aim = Aim::upright;
  float spin = 0;    // degrees in a second
  float squash = 1;  // of its height: what lies on the ground

  void play(std::string_view state);  // from its beginning
  bool over() const;                  // the state has been shown once; one that was never painted is over at once
  void onUpdate() override;
  void onDisable() override;
  void draw(const Camera& camera) override;
  Vec3 extent() const override;

 private:
  int frameDue() const;
  float turnOnScreen(const Camera& camera, const Pose& pose);
  std::optional<Vec3> last, heading;
};

// A picture or a figure in the world that always faces the camera.
#pragma once
#include <optional>
#include <string>

#include "engine/world/camera.h"

class SpriteView : public Visible {
 public:
  std::string picture;  // "units/knight", "scenery/well"
  std::string state = "stand";
  float pixel = 0.0045f;  // world units per pixel of the picture; at 0.0045 a painted man is one unit high
  float speed = 1;
  Colour tint;
  bool flip = false, grey = false, additive = false;
  bool shadow = false;                         // a soft oval under a figure's feet
  double time = 0;                             // seconds since the state began; can be days
  float progress = -1;                         // how much of the film has played; from 1 on nothing is drawn. Below 0, `time` decides
  enum class Aim { upright, facing, flight };  // facing: mirrored when its object faces left; flight: its top points where it flies
  Aim aim = Aim::upright;
  float spin = 0;    // degrees per second
  float squash = 1;  // factor for its height, for things flat on the ground

  void play(std::string_view state);  // starts this state from its beginning
  bool over() const;                  // the state was shown once, or was never painted
  void onUpdate() override;
  void onDisable() override;
  void draw(const Camera& camera) override;
  Vec3 extent() const override;

 private:
  int frameDue() const;
  float turnOnScreen(const Camera& camera, const Pose& pose);
  std::optional<Vec3> last, heading;
};

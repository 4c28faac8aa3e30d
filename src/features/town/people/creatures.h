// Small movements that only decorate a map.
#pragma once
#include "engine/scene/scene.h"

namespace town {

float between(Vec2 range);      // a random number
Vec3 withinDisc(float radius);  // a random offset on the ground

class AirStay : public Component {  // moves gently up and down
 public:
  float scale = 1;
  void onStart() override { height = object().local.position.y; }
  void onUpdate() override;

 private:
  float height = 0;
  double sumtime = 0;
};

}  // namespace town

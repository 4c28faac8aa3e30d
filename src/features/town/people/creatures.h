// Small lives of a map, which ask nobody and bother nobody.
#pragma once
#include "engine/scene/scene.h"

namespace town {

float between(Vec2 range);      // by chance
Vec3 withinDisc(float radius);  // on the ground

class AirStay : public Component {  // bobs where it was put
 public:
  float scale = 1;
  void onStart() override { height = object().local.position.y; }
  void onUpdate() override;

 private:
  float height = 0;
  double sumtime = 0;
};

}  // namespace town

// The picture rushes outwards from a spot that stays clear: a blow, a charge. It stands beside the battle's camera.
#pragma once
#include "engine/scene/scene.h"

class RadialBlur : public Component {
 public:
  float blurFactor = 0, blurHole = 0;            // how strong; how much of the screen's height stays clear around the middle
  Vec2 blurCenter{.5f, .5f};                     // in parts of the screen
  int count = 0;                                 // who asked for it
  void SetRadialBlur(float radius, float blur);  // below 0: as it is
  void Open() { ++count; }
  void Close();  // the last one ends it
  void onEnable() override;
  void onDisable() override;

 private:
  void draw();
};

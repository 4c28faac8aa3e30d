// Blurs the picture outwards from a clear spot, for blows and charges. It goes on the same object as the battle's camera.
#pragma once
#include "engine/scene/scene.h"

class RadialBlur : public Component {
 public:
  float blurFactor = 0, blurHole = 0;            // blurFactor: strength; blurHole: the larger it is, the weaker the blur
  Vec2 blurCenter{.5f, .5f};                     // as a fraction of the screen
  int count = 0;                                 // how many effects have asked for the blur
  void SetRadialBlur(float radius, float blur);  // below 0: unchanged
  void Open() { ++count; }
  void Close();  // ends the blur, unless another effect still needs it
  void onEnable() override;
  void onDisable() override;

 private:
  void draw();
};

// One pulse of blur on the battle's camera: it swells, holds and fades, and the enemy stands still meanwhile.
#pragma once
#include "engine/scene/scene.h"

class RadialBlur;

class RadialBlurController : public Component {
 public:
  float maxBlur = .03f, radius = .05f;
  float enterTime = .8f, stayTime = .2f, exitTime = .5f;
  Ref<RadialBlur> radialBlur;
  int curIndex = -1;

  void Open(int index);  // the same number twice in a row plays once
  void onDisable() override;

 private:
  Routine blurConvert();
  Routine ramp(float from, float to, float time);
  void endPulse();
  int pulses = 0;
};

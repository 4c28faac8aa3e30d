#pragma once
#include "ui/effects/tilt.h"

// Only turns it.
class PerspectiveV2 : public Component {
 public:
  Ref<SceneObject> obj;
  float dis = .2f, timeShort = .3f, timeLong = .3f;
  std::vector<float> rangeRotY, rangeRotX;  // degrees, from and to
  void onCreate() override;
  void onUpdate() override;

 private:
  ShakeNot shakeNotX, shakeNotY;
};

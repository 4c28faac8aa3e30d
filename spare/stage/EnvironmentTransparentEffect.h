// A piece of scenery that is seen through while it stands between the camera and whom it follows.
#pragma once
#include "stage/models/Transparency.h"

class EnvironmentTransparentEffect : public SeeThrough {
 public:
  float alpha = .3f;
  std::vector<Ref<Visible>> rendererList;  // else all here and below

  void Init();
  void SetTransparent() { turnTransparent(alpha); }
  void onStart() override { Init(); }
};

// Fills a bar several times over, for experience that brings levels. CB is told each part, at last endValue.
#pragma once
#include "engine/interface/widgets.h"

class SlideUpLV : public Component {
 public:
  void setData(float numTotal, float curr, float secondsPerBar, float endValue, Callback<float> CB, Callback<> Complete = {});
  void onUpdate() override;

 private:
  float numTotal = 0, numCurrCB = 0, time = 1, endValue = 0;
  bool filling = false;
  Callback<float> CB;
  Callback<> Complete;
};

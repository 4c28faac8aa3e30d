#pragma once
#include "engine/interface/widgets.h"

// A bar that counts up, such as "8/10". It is green once there is enough.
//   bar->SetData(5, 8, 10);   bar->Play();   counts from 8/10 to 13/10
class CountingBar : public Slider {
 public:
  float _animTime = 1.5f;     // seconds of counting, at most
  float _animStopTime = .5f;  // seconds of rest at the end

  void SetData(int tAddNum, int tOldNum, int tNeed);
  void Play();
  void StopAnimFinish();
  bool IsFinsh() const;
  void SetSlider(int cur, int target);  // target 0: a full bar that shows only the number
  void onUpdate() override;

 private:
  float countTime() const;
  int countOld = 0, countAdd = 0, need = 0;
  float played = 0;
  bool isPlay = false;
};

// Bars that count up.
#pragma once
#include "engine/interface/widgets.h"

// What he has against what he needs, "8/10"; green once it is more.
//   bar->SetData(5, 8, 10);   bar->Play();
class CountingBar : public Slider {
 public:
  float _animTime = 1.5f;     // the count never takes longer
  float _animStopTime = .5f;  // it rests at its end

  void SetData(int tAddNum, int tOldNum, int tNeed);
  void Play();
  void StopAnimFinish();
  bool IsFinsh() const;
  void SetSlider(int cur, int target);  // target 0: full, with the count alone
  void onUpdate() override;

 private:
  float countTime() const;
  int countOld = 0, countAdd = 0, need = 0;
  float played = 0;
  bool isPlay = false;
};

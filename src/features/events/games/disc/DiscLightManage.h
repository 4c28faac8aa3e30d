// The lamps of the betting disc's wheel: lights some fields, lets one blink, or all of them by turns.
#pragma once
#include "features/events/games/PrizeWheel.h"

namespace events {

class DiscLightManage : public Component {
 public:
  float times = .25f;   // seconds between two turns
  int flashNumMax = 0;  // it stops after this many turns; 0: never
  int angleNum = 8;

  void setLightBuyIndexs(const std::vector<int>& indexList);
  int setLightBuyAngle(float angle);
  int getCurrIndex(float angle) const;
  void StartFlashOneBuyIndex(int index, int num, Callback<> cb);  // num 0: until it is stopped
  void StartFlashOneBuyAngle(float angle, int num, Callback<> cb) { StartFlashOneBuyIndex(getCurrIndex(angle), num, std::move(cb)); }
  void StopFlashOne();
  void StartFlashAll(int flashNumToCB, Callback<> pointCB, Callback<> completeCB);
  void StopFlashAll();

 private:
  std::vector<PrizeWheel::Field>& lightAll() const { return object().get<PrizeWheel>()->fields; }
  void blink();
  void alternate();

  bool isFlashListA = true;
  int flashNumCurr = 0, flashNumToCB = 7, flashOneNumMax = 0, flashOneNumCurr = 0, currOneLight = -1;
  Callback<> pointCB, completeCB, flashOneCB;
};

}  // namespace events

/*
 * Runs a bar forward with real time, from empty again whenever it is full, until the given number
 * of bars is used up; then it tells the end value and completes.
 */
#include "spare/ui/SlideUpLV.h"

#include "engine/scene/loop.h"

DESCRIBE("SlideUpLV", SlideUpLV, void);

void SlideUpLV::setData(float total, float curr, float secondsPerBar, float end, Callback<float> tell, Callback<> done) {
  numTotal = total;
  numCurrCB = curr;
  time = secondsPerBar;
  endValue = end;
  CB = std::move(tell);
  Complete = std::move(done);
  filling = true;
}

void SlideUpLV::onUpdate() {
  if (!filling) return;
  // Without a time per bar the whole rest is one step, so the run ends in this update.
  const float step = time > 0 ? loop.realDelta / time : numTotal;
  if (numCurrCB >= 1) numCurrCB = 0;
  numTotal -= step;
  numCurrCB += step;
  if (numTotal > 0) return CB(numCurrCB);
  filling = false;
  CB(endValue);
  // Emptied before it runs, so that it may start another run with setData.
  std::exchange(Complete, {})();
}

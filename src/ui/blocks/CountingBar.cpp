/*
 * Counts a bar up from an old number to a new one. SetData stores the numbers and shows the old
 * one, Play starts the clock, and onUpdate moves the bar until the count and a short rest are
 * over.
 */
#include "ui/blocks/CountingBar.h"

#include "engine/scene/loop.h"

DESCRIBE("CountingBar", CountingBar, Slider, _animTime, _animStopTime);

void CountingBar::SetData(int tAddNum, int tOldNum, int tNeed) {
  countAdd = tAddNum;
  countOld = tOldNum;
  need = tNeed;
  isPlay = false;
  played = 0;
  SetSlider(countOld, need);
}

void CountingBar::SetSlider(int cur, int target) {
  kind = cur > target ? "own" : "progress";
  if (target > 0) setPart(this, float(cur) / float(target), ::text(cur) + "/" + ::text(target));
  else setPart(this, 1, ::text(cur));
}

float CountingBar::countTime() const {
  constexpr float secondsPerStep = .1f;
  // Adding 5 takes 0.5 seconds, adding 20 the full 1.5.
  return std::min(_animTime, float(countAdd) * secondsPerStep);
}

void CountingBar::Play() {
  // With nothing to add, countTime() would be 0 and onUpdate would divide by it.
  isPlay = countAdd > 0;
  played = 0;
}

void CountingBar::onUpdate() {
  if (!isPlay) return;
  played += loop.realDelta;
  // From 8 with 5 to add, 0.2 of 0.5 seconds gives 8 + 2 = 10.
  SetSlider(countOld + toInt(double(countAdd) * std::min(1.f, played / countTime())), need);
  isPlay = played < countTime() + _animStopTime;
}

void CountingBar::StopAnimFinish() {
  isPlay = false;
  SetSlider(countOld + countAdd, need);
}

bool CountingBar::IsFinsh() const { return !isPlay; }

/*
 * Switches the fields' lamps: steadily for a list, blinking for one field, or alternating for all.
 * Both flash modes cancel the running timers before they start, so they never overlap. Callbacks
 * are emptied before they are called, so each runs at most once and may start the next flash.
 */
#include "features/events/games/disc/DiscLightManage.h"

#include <algorithm>

namespace events {

DESCRIBE("DiscLightManage", DiscLightManage, void, times, flashNumMax, angleNum);

void DiscLightManage::setLightBuyIndexs(const std::vector<int>& indexList) {
  for (int i = 0; i < std::ssize(lightAll()); ++i) lightAll()[size_t(i)].lit = std::ranges::count(indexList, i);
}

int DiscLightManage::setLightBuyAngle(float angle) {
  setLightBuyIndexs({getCurrIndex(angle)});
  return getCurrIndex(angle);
}

int DiscLightManage::getCurrIndex(float angle) const {
  const int between = 360 / angleNum;
  // Rounds to the nearest field. With 8 fields, between is 45: 22 degrees gives 0, 23 gives 1, and
  // 340 gives 8, which the last remainder turns into 0.
  return (toInt(angle) % 360 + (between - 1) / 2) / between % angleNum;
}

void DiscLightManage::StartFlashOneBuyIndex(int index, int num, Callback<> cb) {
  StopFlashOne();
  flashOneCB = std::move(cb);
  // An empty list gives -1, which the size_t comparisons then reject.
  currOneLight = std::min(std::max(index, 0), int(lightAll().size()) - 1);
  flashOneNumMax = num;
  flashOneNumCurr = 0;
  every(.5, &DiscLightManage::blink, 0);
}

void DiscLightManage::blink() {
  // Without a positive count it blinks on. A count of 3 allows four switches, and the fifth call
  // ends it.
  if (flashOneNumMax <= 0 || flashOneNumCurr++ <= flashOneNumMax) {
    if (size_t(currOneLight) < lightAll().size()) lightAll()[size_t(currOneLight)].lit ^= true;
    return;
  }
  StopFlashOne();
  setLightBuyIndexs({});
  std::exchange(flashOneCB, {})();
}

void DiscLightManage::StopFlashOne() {
  cancelAll();
  if (size_t(currOneLight) < lightAll().size()) lightAll()[size_t(currOneLight)].lit = false;
  // Makes a second stop leave the lamps alone.
  currOneLight = -1;
}

void DiscLightManage::StartFlashAll(int toCB, Callback<> point, Callback<> complete) {
  cancelAll();
  flashNumCurr = 0;
  flashNumToCB = toCB;
  pointCB = std::move(point);
  completeCB = std::move(complete);
  every(times, &DiscLightManage::alternate, 0);
}

void DiscLightManage::alternate() {
  // A flashNumMax of 0 means no end.
  if (flashNumMax && flashNumCurr > flashNumMax) {
    cancelAll();
    return std::exchange(completeCB, {})();
  }
  for (size_t i = 0; i < lightAll().size(); ++i) lightAll()[i].lit = (i % 2 == 0) == isFlashListA;
  isFlashListA = !isFlashListA;
  if (flashNumCurr++ == flashNumToCB) std::exchange(pointCB, {})();
}

void DiscLightManage::StopFlashAll() {
  cancelAll();
  // Drops the callbacks without calling them.
  pointCB = completeCB = {};
  setLightBuyIndexs({});
}

}  // namespace events

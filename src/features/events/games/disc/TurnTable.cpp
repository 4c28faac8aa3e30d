#include "features/events/games/disc/TurnTable.h"

#include <algorithm>

namespace events {

DESCRIBE("TurnTable", TurnTable, void, speedSub, speedEnd, speedMax, runMax, Rate);

void TurnTable::setData(float currAngle, int angleNum, int laps, int stopIndex, Callback<float> update, Callback<> complete) {
  const int between = 360 / angleNum;
  const int nearest = toInt(std::ceil(currAngle / float(between) - .5f));
  if (laps > 0) runMax = float(laps);
  status = accelerating;
  speedCurr = addAngle = runCurr = 0;
  angleCurr = float(std::clamp(nearest, 0, angleNum - 1) * between);
  stopAngle = stopIndex * between;
  updateCB = std::move(update);
  Complete = std::move(complete);
}

void TurnTable::onUpdate() {
  Rate = std::clamp(Rate, 1, 5);
  for (int i = 0; i < Rate && status != atRest; ++i) step();
}

void TurnTable::step() {
  if (status == accelerating) {
    speedCurr += speedSub;
    if (speedCurr > speedMax) {
      speedCurr = speedMax;
      status = fullSpeed;
    }
    addAngle += speedCurr;
  } else if (status == braking) brake();

  if (status == atRest) {
    updateCB(float(stopAngle));
    return std::exchange(Complete, {})();
  }
  angleCurr += speedCurr;
  if (status == fullSpeed) countLaps();
  updateCB(angleCurr);
}

void TurnTable::brake() {
  speedCurr -= speedSub;
  if (speedCurr > speedEnd) return;
  speedCurr = speedEnd;
  if (float(std::abs(toInt(angleCurr) % 360 - stopAngle)) < speedEnd) status = atRest;
}

void TurnTable::countLaps() {
  if (std::fmod(angleCurr, 360.f) <= speedMax) ++runCurr;
  if (runCurr >= runMax && float(std::abs(toInt(angleCurr + addAngle) % 360 - stopAngle)) <= speedMax) status = braking;
}

}  // namespace events

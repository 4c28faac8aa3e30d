/*
 * Moves the light around the wheel to a given field, and passes announcements through a narrow
 * line. Run works out the number of moves, a timer calls Running until they are used up, and
 * complete calls back whoever asked. The line works by frames instead: it waits, slides the next
 * message in, and swaps the roles of its two cells.
 */
#include "features/events/games/wheel/pieces.h"

#include "engine/interface/sparks.h"
#include "engine/scene/loop.h"
#include "features/events/games/common.h"
#include "framework/Util.h"
#include "ui/popups/pieces.h"

namespace events {

DESCRIBE("zelq.ui.activityplan.LuckyGameAwardsController", LuckyGameAwardsController, PrizeWheel, curIndex, isSkip, isRunning);
DESCRIBE("zelq.ui.activityplan.LuckyGameRunningMessageController", LuckyGameRunningMessageController, Box, speed, interval, WIDTH, inView);

void LuckyGameAwardsController::SetAwardsData(const std::string& awards, int index) {
  set(awards);
  SetCurPosition(index);
}

void LuckyGameAwardsController::SetCurPosition(int index) {
  curIndex = std::max(0, std::min(index, int(fields.size()) - 1));
  lightOnly(curIndex);
}

void LuckyGameAwardsController::Run(int endIndex, Callback<> OnComplete) {
  OnAnimationComplete = std::move(OnComplete);
  isRunning = true;
  if (isSkip || fields.empty()) {
    SetCurPosition(endIndex);
    return complete();
  }
  const int distance = endIndex - curIndex;
  const int laps = distance > 0 ? 1 + randomBelow(2) : distance == 0 ? 1 : 2;
  // The moves always end on endIndex. With eight fields, from 6 to 2 the distance is -4, two laps
  // make it 12, and 6 + 12 = 18 is field 2 again.
  step = distance + laps * int(fields.size());
  playKeySound("WheelRun");
  // Ends a run that is still going, or two timers would share one step count.
  StopRunning();
  every(.025, &LuckyGameAwardsController::Running, .025);
}

void LuckyGameAwardsController::Running() {
  if (step-- < 1) {
    StopRunning();
    return complete();
  }
  SetCurPosition((curIndex + 1) % int(fields.size()));
}

void LuckyGameAwardsController::complete() {
  isRunning = false;
  if (!fields.empty()) burst(fields[size_t(curIndex)].cell);
  // The callback is taken out before it is called, so one that starts a new Run doesn't lose the
  // callback it sets there.
  std::exchange(OnAnimationComplete, {})();
}

// --- announcements

void LuckyGameRunningMessageController::onCreate() {
  for (Ref<Text>& cell : cells) cell = hang(putText(*this, "message", theme::text(24, 40), 1, .5f), hangFull(12, 0, 12, 0));
  shift(0);
}

void LuckyGameRunningMessageController::begin(const std::string& message) { setText(cells[cellPosition], message); }

void LuckyGameRunningMessageController::InsertData(const std::vector<std::string>& list) {
  // The wait starts anew only when the queue was empty, so further messages don't delay those
  // already waiting.
  if (dataList.empty() && !list.empty()) waitTime = interval > 0 ? interval : 3;
  dataList.insert(dataList.end(), list.begin(), list.end());
}

void LuckyGameRunningMessageController::onUpdate() {
  if (status != 1) return;
  if (waitTime > 0) waitTime -= loop.delta;
  else if (IsCanMoving()) Moving();
}

void LuckyGameRunningMessageController::Moving() {
  setWinners(cells[1 - cellPosition], dataList.front());
  shift(moved + speed * loop.delta);
  if (moved < WIDTH) return;
  // The message leaves the queue only when fully in view, as Moving reads it on each frame. At 200
  // a second, the 520 take 2.6 seconds.
  dataList.pop_front();
  setText(cells[cellPosition], "");
  cellPosition = 1 - cellPosition;
  waitTime = interval;
  shift(0);
  burst(this);
}

void LuckyGameRunningMessageController::shift(float by) {
  moved = by;
  cells[cellPosition]->object().local.position.x = -moved;
  cells[1 - cellPosition]->object().local.position.x = WIDTH - moved;
}

void LuckyGameRunningMessageController::paint(Painter& to) {
  paintKit(to, "field", at);
  const Painter::State before = to.now;
  // Keeps the cell that waits to the right from being painted outside the line; the old state is
  // put back afterwards.
  to.clip(at.in(4));
  paintChildren(to);
  to.now = before;
}

}  // namespace events

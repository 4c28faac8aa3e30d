/*
 * Lets a list scroll freely and then pulls the nearest row into its middle. A touch sets the state
 * to dragged or gliding; onUpdate then reports passing rows, and awaitRest waits until a gliding
 * list is nearly still. From there moveToMiddle runs once a frame until the row arrives, sets the
 * state to still and calls cbMoveVo. A touch on the list during that move sends it back to
 * gliding.
 */
#include "features/towers/armoury/UICenterOnChild.h"

#include <algorithm>
#include <cmath>

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"

DESCRIBE("UICenterOnChild", UICenterOnChild, TableView, scrollSpeed, offTime, offDis);

// There is room before the first row, so that a row is in the middle whenever the list is scrolled by whole rows.
int UICenterOnChild::nearRow() const { return std::clamp(int(std::lround(scroll / rowStep())), 0, std::max(rows - 1, 0)); }

void UICenterOnChild::centre(int row) {
  settle();
  state = State::still;
  middleRow = row;
  scroll = float(row) * rowStep();
}

void UICenterOnChild::touched(const Touch& touch) {
  TableView::touched(touch);
  begin(touch.kind == Touch::dragEnd || touch.kind == Touch::wheel ? State::gliding : State::dragged);
}

void UICenterOnChild::begin(State to) {
  state = to;
  sumTime = 0;
  savedScroll = scroll;
}

void UICenterOnChild::onUpdate() {
  TableView::onUpdate();
  if (state == State::still || rows == 0) return;
  if (state == State::centring && screen.touching() && at.has(screen.pointer())) {
    screen.spend();  // the touch only stops the list, and presses nothing
    begin(State::gliding);
  }
  if (state == State::centring) return moveToMiddle();
  if (std::exchange(middleRow, nearRow()) != nearRow()) onPassing(middleRow);
  if (state == State::gliding) awaitRest();
}

void UICenterOnChild::awaitRest() {
  // A finger on the screen keeps the clock at zero, so a list that is held still isn't taken for
  // one at rest.
  sumTime = screen.touching() ? 0 : sumTime + loop.realDelta;
  if (sumTime <= offTime) return;
  sumTime = 0;
  if (std::abs(std::exchange(savedScroll, scroll) - scroll) < offDis) state = State::centring;
}

void UICenterOnChild::moveToMiddle() {
  // With a speed of 800 and a frame of 0.02 seconds a step is at most 16, so a way of 40 takes
  // steps of 16, 16 and 8.
  const float way = placeOf(middleRow) - scroll, most = scrollSpeed * loop.realDelta;
  scrollTo(scroll + std::clamp(way, -most, most));
  if (std::abs(way) > most) return;
  state = State::still;
  cbMoveVo(middleRow);
}

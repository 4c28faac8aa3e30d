/*
 * Turns a finished drag into a single page turn, with a sound, and ignores drags that are too
 * short.
 */
#include "features/sidestories/DrawSelect.h"

#include <algorithm>

#include "engine/interface/widgets.h"
#include "stage/sound/SoundManager.h"

using namespace sidestories;

DESCRIBE("DrawSelect", DrawSelect, Flow, dragXValueOnDrag, isHorizontal, isFilterBtn);

bool DrawSelect::isOnButton(Vec2 point) const {
  return std::ranges::any_of(object().allBelow<Button>(false), [&](const Ref<Button>& button) { return button->at.has(point); });
}

void DrawSelect::touched(const Touch& touch) {
  if (touch.kind != Touch::dragEnd || (isFilterBtn && isOnButton(touch.start))) return;
  // Positive means onwards. A horizontal drag from x 100 to x 70 gives 30, which passes the
  // default limit of 20 and calls Right.
  const float onwards = isHorizontal ? touch.start.x - touch.at.x : touch.at.y - touch.start.y;
  if (std::abs(onwards) < dragXValueOnDrag) return;
  SoundManager::PlayKeySound2D("Paging", {.busName = "UI"});
  if (onwards > 0) Right();
  else Left();
}

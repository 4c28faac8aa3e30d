/*
 * Places a small menu beside the thing that was tapped and closes it on a tap elsewhere, through a
 * button that fills the view behind the menu.
 */
#include "ui/popups/menus.h"

#include <algorithm>

#include "engine/draw/display.h"
#include "engine/interface/blocks.h"

void closeOnTapBeside(Component& view, const Ref<SceneObject>& menu, Callback<> close) {
  const Ref<Button> elsewhere = hang(put<Button>(view, "elsewhere"), hangFull());
  elsewhere->bare = true;
  elsewhere->onClick.add(&view, [close] { close(); });
  // Attached after the button, so that the menu lies above it and keeps its own taps.
  menu->setParent(&view.object());
}

void standBeside(const Ref<SceneObject>& menu, const Ref<SceneObject>& tapped, bool atItsRight) {
  constexpr float margin = 20;
  const Ref<Box> box = menu->box;
  if (!tapped || !tapped->box) return void(hang(box, hangAt(.5f, .5f)));
  const Rect beside = tapped->box->at;
  const Vec2 whole = display->painter.screen, size = box->size(whole.x);
  const float atLeft = beside.x - size.x, atRight = beside.right();
  // On a screen 1000 wide, a menu of 300 wanted at the right of something from 700 to 800 would
  // end at 1100, so it goes left, to 400. If neither side fits, it goes right and is pushed back
  // inside.
  const bool isRight = atItsRight ? atRight + size.x <= whole.x || atLeft < 0 : atLeft < 0;  // on the other side if it fits only there
  const float x = isRight ? atRight : atLeft;
  // std::clamp needs a menu no wider than the screen and at least the margin shorter than it.
  hang(box, hangAt(0, 0, std::clamp(x, 0.f, whole.x - size.x), std::clamp(beside.y, 0.f, whole.y - size.y - margin)));
}

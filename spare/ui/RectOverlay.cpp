/*
 * Hangs its own box over the target late in the frame, at a point taken from the box above the
 * target or, if there is none, from the camera.
 */
#include "spare/ui/RectOverlay.h"

#include "engine/interface/screen.h"
#include "engine/scene/loop.h"
#include "engine/world/camera.h"

DESCRIBE("RectOverlay", RectOverlay, void, posTargetOff, posRectOff);

void RectOverlay::onLate() {
  const Ref<Camera> camera = loop.findAny<Camera>();
  const Ref<Box> screen = target ? target->getAbove<Box>() : nullptr;
  if (!target || !object().box || (!screen && !camera)) return;
  const Vec2 over = screen ? seenAt(*screen).middle() : camera->toScreen(target->position() + posTargetOff);
  const Box* parent = object().box->parentBox();
  // The hang counts from the parent's corner: a point at 500 in a parent that begins at 100 hangs
  // at 400.
  const Vec2 at = over + posRectOff - (parent ? Vec2{parent->at.x, parent->at.y} : Vec2());
  Wish& wish = object().box->wish;
  wish.hung = true;
  wish.hang = hangAt(0, 0, at.x, at.y);
  wish.hang.pivot = {.5f, .5f};
}

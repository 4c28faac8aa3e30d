/*
 * Sets the button's shape, caption and place when it is created, and raises its own onClick for
 * the back key, so listeners need no second path.
 */
#include "stage/plot/SkipCorner.h"

#include "engine/interface/blocks.h"
#include "engine/interface/screen.h"
#include "services/Language.h"
#include "ui/views/HearsBack.h"

DESCRIBE("SkipCorner", SkipCorner, Button);

void SkipCorner::onCreate() {
  small = true;
  along = .5f;
  shapeButton(*this, say("Plot/skip"));
  hang(Ref<Box>(this), hangAt(1, 0, -screen.side, 16));
  onBackKey(object(), {this, [this] { onClick(); }});
}

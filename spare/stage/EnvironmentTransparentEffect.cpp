/*
 * Records the renderers' original look once, before they are first faded.
 */
#include "spare/stage/EnvironmentTransparentEffect.h"

DESCRIBE("M.Effect.EnvironmentTransparentEffect", EnvironmentTransparentEffect, void, alpha, rendererList, Init, SetTransparent,
         SetOriginal);

void EnvironmentTransparentEffect::Init() {
  if (std::exchange(isInit, true)) return;
  // A single null entry discards the whole list in favour of the search.
  if (rendererList.empty() || std::ranges::count(rendererList, nullptr)) rendererList = object().allBelow<Visible>();
  OriginalRenderer.record(rendererList);
}

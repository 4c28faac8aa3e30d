/*
 * Collects in onLate the living opponents whose screen point lies left or right of the box, and
 * paints an arrow for each at that edge; the list is built anew each time, and paint reads nothing
 * else about the units.
 */
#include "battle/hud/guides/ArrowUIController.h"

#include "battle/hud/widgets.h"
#include "battle/manager/InGameManager_Base.h"
#include "battle/units/kinds.h"
#include "engine/world/camera.h"

DESCRIBE("M.Battle.UI.ArrowUIController", ArrowUIController, Box, downLimit, upLimit, Set);

void ArrowUIController::onLate() {
  arrows.clear();
  const Ref<Camera> camera = battleCamera();
  if (!camera || !battleManager() || at.h <= 0) return;
  for (const Ref<Character>& unit : battleManager()->units.all) {
    if (!unit || unit->IsDied || !unit->object().active() || !unit->IsTag(StageObjectTag::Opponent)) continue;
    const Vec2 point = camera->toScreen(unit->position());
    // Screen y grows downwards, height upwards: in a box 1000 high, y 750 gives .25, which the
    // default limits turn into .295, or 295 units.
    const float height = mix(downLimit, upLimit, 1 - point.y / at.h) * at.h;
    if (point.x < at.x || point.x > at.right()) arrows.push_back({point.x < at.x ? -1 : 1, height, bool(cast<Boss>(unit))});
  }
}

void ArrowUIController::paint(Painter& to) {
  const float bob = 4 * float(std::sin(loop.realTime * 7));
  for (const ArrowItemInfo& arrow : arrows) {
    const float size = arrow.isBoss ? 56 : 32, x = arrow.station < 0 ? at.x + 12 + bob : at.right() - size - 12 - bob;
    paintSymbol(to, "plain-arrow", {x, at.bottom() - arrow.height - size / 2, size, size}, 0xFF9C88, theme::enemy, true,
                -90 * float(arrow.station));
  }
}

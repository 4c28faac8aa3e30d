/*
 * Tells zones when the player's own figure crosses their edge, and lets entrances and exits act on
 * it. RoleZone compares the figure's place with its circle in each update and calls roleMoved just
 * when the answer changes. RoleBorn then opens a page or travels to another map.
 */
#include "features/town/map/zones.h"

#include "data/OpenFunc.h"
#include "engine/core/space.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/map/LocalRoleCreater.h"
#include "ui/views/shell.h"

DESCRIBE_ENUM("BornPosType", town::BornPosType, Born, OpenUI, ChangeScene);
DESCRIBE("RoleZone", town::RoleZone, void, radius);
DESCRIBE("Ruvek2.Walk.RoleBorn", town::RoleBorn, town::RoleZone, type, pos, changeSceneName, targetScenePos, viewName);
DESCRIBE("RestrictedAreaTip", town::RestrictedAreaTip, town::RoleZone, render);

namespace town {

bool RoleZone::holds(Vec3 point) const { return space::flat(point - object().position()).length() <= radius; }

void RoleZone::onUpdate() {
  const Ref<Town_MoveControl> role = ownRole();
  const bool inside = role && holds(role->object().position());
  if (std::exchange(isTriggerEnter, inside) != inside) roleMoved(inside);
}

void RoleZone::onDisable() {
  // A zone that is itself switched off reports the figure as gone, because its updates can't
  // notice that any more.
  if (!object().activeSelf() && std::exchange(isTriggerEnter, false)) roleMoved(false);
}

void RoleBorn::roleMoved(bool inside) {
  if (!inside || type == BornPosType::Born) return;
  const Ref<LocalRoleCreater> creater = LocalRoleCreater::singleton;
  if (creater->passesBy(*this)) return;
  if (type == BornPosType::OpenUI) {
    creater->stopUserRole();
    if (OpenFunc::IsOpen(viewName, {}, true)) ::OpenUI(viewName);
    return;
  }
  creater->leaveMap();
  // A plain number gets the prefix, so "2" becomes "scene_2". A whole name passes unchanged.
  ControllerScene::travel(as<int>(Json(changeSceneName)) ? "scene_" + changeSceneName : changeSceneName, targetScenePos);
}

}  // namespace town

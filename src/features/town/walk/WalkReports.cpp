/*
 * Builds records from the player's own figure and decides when to send them. enter and tell keep
 * what they sent in told, and keepTelling compares the present state with it, so small steps add
 * up until they pass the limit. savePlace works apart from this and leaves told alone.
 */
#include "features/town/walk/WalkReports.h"

#include <cmath>

#include "data/player/UserPort.h"
#include "engine/core/text.h"
#include "engine/scene/loop.h"
#include "features/town/map/ControllerScene.h"
#include "features/town/walk/Town_MoveControl.h"
#include "features/town/walk/WalkServerAPI.h"

namespace town {

static WalkData reportOf(const Town_MoveControl& legs) {
  WalkData record;
  record.position = legs.object().position();
  // Figures are mirrored and not turned, so 180 or 0 is enough to say which way they face.
  record.rotation.y = legs.facesLeft() ? 180 : 0;
  record.moveSpeed = legs.isWalking() ? std::round(legs.moveSpeed) : 0;
  return record;
}

void WalkReports::enter(const Town_MoveControl& legs) {
  WalkServerAPI::EnterRoom(told = reportOf(legs), {.head = "", .body = "", .weapon = loadedPlayer()->equip});
}

void WalkReports::tell(const Town_MoveControl& legs) {
  toldAt = loop.realTime;
  WalkServerAPI::BroadcastMoveData(told = reportOf(legs));
}

void WalkReports::keepTelling(const Town_MoveControl& legs) {
  constexpr double leastPause = .2;
  // However fast the figure runs, this sends at most about five reports a second.
  if (WalkServerAPI::entered && loop.realTime - toldAt >= leastPause && reportOf(legs).IsOutLimit(told)) tell(legs);
}

void WalkReports::savePlace(const Town_MoveControl& legs) {
  const WalkData now = reportOf(legs);
  WalkServerAPI::SaveMoveData(format("{0}|{1}|{2}|0|{3}|0|{4}", decimals(now.position.x, 1), decimals(now.position.y, 1),
                                     decimals(now.position.z, 1), now.rotation.y, ControllerScene::curSceneType));
}

}  // namespace town

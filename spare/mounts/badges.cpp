/*
 * Tells whether the ridden mount can take its next step, and whether a new one has come.
 * canPayNextStep holds what levels and stars have in common: the right mount, in use, and the cost
 * in the bag.
 */
#include "spare/mounts/badges.h"

#include "data/player/UserPort.h"
#include "ui/badges/looks.h"

namespace mounts {

bool Node_OfMount::canPayNextStep(const Ref<User_ride>& ur) const {
  if (!ur || ur->rid != _rid || ur->lv == 0 || ur->equip <= 0) return false;
  // At the last grow there is no following row, and the dot stays dark.
  const auto next = Base_ride_exp::table.first([&](const Base_ride_exp& step) { return step.grow == ur->grow + 1; });
  return next && ItemPort::Holds(next->cost);
}

bool Node_RideCanUpgrade::IsUserRideCanUpgrade(const Ref<User_ride>& ur) const {
  // Level 20 is left to the star's dot, 21 may light this one. A mount stays below its rider's
  // level; before the player is loaded that limit isn't applied.
  return canPayNextStep(ur) && ur->lv % 10 != 0 && (!loadedPlayer() || ur->lv < loadedPlayer()->lv);
}

bool Node_RideGetNew::GetSelfRed() {
  return redV2()->IsOpen(BtnFuncCellType::z坐骑) && RedMessageDataManager::GetTempFromLocal("rideGet") == "1";
}

// A new mount counts from the next login on.
static const RedBranch notesNewMounts{[](Port_RedMessageV2& reds, Node_Red&) {
  beginLook("rideGet", "0");
  rides()->OnGetNewRide.add(&reds, [] { RedMessageDataManager::Save2Local("rideGet", "1"); });
}};

}  // namespace mounts

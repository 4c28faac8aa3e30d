/*
 * Fills the player's one User_newRank object from each load, creating it on the first, then raises
 * OnValueChange with it.
 */
#include "features/ranking/Port_newRank.h"

#include "framework/PortLine.h"

namespace ranking {

DESCRIBE("zelq.ui.port.newrank.Port_newRank", Port_newRank, void, Load);
PORT(Port_newRank, {166, "user_newRank", "Load"}).released();

void Port_newRank::Load(const Json& json) {
  if (!userNewRank) userNewRank = make<User_newRank>();
  fill(*userNewRank, json);
  OnValueChange(userNewRank);
}

}  // namespace ranking

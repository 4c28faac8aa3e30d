#include "features/ranking/Port_newRank.h"

namespace ranking {

DESCRIBE("zelq.ui.port.newrank.Port_newRank", Port_newRank, void, Load);

void Port_newRank::Load(const Json& json) {
  if (!userNewRank) userNewRank = make<User_newRank>();
  fill(*userNewRank, json);
  OnValueChange(userNewRank);
}

}  // namespace ranking

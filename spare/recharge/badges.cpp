/*
 * Lights a level's badge on the server's word, or when a reached level's award waits.
 */
#include "spare/recharge/badges.h"

#include "data/player/VipPort.h"

namespace recharge {

bool Node_VipGetAward::GetSelfRed() {
  const int own = VipPort::VipLv();
  return serverRed || (lv <= own && vips()->awardWaits(lv) && own < std::ssize(vips()->userVipPower->isGet));
}

}  // namespace recharge

/*
 * Takes in the server's data for the two offers and keeps it for the screens. The packages for the
 * first purchase arrive as a whole list, and next() compares them with the player's states. The
 * daily offer arrives in parts through a socket handler, which then raises onChanged.
 */
#include "features/recharge/ports.h"

#include "data/OpenFunc.h"
#include "data/player/UserPort.h"
#include "engine/core/answer.h"
#include "framework/PortLine.h"
#include "net/SocketController.h"

namespace recharge {

DESCRIBE("FirstImpulseData", FirstImpulseData, void, id, day, prizes, setting_data, info);
DESCRIBE("PortFirstChargeAward", PortFirstChargeAward, void, LoadInit, LoadData);
PORT(PortFirstChargeAward, {120, "rechargeFirst", "LoadInit(value.init) LoadData(value.base)"}).awaited();
DESCRIBE("Port_ActivitySecondCharge", Port_ActivitySecondCharge, void);
PORT(Port_ActivitySecondCharge).stays();

void PortFirstChargeAward::LoadData(const Json& packages) {
  // The message has the whole list, so old packages must go first or they would appear twice.
  queueNotSort.clear();
  for (const Json& package : pieces(packages)) queueNotSort.push_back(makeFrom<FirstImpulseData>(package));
}

Ref<FirstImpulseData> PortFirstChargeAward::next() const {
  const std::vector<std::string> states = split(loadedPlayer()->first_charge_statue);
  for (size_t i = 0; i < queueNotSort.size(); ++i)
    if (i >= states.size() || states[i] != "2") return queueNotSort[i];
  return nullptr;
}

// The port is checked first, as it may not exist yet.
static const Answer answersOpenings{firstChargeOffered,
                                    [] { return port<PortFirstChargeAward>() && !port<PortFirstChargeAward>()->queueNotSort.empty(); }};

Port_ActivitySecondCharge::Port_ActivitySecondCharge() {
  SocketController::SetHandler("planCharge4DailyAw", {this, &Port_ActivitySecondCharge::ChangeUser});
}

void Port_ActivitySecondCharge::ChangeUser(const Json& offer) {
  // A part that is absent from the message keeps its old value.
  if (offer.has("base")) baseData = makeFrom<Base_ActivitySecondCharge>(offer["base"]);
  if (offer.has("sdk")) sdkInfo = makeFrom<ACtivitySecondCharge_SDK>(offer["sdk"]);
  if (offer.has("user")) userData = makeFrom<User_ActivitySecondCharge>(offer["user"]);
  onChanged();
}

}  // namespace recharge

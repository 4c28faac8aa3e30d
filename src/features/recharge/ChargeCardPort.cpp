/*
 * Keeps one card record for the player, which each record from the server creates or refreshes.
 */
#include "features/recharge/ChargeCardPort.h"

#include "framework/PortLine.h"

namespace recharge {

DESCRIBE("ChargeCardPort", ChargeCardPort, void, Load);
PORT(ChargeCardPort, {109, "user_charge_card", "Load", "", "MonthCard"});

void ChargeCardPort::Load(const Json& records) {
  for (const Json& record : pieces(records)) AddUser(record);
}

void ChargeCardPort::AddUser(const Json& record) {
  // The first record only creates the object; onValueChange is raised from the second one on.
  if (!userChargeCard) return void(userChargeCard = makeFrom<User_charge_card>(record));
  fill(*userChargeCard, record);
  onValueChange(userChargeCard);
}

}  // namespace recharge

#include "features/recharge/ChargeCardPort.h"

namespace recharge {

DESCRIBE("ChargeCardPort", ChargeCardPort, void, Load);

void ChargeCardPort::Load(const Json& records) {
  for (const Json& record : pieces(records)) AddUser(record);
}

void ChargeCardPort::AddUser(const Json& record) {
  if (!userChargeCard) return void(userChargeCard = makeFrom<User_charge_card>(record));
  fill(*userChargeCard, record);
  onValueChange(userChargeCard);
}

}  // namespace recharge

// The player's month card and extreme card.
#pragma once
#include "data/shops/offers.h"
#include "framework/port.h"

namespace recharge {

class ChargeCardPort : public Port {
 public:
  Ref<User_charge_card> userChargeCard;  // null until the server has sent it
  Event<Ref<User_charge_card>> onValueChange;
  void Load(const Json& records);
  void AddUser(const Json& record);
  bool holdsMonthCard() const { return userChargeCard && userChargeCard->isBuy; }
  bool CheckCardPrize() const { return holdsMonthCard() && !userChargeCard->isGet; }
};

}  // namespace recharge

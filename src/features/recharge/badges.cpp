/*
 * Decides when the red dots for purchases are lit, and hangs them into the tree of dots. The nodes
 * keep no state: they read the player, the card record and chargeLook whenever they are asked. The
 * two listeners below therefore only request an update after a change.
 */
#include "features/recharge/badges.h"

#include "data/GameConfig.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "features/recharge/ChargeCardPort.h"
#include "services/Singleton.h"
#include "shell/MainController.h"
#include "ui/badges/RedNodeController.h"
#include "ui/top/MainTop.h"

namespace recharge {

bool Node_ChargeIsCost::SetOpenSelf() { return redV2()->IsOpen(BtnFuncCellType::c充值) && GameConfig::canCharge(); }
bool Node_ChargeIsCost::GetSelfRed() {
  const Ref<User_charge_card> card = port<ChargeCardPort>()->userChargeCard;
  // Without a record nothing is known about the cards, so the dot stays off.
  return card && card->daysNum <= 0 && !card->isBuyExtreme && chargeLook.due();
}

bool Node_MonthCanGetPrize::GetSelfRed() {
  const Ref<User_charge_card> card = port<ChargeCardPort>()->userChargeCard;
  // Each card is judged alone: a month card collected today doesn't hide an extreme card that
  // still waits.
  return card && ((card->isBuy && !card->isGet) || (card->isBuyExtreme && !card->isGetExtreme));
}

namespace {

struct Node_FirstRechargeGetPrize : Node_Of<BtnFuncCellType::s首充> {
  using Node_Of::Node_Of;
  // The status has one piece for each day, and "1" is a package ready to collect: "2,1,0" lights
  // the dot, "2,2,0" doesn't.
  bool GetSelfRed() override { return loadedPlayer() && loadedPlayer()->first_charge_statue.find('1') != std::string::npos; }
};

// Stays off on the player's first day, which has enough to look at.
struct Node_CardOffer : Node_ChargeIsCost {
  using Node_ChargeIsCost::Node_ChargeIsCost;
  bool GetSelfRed() override { return loadedPlayer()->createtime < Singleton::dayZero() && Node_ChargeIsCost::GetSelfRed(); }
};

const RedBranch purchaseDots{[](Port_RedMessageV2& reds, Node_Red& root) {
  chargeLook.begin();
  const Ref<Node_Red> cards = root.add("monthCard");
  cards->add<Node_CardOffer>("offer");
  cards->add<Node_MonthCanGetPrize>("getPrize");
  root.add("firstRecharge")->add<Node_FirstRechargeGetPrize>("getPrize");
  port<UserPort>()->OnValueChanged.add(&reds, [](Ref<User>, const Json& changed) {
    // Other changes to the player are frequent and don't touch this dot.
    if (changed.has("first_charge_statue")) updateRed("root/firstRecharge");
  });
  port<ChargeCardPort>()->onValueChange.add(&reds, [] { redV2()->AddCacheUpdate("chargeCard"); });
}};

// The ruby counter has the cards' red dot, as the ruby store leads to them.
const WithMain purseDot{WithMain::there, [] { redDot(MainTop::instances->spar, "root/monthCard"); }};

}  // namespace
}  // namespace recharge

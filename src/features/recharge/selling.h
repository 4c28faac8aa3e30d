// Functions that all offers for money share.
#pragma once
#include "data/Port_Charge.h"
#include "engine/interface/blocks.h"
#include "platform/KestruneSDK.h"

namespace recharge {

// The values of Base_charge::type.
struct ProductType {
  enum { monthCard, pack, bigPack, fightCard, extremeCard, thirdCard };
};

Ref<Base_charge> productOnSale(int type);  // the first of that type
Product productOf(const Base_charge& row);
std::string priceText(float price, const std::string& symbol, const std::string& symbolname);  // "$4.99", "4.99USD"
std::string ownPriceText(const Base_charge& row);
std::string storePriceText(const Base_charge& row);  // the store's own price, once it is known
bool mayCharge(bool tell = true);                    // false: purchases are switched off
void reportPurchase(const std::string& price);
void settleOrders();  // asks the server to credit all paid orders
void openStoreThen(Callback<> closed);
void showPortrait(const Ref<Figure>& figure, int hero);
void holdTitles(const Component& screen);  // shows new titles only after the screen has closed
void lookAtMonthCard();                    // clears its red dot until tomorrow

// The link to the terms of purchase, if the server sends one.
class PurchaseTerms : public Component {
 public:
  Ref<Text> text_openURLTip, text_openURLButton;
  Ref<Button> btnTerms;
  void onEnable() override;
  void OnClickTerms();
};

}  // namespace recharge

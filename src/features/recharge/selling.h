// What all offers for money do in the same way.
#pragma once
#include "data/Port_Charge.h"
#include "engine/interface/blocks.h"
#include "platform/KestruneSDK.h"

namespace recharge {

// Base_charge::type
struct ProductType {
  enum { monthCard, pack, bigPack, fightCard, extremeCard, thirdCard };
};

Ref<Base_charge> productOnSale(int type);  // the first
Product productOf(const Base_charge& row);
std::string priceText(float price, const std::string& symbol, const std::string& symbolname);  // "$4.99", "4.99USD"
std::string ownPriceText(const Base_charge& row);
std::string storePriceText(const Base_charge& row);  // the store's, once it has told
bool mayCharge(bool tell = true);                    // else purchases are off
void reportPurchase(const std::string& price);
void settleOrders();  // the server credits whatever is paid
void openStoreThen(Callback<> closed);
void showPortrait(const Ref<Figure>& figure, int hero);
void holdTitles(const Component& screen);  // new titles are shown when it has gone
void lookAtMonthCard();                    // its red dot rests until tomorrow

// The link to the terms of purchase, where the server names any.
class PurchaseTerms : public Component {
 public:
  Ref<Text> text_openURLTip, text_openURLButton;
  Ref<Button> btnTerms;
  void onEnable() override;
  void OnClickTerms();
};

}  // namespace recharge

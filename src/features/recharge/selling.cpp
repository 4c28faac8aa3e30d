/*
 * Holds what the offers for money share: finding a product, writing its price, paying, and what
 * follows a payment. Screens look up a row with productOnSale and turn it into a Product for the
 * SDK. After a purchase, holdTitles delays new titles until the screen is disabled.
 */
#include "features/recharge/selling.h"

#include "data/Base_init.h"
#include "data/GameConfig.h"
#include "data/columns.h"
#include "data/heroes/HeroTables.h"
#include "features/recharge/badges.h"
#include "framework/components.h"
#include "net/ports.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"

namespace recharge {

DESCRIBE("PurchaseTerms", PurchaseTerms, void, text_openURLTip, text_openURLButton, btnTerms, OnClickTerms);

Ref<Base_charge> productOnSale(int type) {
  // Skips rows that aren't shown, so a hidden product gives null like a missing one.
  for (const Ref<Base_charge>& row : port<Port_Charge>()->GetListBaseCharge())
    if (row->type == type && row->isShow == 1) return row;
  return nullptr;
}

Product productOf(const Base_charge& row) { return {row.id, row.fpid, text(row.price), row.info, row.name, row.property}; }

// Once the store has priced a product, its "symbol" is the whole price.
std::string priceText(float price, const std::string& symbol, const std::string& symbolname) {
  // A digit marks a whole price: "$4.99" is returned as it is, while "$" with 4.99 becomes
  // "$4.99".
  if (symbol.find_first_of("0123456789") != std::string::npos) return symbol;
  return symbolname.empty() ? symbol + text(price) : text(price) + symbolname;
}

std::string ownPriceText(const Base_charge& row) { return priceText(row.price, row.symbol, row.symbolname); }
std::string storePriceText(const Base_charge& row) { return port<Port_Gear>()->GetPrizeByFPID_PriceInfo(row.fpid, ownPriceText(row)); }

// The message is considered only if purchases are off, and tell decides whether the player sees
// it.
bool mayCharge(bool tell) { return GameConfig::canCharge() || unmet(tell, "Store/switchedOff"); }

void reportPurchase(const std::string& price) { KestruneSDK::Instance()->submitLogin(OrvelExtendDataInfo::Type_Purchase, price); }
void settleOrders() { KestruneSDK::Instance()->settle({}, false); }

void openStoreThen(Callback<> closed) {
  const auto listen = [closed](const Ref<SceneObject>& store) {
    // The store's view exists only once it has opened, so the listener for its closing is added
    // from the open call's own callback.
    store->get<UIView>()->stateTransform(ViewState::Hide).callAfterEnterState.add(closed);
  };
  OpenUI("Charge", {.callBack = {forever(), listen}});
}

void showPortrait(const Ref<Figure>& figure, int hero) {
  const Ref<Base_pet> row = HeroTables::GetBasePetByID(hero);
  show(figure, bool(row));
  if (row) figure->who = CommonCellData(Any(row)).picture();
}

namespace {
class TitleHold : public Component {
 public:
  bool holds = false;
  void onDisable() override {
    // The component stays on the screen after its first use, so the flag makes sure that titles
    // are released once for each hold and not at every closing.
    if (std::exchange(holds, false)) {
      tellPort("Port_TitleRecevie.Open");
      tellPort("Port_TitleRecevie.NextStep");
    }
  }
};
}  // namespace
DESCRIBE("TitleHold", TitleHold, void, holds);

void holdTitles(const Component& screen) {
  // A screen that is already inactive won't be disabled again, so a hold begun now would not be
  // released.
  if (!screen.object().active()) return;
  screen.object().getOrAdd<TitleHold>()->holds = true;
  tellPort("Port_TitleRecevie.Close");
}

void lookAtMonthCard() {
  // The look is recorded first, because the update asks the node, which reads chargeLook.
  chargeLook.looked();
  updateRed("root/monthCard");
}

static Json clause() {
  const Ref<Base_init> constants = port<Base_init>();
  // Terms exist only while clauseOpen is 1; otherwise the result has no "url" and the button is
  // hidden.
  return constants && constants->GetBindIntValue("clauseOpen") == 1 ? documentIn(constants->GetBindStringValue("clause").value_or(""))
                                                                    : Json();
}

void PurchaseTerms::onEnable() {
  const Json terms = clause();
  setText(text_openURLTip, terms["content"].text());
  setText(text_openURLButton, terms["btn"].text());
  show(btnTerms, terms.has("url"));
}

void PurchaseTerms::OnClickTerms() {
  // Reuses the opener from an earlier tap, so repeated taps don't pile up components.
  const Ref<OpenURL> opener = object().getOrAdd<OpenURL>();
  opener->url = clause()["url"].text();
  opener->Open();
}

}  // namespace recharge

// The ruby store: packs of rubies, and the two cards beside them.
#include "features/recharge/Charge.h"

#include <cmath>

#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/core/sorting.h"
#include "features/recharge/ChargeCardPort.h"
#include "features/recharge/selling.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/badges/Port_RedMessageV2.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace recharge {

// Answers when the fight card ends, in seconds on the server's clock; daysLeft turns it into days.
Question<int64_t()> fightCardEnds;

namespace {

// One pack of rubies in the grid. The cell doesn't pay by itself: it checks mayCharge and hands
// its row to func, which Charge sets for each new cell.
class ChargeCell : public UIDataController<Base_charge> {
 public:
  Ref<Image> icon;
  Ref<Text> txtSpar, info, price;
  Ref<SceneObject> FirstCBg;
  Callback<Ref<Base_charge>> func;

  void UpdateUI() override {
    constexpr int heaps = 5;
    const Base_charge& row = *Data();
    const std::vector<std::string>& bought = loadedPlayer()->chargenum;
    // chargenum is read at sort - 1, so a pack with sort 3 looks at the third entry, and "0" there
    // means that it was never bought. The range checks keep a short list from being read past its
    // end; such a pack shows no first prize.
    const bool isFirst = !row.firtPrize.empty() && row.sort >= 1 && row.sort <= std::ssize(bought) && bought[size_t(row.sort - 1)] == "0";
    show(FirstCBg, isFirst);
    const std::string rubies = shortNumber(row.spar);
    // The prize for a first purchase hides the usual bonus, and a pack without a bonus names only
    // its rubies.
    setText(info, isFirst         ? row.firtPrize
                  : row.prize < 1 ? say("Store/rubies", rubies)
                                  : say("Store/withBonus", rubies, shortNumber(row.prize)));
    setText(price, storePriceText(row));
    setText(txtSpar, Func::MoneyItem2Icon("spar") + " " + rubies);
    // picIndex counts from 0 and the pictures from 1 to 5, so an index of 6 still gets the fifth.
    setPicture(icon, "items/rubies" + text(std::min(row.picIndex + 1, heaps)));
  }
  void OnClick() {
    if (mayCharge()) func(Data());
  }
};

// One of the two cards beside the packs; isMonthCard tells them apart. UpdateUI stores the
// discount in jdDiscount and Recharge reads it from there, so the price on the button and the
// product paid for come from the same discount.
class ChargeCellBig : public UIDataController<Base_charge> {
 public:
  Ref<Text> txtName, txtAll, txtDiscount, textBuy, textOverBuy;
  Ref<CellItemList> cellitem;
  Ref<Button> buttonBy;

  void UpdateUI() override {
    const int days = daysLeft();
    // Only a fight card that isn't running can be cheaper. A null document stands for the full
    // price from here on.
    jdDiscount = days < 1 && !isMonthCard() ? discountHeld() : Json();
    const bool cheaper = !jdDiscount.isNull();
    setText(txtName, Data()->name);
    setText(txtDiscount, cheaper ? say("Store/discount", jdDiscount["raito"].text()) : "");
    // The discount names another product by "chargeKey", and the button shows that product's
    // price.
    setText(textBuy, cheaper ? port<Port_Gear>()->GetPrizeBy_ID_PriceInfo(as<int>(jdDiscount["chargeKey"]), "") : storePriceText(*Data()));
    setText(textOverBuy, days < 1 ? "" : say("Store/cardDaysLeft", days));
    show(buttonBy, days < 1);
    isMonthCard() ? SetMothCardUI() : setText(txtAll, Data()->info);
  }
  void Recharge() {
    if (!mayCharge()) return;
    Product product = productOf(*Data());
    // Only the id and the price are swapped; the rest still describes this card. If the cheaper
    // product isn't found, the card is sold as usual.
    if (const auto cheaper = jdDiscount.isNull() ? nullptr : port<Port_Gear>()->GetPrizeBy_ID(as<int>(jdDiscount["chargeKey"]))) {
      product.fpid = cheaper->fpid;
      product.price = cheaper->price;
    }
    const auto paid = [price = text(Data()->price), drawn = Callback<>{this, &ChargeCellBig::drawBought}](bool success, const Json& reply) {
      // The card is drawn again after a failed payment too, hence before the check.
      drawn();
      if (!success) return;
      reportPurchase(price);
      showGained(reply);
    };
    KestruneSDK::Instance()->payCommon(product, {tip().get(), paid}, isMonthCard() ? ChargeType::ChargeSpar : ChargeType::FightVip, "{}");
  }

 private:
  bool isMonthCard() const { return Data()->type == ProductType::monthCard; }
  int daysLeft() const {
    // Part of a day counts as a whole one: 90000 seconds make 2 days. After the end the result is
    // 0 or negative, so callers test for less than 1.
    if (!isMonthCard()) return toInt(std::ceil(double(fightCardEnds() - Singleton::curServerTime()) / 86400));
    const Ref<User_charge_card> card = port<ChargeCardPort>()->userChargeCard;
    return card ? card->daysNum : 0;
  }
  Json discountHeld() const {
    const Json discount = documentIn(Data()->property)["discount"];
    // The discount counts only while the player holds the item it costs.
    return discount.has("cost") && ItemPort::Holds(discount["cost"].text()) ? discount : Json();
  }
  void SetMothCardUI() {
    const User& user = *loadedPlayer();
    int spar = 0;
    // Adds up the rubies in the daily mail: "spar:60" gives 60, which over a validityFund of 30
    // makes 1800 in the text below. Other entries are skipped.
    for (const std::string& entry : split(user.awardMailDaily))
      if (entry.starts_with("spar:")) spar += as<int>(Json(entry.substr(5)));
    cellitem->setData(user.awardMailDaily);
    setText(txtAll,
            spar < 1 ? Data()->info : say("Store/dayByDay", Func::MoneyItem2Icon("spar", 26) + shortNumber(spar * user.validityFund)));
  }
  void drawBought() {
    holdTitles(*this);
    UpdateUI();
  }
  Json jdDiscount;
};

// The store window. renew picks and orders the packs, gives them pictures, fills both cards and
// only then reloads the grid. A tap on a pack comes back through func to OnClickBuy, while the
// cards handle their own payments.
class Charge : public GridDataListController<ChargeCell> {
 public:
  Ref<ChargeCellBig> advertisingMonthlyCard, fightMonthlyCard;
  Ref<PurchaseTerms> terms;
  Ref<Button> btnMissions;

  void renew() override {
    show(btnMissions, !isLoadFight());  // during a fight, which is paused, the pages that missions open would freeze
    SetList(port<Port_Charge>()->GetListBaseCharge(), [](const Base_charge& row) {
      return row.isShow == 1 && !row.showPos && (row.type == ProductType::pack || row.type == ProductType::bigPack);
    });
    // Must come before SetSortIndex, which numbers the rows by position and compares the first
    // price with the last.
    sortBy(dataList, [](const Ref<Base_charge>& a, const Ref<Base_charge>& b) { return a->sort < b->sort; });
    SetSortIndex();
    showData(advertisingMonthlyCard, productOnSale(ProductType::monthCard));
    showData(fightMonthlyCard, productOnSale(ProductType::fightCard));
    Reload();
    lookAtMonthCard();
  }
  void OnNewCell(const Ref<SceneObject>& cell, int) override { cell->get<ChargeCell>()->func = {this, &Charge::OnClickBuy}; }
  void OnClickVIP() { OpenUI("VIP"); }
  void OnClickOpenMthCard() { OpenUI("MonThCardharge"); }
  void onEnter() {
    CloseUI("Charge");
    OpenUI("Mission", {.data = "missionDaily"});
  }

 private:
  // A higher price gets a larger picture.
  void SetSortIndex() {
    const int count = itemCount();
    // The test of count comes first, because an empty list has no front or back. Prices of 5, 10
    // and 20 get the indexes 0, 1 and 2; in falling order they get 2, 1 and 0.
    const bool rising = count <= 1 || dataList.front()->price < dataList.back()->price;
    for (int i = 0; i < count; ++i) dataList[size_t(i)]->picIndex = rising ? i : count - 1 - i;
  }
  void OnClickBuy(const Ref<Base_charge>& row) {
    // The callback holds the row itself, so the price can still be read when the payment ends,
    // even if the list has changed by then.
    const auto paid = [row, drawn = Callback<>{this, [this] { Reload(); }}](bool success, const Json& reply) {
      if (success) {
        reportPurchase(text(row->price));
        showGained(reply);
        // Reloading makes each cell check again whether its first prize still applies.
        drawn();
      }
      // Runs after a failed payment as well as after a successful one.
      settleOrders();
    };
    KestruneSDK::Instance()->pay(productOf(*row), {tip().get(), paid});
  }
};

}  // namespace

DESCRIBE("zelq.ui.rankrecharge.ChargeCell", ChargeCell, void, icon, txtSpar, info, price, FirstCBg, OnClick);
DESCRIBE("zelq.ui.rankrecharge.ChargeCellBig", ChargeCellBig, void, txtName, txtAll, txtDiscount, textBuy, textOverBuy, cellitem, buttonBy,
         Recharge);
DESCRIBE("zelq.ui.rankrecharge.Charge", Charge, GridDataListController<ChargeCell>, advertisingMonthlyCard, fightMonthlyCard, terms,
         btnMissions, OnClickVIP, OnClickOpenMthCard, onEnter);

}  // namespace recharge

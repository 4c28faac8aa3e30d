// Popups for choosing an amount to buy or to sell.
#include "data/equipment/User_equip.h"
#include "data/equipment/naming.h"
#include "net/api.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/EndsWithDay.h"

namespace popups {
namespace {

// "spar:50" three times is "spar:150". A bare amount is gold.
std::string timesPrice(const std::string& price, int count) {
  const std::vector<std::string> halves = split(price, ':');
  if (halves.empty()) return {};
  // The last half is the amount, so "50" three times becomes "gold:150". The product is formed in
  // 64 bits, as large prices could overflow an int.
  return (halves.size() > 1 ? halves[0] : "gold") + ":" + text(as<int64_t>(Json(halves.back())) * count);
}

class TipBuy : public UIViewController<TipBuyVO> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtInfo, txtUnits;
  Ref<Stepper> count;
  Ref<CostLine> price;

  void UpdateUI() override;
  void OnCount();
  void OnClickBuy();
  void OnClickClose();
};

void TipBuy::UpdateUI() {
  endsWithDay(*this);
  // Without isTipNoBuy the button works in any case, and it is up to CB_Buy to deal with a lack of
  // money.
  needs("OnClickBuy", this, [this](bool tell) { return !Data()->isTipNoBuy || price->canPay(tell); });
  const TipBuyVO& vo = *Data();
  // originData is preferred if it already is cell data. Otherwise the plain item is shown.
  const Ref<CommonCellData> shown = showSubject(cell, vo.originData.as<CommonCellData>() ? vo.originData : Any(vo.item));
  showName(txtName, vo.name.empty() ? shown->name : vo.name, shown->quality);
  setText(txtInfo, vo.info.empty() ? shown->info : vo.info);
  // A fixed amount leaves the stepper visible, but grey and without effect.
  count->interactable = vo.isChangeNum;
  count->grey = !vo.isChangeNum;
  count->setRange(1, vo.numMax);
  OnCount();
}

void TipBuy::OnCount() {
  // Units are the cell's number times the chosen amount: 3 packs of 10 show ×30. The product is a
  // double, so large numbers don't overflow.
  setText(txtUnits, Data()->isShowItemNum ? "×" + shortNumber(double(cell->Data()->num) * count->value) : "");
  price->set(timesPrice(Data()->price, count->value));
  // Also runs when the popup opens, because UpdateUI calls OnCount. The owner thus learns the
  // starting amount.
  Data()->CB_ChangeNum(count->value);
}

void TipBuy::OnClickBuy() {
  checkCallbackOwner(Data()->CB_Buy, "TipBuy");
  // The owner is told while the popup is still open. Closing then goes straight to the view, so
  // that CB_Close isn't called for a purchase.
  Data()->CB_Buy(count->value);
  view->Close();
}

void TipBuy::OnClickClose() {
  view->Close();
  if (Data()) Data()->CB_Close();
}

class TipSellItem : public UIViewController<Any> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtHas, txtMoney;
  Ref<Stepper> count;

  void UpdateUI() override;
  void OnCount();
  void onClickMax() { count->set(count->most); }
  void onClickSell();
  void onClickClose() { view->Close(); }
};

void TipSellItem::UpdateUI() {
  const Ref<CommonCellData> shown = showSubject(cell, Data());
  const Ref<User_equip> piece = Data().as<User_equip>();
  showName(txtName, piece ? calledWithLevel(*piece) : shown->name, shown->quality);
  // At least 1, so that the range isn't reversed for goods that give no number. onClickMax and the
  // text below use this upper end.
  count->setRange(1, std::max(1, shown->num));
  setText(txtHas, say("Item/ownedCount", count->most));
  OnCount();
}

void TipSellItem::OnCount() {
  const std::string money = timesPrice(cell->Data()->sell, count->value);
  // Goods without a selling price give an empty text, and the line stays blank.
  setText(txtMoney, money.empty() ? "" : say("Popups/youGet") + Func::MoneyItemToIcon(money, 34, " "));
}

void TipSellItem::onClickSell() {
  const Ref<ISell> goods = Data().as<ISell>();
  // What can't be sold just closes the popup, without a request.
  if (!goods) return onClickClose();
  // Shared by both requests below. The popup stays open until the reply has come and the gains are
  // shown.
  const Reply sold{tip().get(), [close = Callback<>{this, &TipSellItem::onClickClose}](const Json& reply) {
                     showGained(reply);
                     close();
                   }};
  // Pieces of one kind differ in level and gems, so the request names the piece itself.
  if (const Ref<User_equip> piece = Data().as<User_equip>()) return api("Equip.sellEquip", {{"id", piece->id}, {"issell", 1}}, sold);
  // Other goods are named by kind and amount together: a sellValue of "12" and 3 chosen give
  // "12:3".
  api("Item.sell", {{"ids", goods->sellValue() + ":" + text(count->value)}}, sold);
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipBuy", TipBuy, ViewController, cell, txtName, txtInfo, txtUnits, count, price, OnCount, OnClickBuy, OnClickClose);
DESCRIBE("zelq.ui.tip.TipSellItem", TipSellItem, ViewController, cell, txtName, txtHas, txtMoney, count, OnCount, onClickMax, onClickSell,
         onClickClose);

}  // namespace popups

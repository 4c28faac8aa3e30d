// More attempts of a daily mode: bought for rubies, as far as the VIP level allows, or for items.
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/vip.h"
#include "net/api.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/EndsWithDay.h"

namespace popups {
namespace {

// Says which VIP level allows more purchases of this kind; empty if none does.
std::string vipHint(int type) {
  // An empty column means that no VIP privilege covers this kind, and then there is no hint.
  const std::string_view column = Base_vip::columnOfCost(type);
  const Ref<Base_vip> own = column.empty() ? nullptr : Base_vip::ofPlayer();
  if (!own) return {};
  const int allowed = own->privilege(column);
  // Looks for a real gain, not just the next level. If level 2 allows 3 and level 3 does too, but
  // level 4 allows 5, the hint names level 4 and 2 more.
  const Ref<Base_vip> next =
      Base_vip::table.first([&](const Base_vip& row) { return row.lv > own->lv && row.privilege(column) > allowed; });
  // The leading space separates the hint from the sentence that the callers put before it.
  return next ? " " + say("Purse/vipAllows", next->lv, next->privilege(column) - allowed) : "";
}

// Adds up the steps from 1 to count, as each attempt has its own price: with 10, 20 and 30, two
// attempts cost 30. Missing steps and negative prices add nothing.
int64_t priceOfAttempts(int type, int count) {
  static const Table<Base_cost_get> steps{"base_cost_get"};
  int64_t sum = 0;
  steps.each([&](const Base_cost_get& step) {
    if (step.type == type && step.num >= 1 && step.num <= count) sum += std::max(0, step.propsCostSpar());
  });
  return sum;
}

class TipCostGet : public UIViewController<TipCostGetVo> {
 public:
  Ref<Text> txtTitle, txtName, txtGain, txtHas, txtBuyNum;
  Ref<CostLine> txtPrice, priceOfOne;
  Ref<CommonCell> commonCell;
  Ref<Stepper> count;
  Ref<Toggle> useAtOnce;
  Ref<Button> btnOpenUse, btnOpenBuy, btnConfirm;

  void UpdateUI() override;
  void OnClickOpenBuy();
  void OnClickOpenUse();
  void OnCount();
  void OnClickBuyOrUse();
  void OnClickClose();

 private:
  // Needs data with a baseCostGet. The methods below rely on that.
  const Base_cost_get& step() const { return *Data()->baseCostGet; }
  // Asked anew at each call, so it follows purchases and uses made while the popup is open.
  int userNum() const { return toInt(double(ItemPort::GetUserHasNum(ItemPort::Find(step().costIid())))); }
  // The hint is only worked out when nothing is left to buy. The same check serves the button's
  // look and, with tell, the message after a press.
  bool mayBuy(bool tell) const { return Data()->canBuyNum > 0 || unmet(tell, say("Purse/noMoreToday") + vipHint(step().type)); }
  bool mayUse(bool tell) const { return userNum() > 0 || unmet(tell, say("Purse/haveNone", severalOf(step().cost))); }
  void showPage(int to);
  void followVip();
  // Changed by showPage alone. OnCount and OnClickBuyOrUse read it to tell buying from using.
  int page = TipCostGetVo::overview;
};

void TipCostGet::UpdateUI() {
  endsWithDay(*this);
  const Ref<CommonCellData> shown = showSubject(commonCell, step().cost);
  showName(txtName, shown->name, shown->quality);
  const Ref<Base_item> item = ItemPort::Find(step().costIid());
  // An item can name its own text for what it brings, which then gets the number of attempts. With
  // 0 the general description is shown.
  const int gainText = item ? as<int>(item->propertyData()["language_key"]) : 0;
  setText(txtGain, gainText ? say(TextId(gainText), step().get) : shown->info);
  needs(btnOpenBuy, this, &TipCostGet::mayBuy);
  needs(btnOpenUse, this, &TipCostGet::mayUse);
  priceOfOne->set("spar:" + text(priceOfAttempts(step().type, 1)));
  port<UserPort>()->onValueChanged.addOnce(this, &TipCostGet::followVip);
  // The overview comes first, so there is a page to stay on if the wanted one is refused by mayBuy
  // or mayUse.
  showPage(TipCostGetVo::overview);
  if (Data()->status == TipCostGetVo::buying) OnClickOpenBuy();
  if (Data()->status == TipCostGetVo::using_) OnClickOpenUse();
}

void TipCostGet::showPage(int to) {
  page = to;
  const bool first = page == TipCostGetVo::overview, isBuy = page == TipCostGetVo::buying;
  setText(txtTitle, say(first || isBuy ? Data()->title : "Purse/useOne"));
  sayOwned(txtHas, "Purse/youHave", "i_" + text(step().costIid()));
  // The buying page shows the hint whenever there is one, the overview just when no purchases are
  // left.
  const std::string hint = isBuy || Data()->canBuyNum <= 0 ? vipHint(step().type) : "";
  setText(txtBuyNum, first || isBuy ? say("Purse/purchasesLeft", Data()->canBuyNum) + hint : "");
  show(btnOpenUse, first);
  show(btnOpenBuy, first);
  show(btnConfirm, !first);
  setText(btnConfirm->label, say(isBuy ? "Popups/buy" : "Popups/use"));
  show(count, !first);
  show(useAtOnce, isBuy);
  // Limits the choice to what is left to buy or what the player owns. It must come before OnCount,
  // which reads the chosen amount.
  count->setRange(1, isBuy ? Data()->canBuyNum : userNum());
  OnCount();
}

// Updates the page, as the player may have reached a higher VIP level in the store. The chosen amount stays.
void TipCostGet::followVip() {
  const std::string_view column = Base_vip::columnOfCost(step().type);
  if (column.empty() || !Base_vip::ofPlayer()) return;
  // What is left is the new allowance less what was bought: 5 allowed and 2 bought leave 3. Zero
  // or less makes mayBuy refuse.
  Data()->canBuyNum = Base_vip::ofPlayer()->privilege(column) - Data()->buyNum;
  showPage(page);
}

void TipCostGet::OnCount() {
  // Using costs items instead of rubies, so the price line is emptied on that page.
  txtPrice->set(page == TipCostGetVo::buying ? "spar:" + text(priceOfAttempts(step().type, count->value)) : "");
}

void TipCostGet::OnClickOpenBuy() {
  if (mayBuy(true)) showPage(TipCostGetVo::buying);
}

void TipCostGet::OnClickOpenUse() {
  if (mayUse(true)) showPage(TipCostGetVo::using_);
}

void TipCostGet::OnClickBuyOrUse() {
  // On the page for using, uses is true in any case. While buying, the toggle decides whether the
  // items are used at once.
  const bool buys = page == TipCostGetVo::buying, uses = !buys || useAtOnce->isOn();
  // Stops before the request if the rubies don't suffice.
  if (buys && !hasRubies(priceOfAttempts(step().type, count->value))) return;
  Json ask{{"isbuy", int(buys)}, {"isuse", int(uses)}, {"iid", uses ? step().costIid() : 0}, {"num", count->value}, {"type", step().type}};
  // -1 stands for no dcid, and the field is then left out.
  if (Data()->dcid != -1) ask.set("dcid", Data()->dcid);
  // Closes the view directly and not through OnClickClose, which would report a success as a
  // cancellation.
  const Callback<> close{view.get(), &UIView::Close};
  api(tip().get(), "Item.buyOrUsePropsAddNum", ask, [vo = Data(), buys, uses, close](const Json& reply) {
    // Items used at once leave nothing to show, so a short message takes the place of the list of
    // gains.
    if (uses) tip()->ViewSys(say(buys ? "Purse/boughtAndUsed" : "Popups/used"));
    else showGained(reply);
    vo->onSuccess();
    close();
  });
}

void TipCostGet::OnClickClose() {
  if (Data()) Data()->onCancel();
  view->Close();
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipCostGet", TipCostGet, ViewController, txtTitle, commonCell, txtName, txtGain, txtHas, txtBuyNum, count, txtPrice,
         priceOfOne, useAtOnce, btnOpenUse, btnOpenBuy, btnConfirm, OnClickOpenBuy, OnClickOpenUse, OnCount, OnClickBuyOrUse, OnClickClose);

}  // namespace popups

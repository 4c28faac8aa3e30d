// Asks whether to buy one offer at one price.
#include <algorithm>

#include "data/items/ItemPort.h"
#include "net/api.h"
#include "services/ids.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/views/EndsWithDay.h"

namespace popups {
namespace {

class TipBuyExchange : public UIViewController<TipBuyExchangeVo> {
 public:
  Ref<CommonCell> cell;
  Ref<Text> txtName, txtInfo;
  Ref<CostLine> price;
  Ref<Toggle> toggle;

  void UpdateUI() override;
  void OnEnter();
  void OnCancel();
  void OnClose() { view->Close(); }
  void onDestroy() override;

 private:
  int64_t total() const;
  bool CheckMoney(bool tell) const;
};

// The price counts once, or for each unit if isPrice_X_num is set: 50 for 3 units is 150. A
// fraction is rounded up, and a number below 1 counts as 1. The number comes from the cell, so
// showSubject must have run before.
int64_t TipBuyExchange::total() const {
  return toLong(std::ceil(double(Data()->price) * (Data()->isPrice_X_num ? std::max(1, cell->Data()->num) : 1)));
}

void TipBuyExchange::UpdateUI() {
  endsWithDay(*this);
  const TipBuyExchangeVo& vo = *Data();
  const Ref<CommonCellData> shown = showSubject(cell, vo.originData, true);
  showName(txtName, vo.name.empty() ? shown->name : vo.name, shown->quality);
  setText(txtInfo, shown->info);
  price->set(vo.moneyType + ":" + text(total()));
  show(toggle, vo.isShowToggle);
  setText(toggle->label, vo.toggleStr.empty() ? say("Popups/dontAskAgain") : vo.toggleStr);
  toggle->on = vo.toggleIsOn;
  // The button works even without enough rubies, and then leads to the store. If onBuy is set, the shop itself says what is missing.
  needs("OnEnter", this, [this](bool tell) {
    if (Data()->moneyType == "spar") return true;
    // With onBuy, the check without a message still tells whether the price can be paid, but a
    // real press passes, so that the shop's own handler gets it.
    return Data()->onBuy ? tell || price->canPay(false) : CheckMoney(tell);
  });
}

// Returns whether the player can pay. Some currencies have their own message if not.
bool TipBuyExchange::CheckMoney(bool tell) const {
  static constexpr std::pair<std::string_view, const char*> lackTexts[] = {
      {"gold", "Purse/noGold"}, {"spar", "Purse/askStore"}, {"point", "Shop/fewPoints"}, {"pumpScore", "Shop/fewDrawPoints"}};
  const std::string& money = Data()->moneyType;
  const auto lack = std::ranges::find(lackTexts, money, &std::pair<std::string_view, const char*>::first);
  // Other currencies, such as items, are left to the price line and its own message.
  if (lack == std::end(lackTexts)) return price->canPay(tell);
  if (ItemPort::GetCoinByCode(money) >= total()) return true;
  if (tell && money == "spar") askToCharge();
  // For rubies the result is false without a text from the table, as the offer to charge has taken
  // its place.
  return money != "spar" && unmet(tell, lack->second);
}

// The currency decides before the kind of item: a bottle of experience paid with points still goes
// out as "Point.BuyGoods". Draw points send no amount.
std::pair<const char*, Json> requestFor(const TipBuyExchangeVo& vo) {
  if (vo.moneyType == "point") return {"Point.BuyGoods", {{"gid", vo.baseId}, {"num", vo.num}}};
  if (vo.moneyType == "pumpScore") return {"BoxPump.exchange", {{"id", vo.baseId}}};
  const Ref<Base_item> item = vo.originData.as<Base_item>();
  if (item && std::ranges::count(BaseIDSet::ITEM_EXP_BOTTLE, item->id)) return {"Item.BuyExpItem", {{"iid", vo.baseId}, {"num", vo.num}}};
  return {"Item.BuyItem", {{"iid", vo.baseId}, {"num", vo.num}, {"tableType", vo.tableType}}};
}

void TipBuyExchange::OnEnter() {
  const Ref<TipBuyExchangeVo> vo = Data();
  // The shop takes over completely: num isn't updated, nothing is requested, and the popup isn't
  // closed here.
  if (vo->onBuy) return vo->onBuy(&object());
  // Written back before requestFor, which reads the amount from the data.
  vo->num = std::max(1, cell->Data()->num);
  // Needed although the button has its own condition, since that one lets rubies through
  // unchecked.
  if (!CheckMoney(true)) return;
  const auto [request, parameters] = requestFor(*vo);
  const Callback<> close{this, &TipBuyExchange::OnClose};
  // The reply holds the data itself, so onSuccess still works after the popup has closed.
  api(tip().get(), request, parameters, [vo, close](const Json& reply) {
    close();
    vo->onSuccess();
    if (vo->showAwardList) showGained(reply);
  });
}

void TipBuyExchange::OnCancel() {
  Data()->onCancel();
  OnClose();
}

void TipBuyExchange::onDestroy() {
  // Reported at the end, so the last state of the toggle counts whether the player bought,
  // cancelled or closed. A hidden toggle reports nothing.
  if (Data() && Data()->isShowToggle) Data()->toggleChange(toggle->isOn());
}

}  // namespace

DESCRIBE("zelq.ui.tip.TipBuyExchange", TipBuyExchange, ViewController, cell, txtName, txtInfo, price, toggle, OnEnter, OnCancel, OnClose);

}  // namespace popups

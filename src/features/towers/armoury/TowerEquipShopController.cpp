// The pedlar of the armoury: a few goods, each sold once, for a short time.
#include "data/items/ItemPort.h"
#include "features/shops/Port_Exchange.h"
#include "features/towers/armoury/Port_towerEquip.h"
#include "net/api.h"
#include "services/Language.h"
#include "ui/blocks.h"
#include "ui/popups/buying.h"
#include "ui/screens.h"

namespace {

// One good of the offer. The row gives what is sold and its price; whether it is already bought
// comes from the player's offer in Port_towerEquip, looked up by the row's ind.
class TowerEquipShopCell : public UIDataController<Base_equipTower_Shop_Data> {
 public:
  Ref<CommonCell> cell_item;
  Ref<Text> txt_name, txt_discount;
  Ref<CostLine> txt_price;
  Ref<Button> obj_buy;
  Ref<SceneObject> obj_bought;

  void UpdateUI() override;
  void OnClickBtnBuy();

 private:
  // The factor that the cost is multiplied by. A blank column means the full price, 1; otherwise
  // the text is parsed as a number, so "0.8" gives 0.8.
  float discount() const { return Data()->discount.empty() ? 1 : as<float>(Json(Data()->discount)); }
  std::string price() const { return Func::AwardStringDiscount(Data()->cost, discount()); }
  bool mayBuy(bool tell) const;
};

class TowerEquipShopController : public GridDataListController<TowerEquipShopCell> {
 public:
  Ref<Text> txt_time;

  // The player's offer names a row by tsid, and that row lists the goods. Without an offer or its
  // row the list is empty, so no cell is made that would ask a missing offer what has been bought.
  void renew() override {
    port<Port_towerEquip>()->needOpen = false;
    const Ref<User_equip_tower_shop> offer = port<Port_towerEquip>()->userEquipTowerShop;
    const Ref<Base_equip_tower_shop> row = offer ? port<Port_towerEquip>()->listBaseEquipTowerShop.find(offer->tsid) : nullptr;
    SetList(row ? row->ListBaseEquipShopData() : List<Base_equipTower_Shop_Data>());
    Reload();
    if (offer)
      countdown(txt_time, offer->end_time, renewsPage, [](int64_t left) { return left < 1 ? std::string() : Func::dateFormatDay(left); });
  }
};

void offerRubies() {
  tip()->ViewAnswerGo(say("Purse/askStore"), say("Popups/go"), {tip().get(), [] { CloseUI("TowerEquipShop"), OpenUI("VIP"); }});
}

}  // namespace

DESCRIBE("zelq.ui.towerequip.TowerEquipShopCell", TowerEquipShopCell, UIDataController<Base_equipTower_Shop_Data>, cell_item, txt_name,
         txt_discount, txt_price, obj_buy, obj_bought, OnClickBtnBuy);
DESCRIBE("zelq.ui.towerequip.TowerEquipShopController", TowerEquipShopController, GridDataListController<TowerEquipShopCell>, txt_time);

void TowerEquipShopCell::UpdateUI() {
  const auto ware = make<CommonCellData>(Any(Data()->item));
  const bool bought = port<Port_towerEquip>()->userEquipTowerShop->IsBuyByIndex(Data()->ind);
  cell_item->Data(ware);
  setText(txt_name, ware->name);
  // A factor of 0.8 gives a float a little under 20, and the added half brings it to "-20%". At
  // full price the text is blank.
  setText(txt_discount, discount() < 1 ? "-" + text(toInt((1 - discount()) * 100 + .5f)) + "%" : "");
  txt_price->set(price());
  show(obj_buy, !bought);
  // The button's condition is mayBuy. Its tell flag decides whether the player also hears the
  // reason for a refusal.
  needs(obj_buy, this, &TowerEquipShopCell::mayBuy);
  show(obj_bought, bought);
}

// Doesn't check rubies: if they are missing, a press offers some.
bool TowerEquipShopCell::mayBuy(bool tell) const {
  if (!port<Port_towerEquip>()->IsTowerEquipShopOpen()) return unmet(tell, "Tower/offerOver");
  if (!shops::Port_Exchange::hasUse(Data()->item, tell)) return false;
  // Entries that begin with "spar" pass unchecked here; OnClickBtnBuy tests the whole price with
  // Holds before it asks anything.
  return std::ranges::all_of(split(price()), [tell](const std::string& entry) { return entry.starts_with("spar") || canPay(entry, tell); });
}

void TowerEquipShopCell::OnClickBtnBuy() {
  if (!ItemPort::Holds(price())) return offerRubies();
  // The offer's tsid is copied when the question opens, so the server is told which offer the
  // player agreed to, even if another one arrives before the answer.
  const auto buy = [this, offer = port<Port_towerEquip>()->userEquipTowerShop->tsid] {
    api(this, "EquipTower.buy", {{"index", Data()->ind}, {"tsid", offer}}, [this](const Json& reply) {
      // A reply without "addWards" means that nothing was bought, and is answered like a lack of
      // rubies. The cell is redrawn either way.
      if (reply.has("addWards")) tip()->ViewAwardList(reply["addWards"].text(), {}, {}, true);
      else offerRubies();
      UpdateUI();
    });
    holdUntilAnswered(obj_buy);
  };
  askToBuy(txt_name->text, price(), {this, buy});
}

// The treasure shop: boxes that each hold a piece for the statue.
#include <map>

#include "engine/core/sorting.h"
#include "features/ads/Port_AD.h"
#include "features/manor/forge/TipEquipInfo.h"
#include "features/manor/forge/pieces.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"
#include "ui/views/EndsWithDay.h"

namespace manor {
namespace {
using ManorBuildingID::NewEquipShop;

// One box on offer, as the server sends it. The name and price are not part of it and come from
// the table row.
struct ManorEquipShopCellVo : Object {
  int htid = -1, type = -1, isspeed = 0;
  int64_t cooling_time = -1;  // when a free box can be opened again
  // Needs both id and type to match, and gives null otherwise. showOffers leaves out such boxes,
  // so the cells use the row unchecked.
  Ref<Base_homeland_treasure> bht() const { return Base_homeland_treasure::table.first("id=? and type=?", {htid, type}); }
  bool isFree() const { return type == 1; }
};
using Offer = Ref<ManorEquipShopCellVo>;

struct TipEquipShopVo : Object {
  Ref<Base_homeland_treasure> bht;
  Callback<> onEnter;
};

bool mayWatch(const char* model, bool tell) { return port<ads::Port_AD>()->mayWatch(model, tell); }

// The small picture of the kind of piece is hidden if the row names none.
void showBox(const Base_homeland_treasure& row, const Ref<Image>& box, const Ref<Image>& kind) {
  setPicture(box, "icon/treasurechest/" + row.treasure_chest);
  show(kind, !row.equip_icon.empty());
  if (!row.equip_icon.empty()) setPicture(kind, "icon/equipicon/" + row.equip_icon);
}

// One box of the shop. A free box opens at once and then cools down; a paid one first asks in
// "TipEquipShopShow". The replies to opening and to speeding up both pass through BuyCB, which
// takes over the new time and draws again.
class ManorEquipShopCell : public UIDataController<ManorEquipShopCellVo> {
 public:
  Ref<Image> imgBox, imgKind;
  Ref<Text> txtName, txtPrice, txtRefReshTime;
  Ref<Button> btnBuy, btnSpeedUp;

  void UpdateUI() override {
    const Ref<Base_homeland_treasure> row = Data()->bht();
    // Only free boxes cool down; the time of a paid box is ignored.
    const bool cools = Data()->isFree() && Data()->cooling_time > serverNow();
    showBox(*row, imgBox, imgKind);
    setText(txtName, row->name);
    // Wider than the free type: a paid box whose cost comes to nothing is labelled as free too,
    // though it still asks before opening.
    const bool isFree = Data()->isFree() || costsNothing(row->cost);
    btnBuy->kind = isFree ? "gold" : "plain";
    sayPrice(txtPrice, isFree ? "" : row->cost, isFree ? say("Popups/free") : priceOf(row->cost));
    show(btnBuy, !cools);
    show(txtRefReshTime, cools);
    show(btnSpeedUp, cools && Data()->isspeed);
    needs(btnSpeedUp, this, [](bool tell) { return mayWatch(ads::ModelADType::EQ_TIME, tell); });
    // When the time is up, UpdateUI runs again and brings back the button for opening. A box that
    // is not cooling passes 0.
    countdown(txtRefReshTime, cools ? Data()->cooling_time : 0, {this, &ManorEquipShopCell::UpdateUI});
  }
  void OnClick_Buy() {
    if (Data()->isFree()) return ConfirmBuy();
    const Ref<TipEquipShopVo> question = make<TipEquipShopVo>();
    question->bht = Data()->bht();
    question->onEnter = {this, &ManorEquipShopCell::ConfirmBuy};
    openOver("TipEquipShopShow", Any(question));
  }
  void SpeedUpTime() { seeAd(ads::ModelADType::EQ_TIME, {{"htid", Data()->htid}}, {this, &ManorEquipShopCell::BuyCB}); }

 private:
  // Both replies carry the time in the same place.
  void BuyCB(const Json& reply) {
    read(reply["user_homeland_treasure"]["cooling_time"], Data()->cooling_time);
    UpdateUI();
  }
  void ConfirmBuy() {
    // 2 is sent for a free box or an empty cost, 1 for a box that has a price.
    const int costType = Data()->isFree() || Data()->bht()->cost.empty() ? 2 : 1;
    api(this, "Homeland.openBox", {{"htid", Data()->htid}, {"cost_type", costType}}, [this](const Json& reply) {
      // The cell is brought up to date first, so it already shows the new time beneath the popup.
      BuyCB(reply);
      if (reply.has("addWards")) openOver("TipEquipInfo", Any(make<TipEquipInfoVo>(reply)));
    });
  }
};

// Shows the shop's level, its upgrades and the offers. The offers come by request, either from
// renew or after an ad, and both replies end in showOffers.
class ManorEquipShopController : public ViewController {
 public:
  Ref<BuildingScene> imgBuilding;
  Ref<Text> txtLv, txtWhy, txtGold, txtSpar;
  Ref<ManorEquipShopCell> freeList, payList;
  Ref<Button> btnGold, btnSpar;

  void OnBeforeShow() override {
    needs("RefreshEquipment", this, [](bool tell) { return mayWatch(ads::ModelADType::EQ_RE, tell); });
    SetUI();
    // Empties both lists, so that no former offers can be clicked before the reply to renew
    // arrives.
    showCopies(freeList, std::vector<Offer>());
    showCopies(payList, std::vector<Offer>());
    renew();
  }
  void renew() override {
    // Asks with base 0 if the ad for new offers is available at all, else with 1.
    const bool rerolls = bool(port<ads::Port_AD>()->GetModeAdVo(ads::ModelADType::EQ_RE));
    api(this, "Homeland.treasure", {{"base", rerolls ? 0 : 1}}, &ManorEquipShopController::showOffers);
  }
  void RefreshEquipment() {
    seeAd(ads::ModelADType::EQ_RE, {}, {this, &ManorEquipShopController::showOffers});
    holdUntilAnswered(buttonOf(*this, "RefreshEquipment"), .5);
  }
  // Type 2 is paid with cost2, any other with cost. The same type goes to the server once the
  // question is confirmed.
  void OnClick_Upgrade(int type) {
    const Ref<Base_homeland_lv> level = home()->levelRow(NewEquipShop);
    askToRaise(buildingName(NewEquipShop), type == 2 ? level->cost2 : level->cost, "", {this, [this, type] { raise(type); }});
  }

 private:
  void raise(int type) {
    api(this, "Homeland.upBuilding", {{"hid", int(NewEquipShop)}, {"update_type", type}}, [this](const Json&) {
      SetUI();
      burst(imgBuilding);
    });
  }
  void SetUI() {
    const Ref<Base_homeland_lv> level = home()->levelRow(NewEquipShop);
    // Needs a next level and a real price in both currencies. If one price is missing, both
    // buttons are hidden, not just its own.
    const bool canRise = home()->levelRow(NewEquipShop, 1) && !costsNothing(level->cost) && !costsNothing(level->cost2);
    showBuilding(imgBuilding, level);
    setText(txtLv, say("Number/levelInFull", level->lv));
    show(btnGold, canRise);
    show(btnSpar, canRise);
    show(txtWhy, canRise);
    if (!canRise) return;
    sayPrice(txtGold, level->cost, say("Popups/levelUp") + " " + priceOf(level->cost));
    sayPrice(txtSpar, level->cost2, say("Popups/levelUp") + " " + priceOf(level->cost2));
    // Each button checks its own price and the shared conditions of the building. The row and the
    // price are captured as copies, since the check runs after SetUI has returned.
    for (const auto& [button, cost] : {std::pair(btnGold, level->cost), std::pair(btnSpar, level->cost2)})
      needs(button, this, [level, cost](bool tell) { return home()->IsCanLvUpBuilding(*level, tell) && canPay(cost, tell); });
  }
  // A reply without offers leaves the lists as they are. Otherwise the boxes are split into free
  // and paid ones, and only the paid ones are sorted, by type.
  void showOffers(const Json& reply) {
    if (!reply.has("user_homeland_treasure")) return;
    std::vector<Offer> free, paid;
    for (const Offer offer : recordsOf<ManorEquipShopCellVo>(reply["user_homeland_treasure"]))
      if (offer->bht()) (offer->isFree() ? free : paid).push_back(offer);
    sortBy(paid, [](const Offer& a, const Offer& b) { return a->type < b->type; });
    showCopies(freeList, free);
    showCopies(payList, paid);
  }
};

// Asks before a paid box is opened, and shows what may be in it. It does not open the box itself
// but calls onEnter.
class TipEquipShopShow : public UIViewController<TipEquipShopVo> {
 public:
  Ref<Image> imgBox, imgKind;
  Ref<Text> txtName, txtChances;
  Ref<CostLine> price;

  void UpdateUI() override {
    endsWithDay(*this);
    showBox(*Data()->bht, imgBox, imgKind);
    setText(txtName, Data()->bht->name);
    setText(txtChances, chances());
    price->set(costsNothing(Data()->bht->cost) ? "" : Data()->bht->cost);
    // The check asks the price line, which was set just above; a box without a price leaves that
    // line empty.
    needs("ClickBtnEnter", this, [this](bool tell) { return price->canPay(tell); });
  }
  void ClickBtnEnter() {
    if (!Data()) return view->Close();
    checkCallbackOwner(Data()->onEnter, "TipEquipShopShow");
    Data()->onEnter();
    view->Close();
  }

 private:
  // Lists the prizes with their chances. The server draws by weight among the prizes that are open at the shop's level.
  std::string chances() const {
    std::map<std::string, double> weights;
    double all = 0;
    for (const Ref<Base_homeland_treasure_item>& piece : Base_homeland_treasure_item::table.where("htid=?", {Data()->bht->id}))
      if (piece->open_lv <= home()->levelRow(NewEquipShop)->lv) {
        // Rows with the same award are added up, so each prize is told once. The map also puts the
        // prizes in the order of their award texts.
        weights[piece->award] += piece->weights;
        all += piece->weights;
      }
    std::vector<std::string> told;
    // With weights of 30 for one award and 10 and 20 for another, all is 60 and each gets 50%. If
    // no prize is open, the loop does not run, so nothing is divided by 0.
    for (const auto& [award, weight] : weights) told.push_back(decimals(100 * weight / all, 1) + "% " + CommonCellData(Any(award)).name);
    return join(told, "\n");
  }
};

DESCRIBE("zelq.ui.manor.equipshop.ManorEquipShopCellVo", ManorEquipShopCellVo, void, htid, type, cooling_time, isspeed);
DESCRIBE("zelq.ui.tip.TipEquipShopVo", TipEquipShopVo, void, bht);
DESCRIBE("zelq.ui.manor.equipshop.ManorEquipShopCell", ManorEquipShopCell, void, imgBox, imgKind, txtName, txtRefReshTime, btnSpeedUp,
         btnBuy, txtPrice, OnClick_Buy, SpeedUpTime);
DESCRIBE("zelq.ui.manor.equipshop.ManorEquipShopController", ManorEquipShopController, ViewController, imgBuilding, txtLv, txtWhy, freeList,
         payList, btnSpar, txtSpar, btnGold, txtGold, RefreshEquipment, OnClick_Upgrade);
DESCRIBE("zelq.ui.tip.TipEquipShopShow", TipEquipShopShow, ViewController, txtName, txtChances, imgBox, imgKind, price, ClickBtnEnter);

}  // namespace

}  // namespace manor

// The siege's chest, and the popup in which a harvest or a gift is collected.
#include "data/activities/chests.h"
#include "data/items/holdings.h"
#include "features/ads/Port_AD.h"
#include "features/siege/CityFightOpenVO.h"
#include "features/siege/Port_CityFight.h"
#include "net/refusal.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"

namespace siege {
namespace {

// One item that the chest costs.
class CityBoxCell : public UIDataController<CommonCellData> {
 public:
  Ref<Image> icon;
  Ref<Text> txt_info, txtName;

  void UpdateUI() override {
    const int64_t owned = heldOf(Data()->award);
    setPicture(icon, Data()->picture());
    setText(txtName, Data()->name);
    // The held amount turns red when it is below the price: 3 held of 5 needed gives a red 3 and
    // then /5, while 5 of 5 stays plain.
    setText(txt_info, (owned < Data()->num ? "<color=#FF0000>" + text(owned) + "</color>" : text(owned)) + "/" + text(Data()->num));
  }
  void OnClickCell() { tip()->ViewData(Data()->originDataGet()); }
};

class CityFightBox : public UIViewController<> {
 public:
  Ref<CityBoxCell> cell;
  Ref<CellItemList> awards;
  Ref<Text> txtLv;

  void renew() override { UpdateUI(); }
  void OnClickOpen() {
    if (!sieges()->user_Chest) return;
    api(this, "Siege.openChest", {{"type", sieges()->user_Chest->type}}, [this](const Json& reply) {
      showGained(reply);
      UpdateUI();
    });
  }

 private:
  void UpdateUI() {
    const Ref<User_siege_chest> chest = sieges()->user_Chest;
    // The row has to match both type and level. Without a chest no row matches, and the empty
    // strings below clear the cost, the awards and the level.
    const Ref<Base_siege_chest> row = Base_siege_chest::table.first(
        [&](const Base_siege_chest& each) { return chest && each.type == chest->type && each.lv == chest->lv; });
    showCopies(cell, cellsOf(row ? row->cost : ""));
    // The rule keeps its own copy of the cost, so it has to be set anew when the chest's row
    // changes; UpdateUI() does that after a chest is opened.
    needs("OnClickOpen", this, [cost = row ? row->cost : ""](bool tell) { return canPay(cost, tell); });
    awards->setData(row ? row->award_fixed : "");
    setText(txtLv, row ? say("Number/lv") + text(row->lv) : "");
  }
};

class CityFightProfit : public UIViewController<> {
 public:
  Ref<CellItemList> celltd;
  Ref<Text> BeiText, txt_btnAD;
  Ref<Button> btnAD, btnGet;

  void OnBeforeShow() override {
    teachNext("OpenCityFightProfit");
    Ref<CityFightVo> given;
    showType = take(GetPinelineData(), given) ? given->showType : 0;
    // Data of another kind still gives its showType, but vo then becomes an empty ProfitVo, so the
    // code below can use it without a null check.
    vo = given && cast<ProfitVo>(given) ? cast<ProfitVo>(given) : make<ProfitVo>();
    show(btnAD, showType == ProfitVo::warehouse);
    // A gift starts with neither button: showGift() brings btnAD once the server has replied.
    show(btnGet, showType != ProfitVo::gift);
    setText(BeiText, "");
    // Without a model the press is allowed, because OnClick_AD() then just closes the popup.
    needs(btnAD, this, [this](bool tell) { return !model() || port<ads::Port_AD>()->mayWatch(model(), tell); });
    celltd->setData(showType == ProfitVo::warehouse ? vo->GetAward() : vo->awards);
    if (showType == ProfitVo::gift) askForGift();
    if (showType == ProfitVo::warehouse) showRatio();
  }
  void OnClick_Ok() {
    vo->acOk();
    OnClick_Close();
  }
  void OnClick_Close() { CloseUI("CityFightProfit"); }
  void OnClick_AD() {
    if (model()) tip()->ViewSeeADSubItem({this, &CityFightProfit::ShowTipADSee});
    else OnClick_Close();
  }

 private:
  const char* model() const {
    using Model = ads::ModelADType;
    // The position is showType - 1, so map, warehouse and gift must stay numbered 1, 2 and 3, in
    // the order of this array. A showType of 0, for a popup opened without data, gives null.
    constexpr const char* models[] = {Model::MAPCOLLECT, Model::HOMEWARE, Model::ADAWARD};
    return showType >= ProfitVo::map && showType <= ProfitVo::gift ? models[showType - 1] : nullptr;
  }
  void showRatio() {
    const Ref<ads::ModelADVo> ad = port<ads::Port_AD>()->GetModeAdVo(model());
    if (!ad) return;
    setText(txt_btnAD, say("Ads/watchFor", ad->ratio));
    setText(BeiText, say("Siege/adPays", ad->ratio));
  }
  void askForGift() {
    const OrElse leave{this, [this] { OnClick_Close(); }};
    api(this, "RandomReward.open", Json::members({}), &CityFightProfit::showGift);
  }
  void showGift(const Json& reply) {
    setText(txt_btnAD, say("Siege/watchAndCollect"));
    show(btnAD, true);
    // If the reply has no reward, the list keeps the awards set in OnBeforeShow(), with btnAD
    // already on view.
    if (!reply.has("user_random_reward")) return;
    fill(*Ran, reply["user_random_reward"]);
    celltd->setData(Ran->awards);
  }
  void ShowTipADSee(bool isTicket) {
    // OnClick_Close() follows right after SeeAD(), so both callbacks hold copies of what they need
    // and are tied to sieges() instead of this popup.
    const auto granted = [then = vo->CallBack](const Json& reply) {
      showGained(reply);
      then();
    };
    // Adds the details of the harvest to the request: map sends type 1, warehouse sends hid 4, and
    // a gift adds nothing.
    const auto name = [kind = showType](Json& ask) {
      constexpr int mint = 4;
      if (kind == ProfitVo::map) ask.set("type", 1);
      if (kind == ProfitVo::warehouse) ask.set("hid", mint);
    };
    port<ads::Port_AD>()->SeeAD(model(), isTicket, {sieges().get(), granted}, {sieges().get(), name});
    OnClick_Close();
  }

  int showType = 0;
  Ref<ProfitVo> vo;
  Ref<User_random_reward> Ran = make<User_random_reward>();
};

DESCRIBE("zelq.ui.cityfight.CityBoxCell", CityBoxCell, void, icon, txtName, txt_info, OnClickCell);
DESCRIBE("zelq.ui.cityfight.CityFightBox", CityFightBox, ViewController, cell, awards, txtLv, OnClickOpen);
DESCRIBE("zelq.ui.cityfight.CityFightProfit", CityFightProfit, ViewController, celltd, BeiText, txt_btnAD, btnAD, btnGet, OnClick_Ok,
         OnClick_Close, OnClick_AD);

}  // namespace
}  // namespace siege

// The mint, which makes gold; the warehouse, which stores it; and the popup that announces a full warehouse at login.
#include "data/OpenFunc.h"
#include "features/ads/Port_AD.h"
#include "features/manor/widgets.h"
#include "ui/tips/chain.h"

namespace manor {
namespace {
using ManorBuildingID::CoinHouse, ManorBuildingID::Warehouse;

// Without a model for this advert, the caption falls back to the general wording, since there is
// no ratio to fill in.
std::string adCaption() {
  const Ref<ads::ModelADVo> model = port<ads::Port_AD>()->GetModeAdVo(ads::ModelADType::HOMEWARE);
  return model ? say("Ads/watchFor", model->ratio) : say("Ads/watch");
}

bool mayWatch(bool tell) { return port<ads::Port_AD>()->mayWatch(ads::ModelADType::HOMEWARE, tell); }

// Shared by the mint's own screen and the warehouse screen, which holds one as objCoinHouse. SetUI
// reads everything again from home(), so it can be called after any change.
class CoinHousePanel : public Component {
 public:
  Ref<BuildingScene> imgBuilding;
  Ref<Text> txtLv, txtLv2, txtGoldRate, txtNextGoldRate;
  Ref<UpgradeWays> ways;

  void SetUI() {
    // The second argument asks for the row that many levels higher. Only next may be null, at the
    // highest level, and its texts are then emptied; level is used unchecked and has to exist.
    const Ref<Base_homeland_lv> level = home()->levelRow(CoinHouse), next = home()->levelRow(CoinHouse, 1);
    showBuilding(imgBuilding, level);
    setText(txtLv, nameAndLevel(*level));
    setText(txtLv2, next ? say("Manor/levelUp", level->lv) : "");
    setText(txtGoldRate, say("Manor/mintRate", propertyOf(level, "goldRateTime")) + shortOf(propertyOf(level, "goldRate")));
    setText(txtNextGoldRate,
            next ? say("Manor/mintRateNext", propertyOf(next, "goldRateTime")) + shortOf(propertyOf(next, "goldRate")) : "");
    ways->changed = {this, &CoinHousePanel::CB_ApiLvUp};
    ways->show(CoinHouse);
  }

 private:
  void CB_ApiLvUp(const Json& reply) {
    weakNext("LvUpGod");
    showGained(reply);
    teachNext("");
    SetUI();
    burst(imgBuilding);
  }
};

class CoinHouseController : public ViewController {
 public:
  Ref<CoinHousePanel> contMain;
  Ref<Text> txtInfo;

  void renew() override {
    teachNext("OpenCoinHouse");
    weakNext("OpenCoinHouse");
    setText(txtInfo, Base_homeland::table.find(CoinHouse)->info);
    contMain->SetUI();
  }
  void OnBeforeHide() override { weakNext("CloseCoinHouse"); }
};

// Two buildings can be raised on this screen: the warehouse through its own ways, and the mint
// through the panel in objCoinHouse, which redraws itself.
class WareHouseController : public ViewController {
 public:
  Ref<BuildingScene> imgBuilding;
  Ref<Slider> wareSlider;
  Ref<Text> txtLv, txtChange, txtNextChange, txtLv2, txtCost_ad;
  Ref<UpgradeWays> ways;
  Ref<CoinHousePanel> objCoinHouse;
  Ref<Button> btn1, btn2;

  void renew() override {
    teachNext("OpenWareHouse");
    weakNext("OpenWareHouse");
    ways->changed = {this, &WareHouseController::CB_ApiLvUp};
    SetUI();
    objCoinHouse->SetUI();
    // The stock can change without any reply arriving, so a timer redraws the bar until
    // OnBeforeHide cancels it.
    every(1, &WareHouseController::UpdateUIGold, 1);
    needs(btn1, this, &WareHouseController::hasGold);
    // The stock is tested first. If it fails, mayWatch isn't asked, so the player is told one
    // reason and not two.
    needs(btn2, this, [this](bool tell) { return hasGold(tell) && mayWatch(tell); });
  }
  void OnBeforeHide() override { cancelAll(); }

  void GetCoin() {
    // The request names the mint, although the button is on the warehouse screen: the gold
    // collected is the mint's.
    api(this, "Homeland.getGoldOre", {{"hid", int(CoinHouse)}}, [this](const Json& reply) {
      teachNext("");
      collected(reply, btn1);
    });
  }
  void OnClickShow() { OpenUI("CoinHouse"); }
  void JumpToStarRelics() { OpenUI("StarRelics"); }  // the source of timber and stone
  void OpenExchange() { OpenUI("Exchange"); }
  void AdGetCoin() {
    seeAd(ads::ModelADType::HOMEWARE, {{"hid", int(CoinHouse)}}, {this, [this](const Json& reply) { collected(reply, btn2); }});
  }

 private:
  bool hasGold(bool tell) const {
    // While the warehouse has work under way, nothing can be collected, even if there is gold.
    // SetUI hides the bar on the same condition.
    if (home()->workEnd(Warehouse)) return unmet(tell, "World/manorBusy");
    return home()->goldStockInSteps() > 0 || unmet(tell, "Manor/nothingYet");
  }
  void SetUI() {
    const Ref<Base_homeland_lv> level = home()->levelRow(Warehouse), next = home()->levelRow(Warehouse, 1);
    showBuilding(imgBuilding, level);
    setText(txtLv, nameAndLevel(*level));
    setText(txtChange, say("Manor/holds") + shortOf(propertyOf(level, "goldMax")));
    setText(txtNextChange, next ? say("Manor/holdsNext") + shortOf(propertyOf(next, "goldMax")) : "");
    setText(txtLv2, next ? say("Manor/levelUp") : "");
    setText(txtCost_ad, adCaption());
    ways->show(Warehouse);
    show(wareSlider, !home()->workEnd(Warehouse));
    UpdateUIGold();
  }
  void UpdateUIGold() {
    // Example: a stock of 500 with goldMax 2000 fills 0.25 of the bar. Without the casts the
    // integer division would give 0, and a goldMax of 0 must not be divided by.
    const int curCoin = home()->goldStockInSteps(), goldMax = propertyOf(home()->levelRow(Warehouse), "goldMax");
    setPart(wareSlider, goldMax ? float(curCoin) / float(goldMax) : 0, shortOf(curCoin) + "/" + shortOf(goldMax));
  }
  // from only sets where the gold flies from. SetUI then redraws the bar and the levels with the
  // state after the reply.
  void collected(const Json& reply, const Ref<Button>& from) {
    flyGained(reply, from);
    SetUI();
  }
  void CB_ApiLvUp(const Json& reply) {
    weakNext("LvUpGod");
    collected(reply, btn1);
    burst(imgBuilding);
  }
};

class ManorAward : public ViewController {
 public:
  Ref<Image> initPrizePos;
  Ref<Text> gold, txtCost_ad;
  Ref<Button> btnAd;

  void OnBeforeShow() override {
    holdBack(*this);
    // Undoes what ShowMoneyAni did, in case the same popup is shown again.
    setOffered(true);
    needs(btnAd, this, mayWatch);
    renew();
  }
  void renew() override {
    draw();
    // Draws at once with the stock already known, then again when the server has answered, so the
    // amount may change while the popup is open.
    api(this, "Homeland.init", {}, [this](const Json&) { draw(); });
  }
  void OrdinaryReceive() { api(this, "Homeland.getGoldOre", {{"hid", int(CoinHouse)}}, &ManorAward::ShowMoneyAni); }
  void AdReceive() {
    const auto granted = [this](const Json& reply) {
      // A reply without addWards leaves the popup open and both buttons usable, so the player can
      // still collect the ordinary way.
      if (reply.has("addWards")) ShowMoneyAni(reply);
    };
    seeAd(ads::ModelADType::HOMEWARE, {{"hid", int(CoinHouse)}}, {this, granted});
  }
  void OpenMyManor() {
    // Unlike OnClickClose, this doesn't go on to the next login popup, because the player is
    // leaving for the manor.
    view->Close();
    OpenUI("Manor");
  }
  void OnClickClose() {
    view->Close();
    tip()->StartLoginShowTip();
  }

 private:
  void draw() {
    setText(gold, shortOf(home()->goldStock()));
    setText(txtCost_ad, adCaption());
  }
  void setOffered(bool on) {
    // The second button has no field of its own and is found by the name of its handler, so
    // renaming OrdinaryReceive means changing this text too.
    for (const Ref<Button>& button : {btnAd, buttonOf(*this, "OrdinaryReceive")}) setInteractable(button, on);
  }
  void ShowMoneyAni(const Json& reply) {
    // Both buttons go off before the animation, so the gold can't be requested again during the
    // delay. Afterwards the popup closes as if the player had closed it, which continues the login
    // popups.
    setOffered(false);
    flyGained(reply, initPrizePos);
    after(1.5, &ManorAward::OnClickClose);
  }
};

// Shown only once for each login, although closing it checks all login popups again.
const LoginPopup fullWarehouse{"ManorAward", [] {
                                 // Any count above zero becomes true. This test comes first, so
                                 // the other two are skipped once the popup has been listed.
                                 const bool wasShown = std::ranges::count(TipPort::listShowViewKey, "ManorAward");
                                 return !wasShown && TipPort::IsOpenManorAward() && OpenFunc::IsOpen("Manor", {}, false);
                               }};

DESCRIBE("CoinHousePanel", CoinHousePanel, void, imgBuilding, txtLv, txtGoldRate, txtNextGoldRate, txtLv2, ways);
DESCRIBE("zelq.ui.coinhouse.CoinHouseController", CoinHouseController, ViewController, contMain, txtInfo);
DESCRIBE("zelq.ui.warehouse.WareHouseController", WareHouseController, ViewController, imgBuilding, txtLv, wareSlider, txtChange,
         txtNextChange, txtLv2, ways, objCoinHouse, btn2, txtCost_ad, btn1, GetCoin, AdGetCoin, OnClickShow, JumpToStarRelics,
         OpenExchange);
DESCRIBE("zelq.ui.tip.ManorAward", ManorAward, ViewController, initPrizePos, gold, btnAd, txtCost_ad, OrdinaryReceive, AdReceive,
         OpenMyManor, OnClickClose);

}  // namespace
}  // namespace manor

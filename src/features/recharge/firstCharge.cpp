// The two screens for the first purchase: packages for three days, and an older panel that also sells cards.
#include "data/heroes/HeroTables.h"
#include "data/heroes/PetPort.h"
#include "data/player/UserPort.h"
#include "engine/io/prefs.h"
#include "features/recharge/ports.h"
#include "features/recharge/selling.h"
#include "shell/MainController.h"
#include "stage/persons/HeroModel.h"
#include "ui/blocks/needs.h"
#include "ui/popups/TipVideoVO.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/tips/chain.h"

namespace recharge {
namespace {

// Shows one package for each tab. showDay picks the tab and OnClickTab draws it, setting curIndex
// and featured, which the other methods read. The player's first_charge_statue has one piece for
// each day: "0" is still to come, "1" can be collected, "2" is collected.
class ActivityFirstImpulse : public ViewController {
 public:
  Ref<Tabs> tabcontroller;
  Ref<Figure> portrait;
  Ref<HeroModel> heroModel_show;
  Ref<Image> objModel;
  Ref<Text> txt_name, stxt_info, txtMoney, txtOffer, txtTaken;
  Ref<CellItemList> awards;
  Ref<Button> objShowVideo, btnStore, btnClaim, btnBuy;

  void OnBeforeShow() override {
    holdBack(*this);
    port<UserPort>()->OnValueChanged.addOnce(this, &ActivityFirstImpulse::checkBtn);  // also when the day changes
    // The claim button also shows on a day still to come; a tap then says so instead of sending a
    // request.
    needs(btnClaim, this, [this](bool tell) { return status() == "1" || unmet(tell, "Carnival/dayToCome"); });
    std::vector<std::string> days;
    for (const Ref<FirstImpulseData>& package : packages()) days.push_back(say("Offer/dayNumber", package->day));
    tabcontroller->setNames(days);
    showDay(0);
  }
  void OnClickTab(int index) {
    // The states can name a day for which no package has arrived, and the list may still be empty,
    // so the index is checked before use.
    if (index < 0 || index >= std::ssize(packages())) return;
    curIndex = index;
    const FirstImpulseData& package = *packages()[size_t(index)];
    awards->setData(Func::ConverstOrgAward2CommonCellData(package.prizes));
    UpdateUIHeroModel(package);
    // Needs the call above, which sets featured for this package.
    setText(stxt_info, bringsShards(package) ? say("FirstCharge/heroIsHere", featured->name, featured->need) : package.info);
    checkBtn();
  }
  void BuyFirst() {
    const Ref<OrvelSkuDetail> sold = product();
    // Until the product is known there is nothing to pay for.
    if (!sold) return;
    // curIndex is read when the payment ends, not now. showDay then moves on to a package that has
    // become ready.
    const auto paid = [drawn = Callback<>{this, [this] { showDay(curIndex); }}](bool success) {
      if (success) tip()->ViewSys(say("Popups/bought")), drawn();
    };
    KestruneSDK::Instance()->payCommonInt({0, sold->fpid, sold->price, say("FirstCharge/product"), say("FirstCharge/product"), ""},
                                          {tip().get(), paid}, 1, R"({"type":1})");
  }
  void OnClickRecharge() {
    // The player may have bought something in the store, so the day is drawn again once it closes.
    openStoreThen({this, [this] { showDay(curIndex); }});
  }
  void OnClickGetAward() {
    // The index counts from 0, so the first day is sent as 0.
    api(this, "RechargeFirst.getAwards", {{"index", curIndex}}, [this](const Json& reply) {
      checkBtn();
      // This is the text for three days, all collected; "2,2,1" leaves the screen open for the
      // last package. It is read from the player's record, not from the reply.
      if (loadedPlayer()->first_charge_statue == "2,2,2") CloseUI("ActivityFirstImpulse");
      showGained(reply);
    });
  }
  void OnClickShowVideo() {
    // Relies on featured, which is set whenever checkless use is possible: the button shows only
    // with a hero, on the first day.
    const auto film = make<TipVideoVO>();
    film->url = featured->urlSwf;
    OpenUI("TipSkillVideo", {.parent = container(Layer::FrontTop), .data = film, .isAdd = true});
  }
  void OnClickClose() {
    tip()->StartLoginShowTip("ActivityFirstImpulse");
    CloseUI("ActivityFirstImpulse");
  }

 private:
  static const std::vector<Ref<FirstImpulseData>>& packages() { return port<PortFirstChargeAward>()->queueNotSort; }
  // Returns null if the server named no product, so callers must check.
  static Ref<OrvelSkuDetail> product() {
    const Json& key = port<PortFirstChargeAward>()->InitJsonData["chargeKey"];
    return key.isNull() ? nullptr : port<Port_Gear>()->GetPrizeBy_ID(as<int>(key));
  }
  // With "2,1,0" and curIndex 1 this is "1".
  std::string status() const { return pieceOf(loadedPlayer()->first_charge_statue, curIndex); }

  // Returns whether the package has a hero whom the player owns already, and so brings shards.
  bool bringsShards(const FirstImpulseData& package) const {
    const Ref<User_pet> own = featured ? port<PetPort>()->GetUserPetPID(featured->id) : nullptr;
    // Once the package is collected, the hero may be owned because of it, so that case doesn't
    // count as shards. The colon ends the id: without it, hero 12 would also be found in "p_123:".
    return own && own->lv > 0 && status() != "2" && package.prizes.find("p_" + text(featured->id) + ":") != std::string::npos;
  }

  // Shows the first day whose package can be collected, or else the day `index`.
  void showDay(int index) {
    const std::vector<std::string> states = split(loadedPlayer()->first_charge_statue);
    // With "2,1,0" the second day is shown whatever the index; with "2,0,0" no day is ready and
    // the index decides.
    const auto ready = std::ranges::find(states, "1");
    tabcontroller->set(ready == states.end() ? index : int(ready - states.begin()));
    OnClickTab(tabcontroller->chosen);
  }
  void UpdateUIHeroModel(const FirstImpulseData& package) {
    const Json setting = documentIn(package.setting_data);
    int hero = as<int>(setting["hid"]);
    // The prizes are searched only if the package has no setting of its own. The loop doesn't stop
    // at a match, so the last hero among the prizes wins.
    for (const std::string& entry : split(package.prizes))
      if (setting.isNull() && entry.starts_with("p_")) hero = as<int>(Json(Award2Dict(entry).id));
    const std::string model = setting["model"].text();
    // A model's name stands for a picture that replaces the hero. featured is then null, and the
    // portrait, the model and the video button are hidden.
    featured = model.empty() ? HeroTables::GetBasePetByID(hero) : nullptr;
    showPortrait(portrait, featured ? hero : 0);
    show(heroModel_show, bool(featured));
    // Without "hgrow" the first grade is used, and a grade that isn't in the table gives phase 1.
    const Ref<Base_grow> grade = HeroTables::GetBaseGrow(as<int>(setting["hgrow"], 1));
    if (featured) heroModel_show->UpdateUI(featured, grade ? grade->phase : 1);
    setPicture(objModel, model.empty() ? "" : "ui/handbuy/" + model);
    showName(txt_name, featured ? featured->name : "", featured ? featured->quality - 1 : 0);
    show(objShowVideo, featured && curIndex == 0);
  }
  // Before the first purchase, one of two buttons shows: buy if the price is known, else the way
  // to the store. After it, the claim button or the note that the package is taken shows,
  // depending on the day's state.
  void checkBtn() {
    const bool charged = loadedPlayer()->IsFirstCharg();
    const std::string price = product() ? product()->priceInfo : "";
    show(btnClaim, charged && (status() == "0" || status() == "1"));
    show(btnBuy, !charged && !price.empty());
    show(btnStore, !charged && price.empty());
    show(txtOffer, !charged);
    show(txtTaken, charged && status() == "2");
    setText(txtMoney, price);
  }

  // Null if the package shows a picture or its hero isn't in the table.
  Ref<Base_pet> featured;
  int curIndex = 0;
};

// Offers the next package and up to three products. renew looks up the products and draws their
// buttons; updataUI draws the part that changes after a purchase or a collection.
class FirstRecharge : public ViewController {
 public:
  Ref<CellItemList> awards;
  Ref<SceneObject> obj_charge;
  std::vector<Ref<Button>> cards;
  Ref<Button> btn_get;

  void renew() override {
    // The order must match the buttons in cards, since a button's index is also the product's
    // index. There may be no more than three buttons.
    sold = {productOnSale(ProductType::monthCard), productOnSale(ProductType::extremeCard), cardSix()};
    for (size_t i = 0; i < cards.size(); ++i) {
      // A product that isn't on sale is null and its button is hidden, which is why OnClickCard
      // can use its row unchecked.
      show(cards[i], bool(sold[i]));
      if (sold[i]) setText(cards[i]->label, sold[i]->name + "  " + storePriceText(*sold[i]));
    }
    updataUI();
  }
  void OnClickRecharge() {
    // The order matters: a player who has collected today is turned away first, one who hasn't
    // paid goes to the store, and the rest collect.
    if (loadedPlayer()->getFirst) return tip()->ViewSys(say("FirstCharge/nothingToday"));
    if (!loadedPlayer()->IsFirstCharg()) {
      OnClickClose();
      return void(OpenUI("Charge"));
    }
    port<PortFirstChargeAward>()->getAwardToSever({this, &FirstRecharge::CBSever});
  }
  void OnClickCard(int index) {
    const Ref<Base_charge> card = sold[size_t(index)];
    if (!mayCharge()) return;
    // Holds the row itself, as renew may replace the list while the payment runs.
    const auto paid = [card, drawn = Callback<>{this, &FirstRecharge::drawBought}](bool success, const Json& reply) {
      // Redraws first, which also holds back new titles before the next popup opens.
      if (success) drawn(), showBought(*card, reply);
    };
    KestruneSDK::Instance()->pay(productOf(*card), {tip().get(), paid});
  }
  void OnClickClose() { CloseUI("FirstRecharge", true); }

 private:
  static Ref<Base_charge> cardSix() {
    if (const Ref<Base_charge> card = productOnSale(ProductType::thirdCard)) return card;
    const auto& all = port<Port_Charge>()->GetListBaseCharge();
    // Without a third card the cheapest product takes its place: of the prices 30, 6 and 98 it is
    // the one for 6. An empty list has no smallest element to read.
    return all.empty() ? nullptr : *std::ranges::min_element(all, {}, [](const Ref<Base_charge>& row) { return row->price; });
  }
  void updataUI() {
    const User& user = *loadedPlayer();
    const Ref<FirstImpulseData> next = port<PortFirstChargeAward>() ? port<PortFirstChargeAward>()->next() : nullptr;
    // With "2,0,0" nothing is ready, so the button is grey; with "2,1,0" it can be pressed.
    const bool waits = user.IsFirstCharg() && !std::ranges::count(split(user.first_charge_statue), "1");  // the next package comes tomorrow
    awards->setData(next ? next->prizes : "");
    setText(btn_get->label, say(user.getFirst ? "Popups/collected" : user.IsFirstCharg() ? "Popups/collect" : "FirstCharge/toStore"));
    Func::SetGrey(btn_get, user.getFirst || waits);
    show(obj_charge, !user.getFirst && !user.IsFirstCharg());
  }
  void drawBought() {
    holdTitles(*this);
    updataUI();
  }
  static void showBought(const Base_charge& card, const Json& reply) {
    // The two cards pay out daily, so their buyer is asked about the missions; other products show
    // their prizes at once.
    if (card.type != ProductType::extremeCard && card.type != ProductType::monthCard) return void(showGained(reply));
    tip()->ViewAnswer(say(card.type == ProductType::monthCard ? "Card/askMissionsMonth" : "Card/askMissionsExtreme"),
                      {forever(), [] { OpenUI("Mission", {.data = "missionDaily"}); }});
  }
  void CBSever(const Json& reply) {
    // A reply without prizes leaves the screen open.
    if (!reply.has("firstChargeAward")) return;
    OnClickClose();
    if (MainController::instance) show(MainController::instance->FirstRecharge, !loadedPlayer()->getFirst);
    tip()->ViewAwardList(reply["firstChargeAward"].text());
  }

  std::vector<Ref<Base_charge>> sold;
};

// The popup is shown once to each player, when the server asks for it.
std::string greetedKey() { return "firstImpulse" + text(loadedPlayer()->uid); }
// The key contains the player's uid, so another account on the same device gets its own greeting.
// The mark is set before the screen opens, so closing it early doesn't bring it back at the next
// login.
const LoginPopup firstChargeGreeting{"ActivityFirstImpulse",
                                     [] {
                                       const Ref<PortFirstChargeAward> offer = port<PortFirstChargeAward>();
                                       return offer && offer->InitJsonData["pop"] == 1 && !isTeach() && !loadedPlayer()->IsFirstCharg() &&
                                              !prefs().has(greetedKey());
                                     },
                                     [] { prefs().set(greetedKey(), 1), OpenUI("ActivityFirstImpulse"); }};

}  // namespace

DESCRIBE("zelq.ui.firstcharge.ActivityFirstImpulse", ActivityFirstImpulse, ViewController, tabcontroller, portrait, heroModel_show,
         objModel, txt_name, stxt_info, txtMoney, txtOffer, txtTaken, awards, objShowVideo, btnStore, btnClaim, btnBuy, OnClickTab,
         BuyFirst, OnClickRecharge, OnClickGetAward, OnClickShowVideo, OnClickClose);
DESCRIBE("zelq.ui.firstrecharge.FirstRecharge", FirstRecharge, ViewController, awards, obj_charge, cards, btn_get, OnClickRecharge,
         OnClickCard, OnClickClose);

}  // namespace recharge

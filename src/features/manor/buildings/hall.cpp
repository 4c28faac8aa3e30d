// The hall, which earns while the player is away.
#include "data/general.h"
#include "data/player/vip.h"
#include "features/manor/widgets.h"
#include "stage/persons/HeroModel.h"
#include "ui/views/asking.h"

namespace manor {
namespace {
using ManorBuildingID::Main;

// Returns what the hall brings in 8 hours, besides gold.
std::string yieldsOf(const Base_homeland_lv& hall) {
  std::vector<std::string> awards;
  // Takes the part after the '#': an entry "x#wood:5" adds "wood:5".
  for (const std::string& entry : split(hall.onhook_award)) awards.push_back(pieceOf(entry, 1, '#'));
  return join(awards);
}

// Shows what the hall has earned so far. The clock runs on here from second to second, while the
// earnings are asked from the server on opening and whenever a new minute begins.
class ManorHookController : public ViewController {
 public:
  Ref<BuildingScene> imgBuilding;
  Ref<HeroModel> obj_heromodel;
  Ref<Text> txt_title, txt_num;
  Ref<Slider> txt_time;
  Ref<CellItemList> awardList, yields;
  Ref<SceneObject> obj_none;

  void renew() override {
    obj_heromodel->Data(port<UserPort>()->Role());
    home()->onChangedUser_homeland.addOnce(this, &ManorHookController::CallForRefresh);
    // A request whose reply never came would leave the flag set and block CallForRefresh, so each
    // showing starts with it cleared.
    _is2Java = false;
    // Draws what is already known at once; the reply to the request below draws it again with
    // fresh earnings.
    UpdateUI();
    CallForRefresh();
    every(1, &ManorHookController::tick, 1);
    needs("OnClickGetAward", this, [](bool tell) { return !earnings().empty() || unmet(tell, "Manor/nothingYet"); });
  }
  void OnBeforeHide() override { cancelAll(); }

  void OnClickGetAward() {
    api(this, "Homeland.getHallGold", {{"hid", home()->userHomelandHall->hid}}, [this](const Json& reply) {
      UpdateUI();
      showGained(reply);
    });
  }
  void OnClickHookQuick() { openOver("TipManorHookQuick"); }
  void OnClickOpenHookInfo() { openOver("TipManorHookGet"); }
  void OnClickOpenLvUp() { openOver("ManorBuilding", int(Main)); }

 private:
  static std::string earnings() {
    std::vector<std::string> awards = split(home()->userHomelandHall->onhook_award);
    // Gold below 1 is left out, so that no "gold:0" entry appears. The collect button and obj_none
    // both take an empty result as nothing to collect.
    if (home()->hallGold() >= 1) awards.push_back("gold:" + text(home()->hallGold()));
    return Func::List2AwardsString(awards);
  }
  void UpdateUI() {
    showBuilding(imgBuilding, home()->levelRow(Main));
    setText(txt_title, say("Manor/hall", home()->levelOf(Main)));
    setText(txt_num, say("Manor/goldAMinute", home()->hallRate()));
    awardList->setData(earnings());
    yields->setData(yieldsOf(*home()->levelRow(Main)));
    show(obj_none, earnings().empty());
    show(buttonOf(*this, "OnClickOpenLvUp"), bool(home()->levelRow(Main, 1)));
    // Whole minutes: 119 seconds count as 1. The tick compares against this to notice a new
    // minute.
    minutesShown = home()->hallSeconds() / 60;
    UpdateUITime();
  }
  void UpdateUITime() {
    const int most = propertyOf(home()->levelRow(Main), "earningTime");
    // 3600 of 28800 seconds fill the bar to .125. A limit of 0 gives an empty bar instead of a
    // division by zero.
    setPart(txt_time, most ? float(home()->hallSeconds()) / float(most) : 0, clockOf(home()->hallSeconds()) + "/" + clockOf(most));
  }
  void tick() {
    UpdateUITime();
    // Stays true on every tick until the reply's UpdateUI stores the new minute. The flag in
    // CallForRefresh keeps those ticks from sending more requests.
    if (minutesShown != home()->hallSeconds() / 60) CallForRefresh();
  }
  void CallForRefresh() {
    // Sets the flag and reads its old value in one step: if a request is already under way, this
    // call does nothing. The reply clears the flag.
    if (std::exchange(_is2Java, true)) return;
    const Asking own{.page = pageOf(*this)};
    api(this, "Homeland.getOnHookAward", {}, [this](const Json&) {
      _is2Java = false;
      UpdateUI();
    });
  }
  int minutesShown = 0;
  bool _is2Java = false;
};

// Sells extra earnings on the spot, a limited number of times that depends on the VIP level.
class TipManorHookQuickController : public ViewController {
 public:
  Ref<Text> txt_info, txt_times, txt_cost;
  Ref<Button> btn_Get;

  void renew() override {
    setText(txt_info, say("Manor/takeEarnings", propertyOf(home()->levelRow(Main), "onhookTimeQuick") / 60));
    setText(txt_times, say("Manor/takingsLeft", left()));
    // The price depends on how many takings were already used. Without a row for that count, the
    // price stays empty.
    const Ref<Base_cost_get> step = Base_cost_get::GetBase(priceType, home()->userHomelandHall->quick_reward);
    price = step ? step->cost : "";
    sayPrice(txt_cost, price, step ? say("Manor/takingPrice", kindOfEntry(price), countOfEntry(price)) : "");
    needs(btn_Get, this, [this](bool tell) {
      // While takings are left, only the price matters. Once they are used up the answer is no,
      // and a press leads to the VIP offer instead.
      if (left() > 0) return canPay(price, tell);
      if (tell) askForVip();
      return false;
    });
  }
  void OnClickBuy() {
    api(this, "Homeland.getQuickReward", {{"hid", home()->userHomelandHall->hid}}, [this](const Json& reply) {
      // Closing first means that the next opening works out price and remaining takings anew.
      view->Close();
      showGained(reply);
    });
  }

 private:
  static constexpr int priceType = 22;
  std::string price;
  static int allowed() { return Base_vip::ofPlayer() ? Base_vip::ofPlayer()->homeland_hallaward_num : 0; }
  // With 3 allowed and 1 used, 2 are left. Without a VIP row nothing is allowed.
  static int left() { return allowed() - home()->userHomelandHall->quick_reward; }
  void askForVip() {
    // Finds the first row in table order that allows more than now. With 2 allowed and rows of 2,
    // 2 and 4, it picks the third and offers 2 more.
    const auto better = Base_vip::table.first([](const Base_vip& row) { return row.homeland_hallaward_num > allowed(); });
    // No row allows more, so there is only a message and no way on to the VIP screen.
    if (!better) return tip()->ViewSys(say("Vip/noMoreToday", loadedPlayer()->vip));
    const auto toVip = [this] {
      view->Close();
      OpenUI("VIP");
    };
    tip()->ViewAnswerGo(say("Vip/allowsMore", better->lv, better->homeland_hallaward_num - allowed()), say("Vip/raise"), {this, toVip});
  }
};

class CellManorHookGet : public UIDataController<Base_homeland_lv> {
 public:
  Ref<Text> txt_lv;
  Ref<CellItemList> trans_cells;

  void UpdateUI() override {
    setText(txt_lv, say("Manor/level", Data()->lv));
    trans_cells->setData(yieldsOf(*Data()));
  }
};

class TipManorHookGetController : public DataListController<CellManorHookGet> {
 public:
  void OnBeforeShow() override {
    // The table holds levels of other buildings too, so only the hall's rows are kept, one card
    // for each level.
    SetList(Base_homeland_lv::table.where([](const Base_homeland_lv& row) { return row.hid == Main; }));
    ReloadToTop();
  }
};

// The members are named one by one, so renaming one in its class means renaming it here too.
DESCRIBE("zelq.ui.manor.ManorHookController", ManorHookController, ViewController, txt_title, imgBuilding, obj_heromodel, txt_num, txt_time,
         awardList, obj_none, yields, OnClickOpenHookInfo, OnClickOpenLvUp, OnClickHookQuick, OnClickGetAward);
DESCRIBE("zelq.ui.manor.TipManorHookQuickController", TipManorHookQuickController, ViewController, txt_info, txt_times, txt_cost, btn_Get,
         OnClickBuy);
DESCRIBE("zelq.ui.manor.CellManorHookGet", CellManorHookGet, void, txt_lv, trans_cells);
DESCRIBE("zelq.ui.manor.TipManorHookGetController", TipManorHookGetController, DataListController<CellManorHookGet>);

}  // namespace
}  // namespace manor

// The panel of a building that can be occupied: first the fight, then the building site, then the production.
#include "features/ads/Port_AD.h"
#include "features/ads/TimedUpgrade.h"
#include "features/siege/CityFightOpenVO.h"
#include "features/siege/Port_CityFight.h"
#include "features/siege/SiegePanel.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/FuncPort.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/buying.h"
#include "ui/popups/pieces.h"

namespace siege {
namespace {

// Writes the rate in minutes when the period in seconds divides evenly: 120 becomes 2 minutes,
// while a rate of 5 with a period of 90 reads 5/90s.
std::string rateOf(const Yield& yield) {
  if (yield.period % 60 == 0) return say("Siege/inMinutes", yield.rate, yield.period / 60);
  return text(yield.rate) + "/" + text(yield.period) + "s";
}

// One product: its rate, and how much can be collected.
class CFHouseAwardCell : public Component {
 public:
  Ref<Image> imgAward;
  Ref<Text> txtTipCD, txtSpeed, txtMax;
  Ref<SceneObject> objBuilding;
  Ref<Button> btn;
  Callback<> CB_GetAward;  // none: the building doesn't produce yet

  // CB_GetAward has to be set before this call, because it decides both the text and the button.
  // With it, 120 collected of at most 500 shows as 120/500; without it only the cap is named and
  // the button stays hidden.
  void SetData(const Yield& yield, bool isBuilding) {
    // The mark alone names the product; ":1" adds the count that the item format needs, and isn't
    // shown.
    const CommonCellData thing(yield.mark + ":1");
    setPicture(imgAward, thing.picture());
    setText(txtTipCD, say("Siege/itsName", thing.name));
    setText(txtSpeed, rateOf(yield));
    const std::string cap = Func::NumAddUint(double(yield.cap));
    setText(txtMax, CB_GetAward ? Func::NumAddUint(double(yield.amount())) + "/" + cap : say("Siege/holds", cap));
    show(objBuilding, isBuilding);
    show(btn, CB_GetAward && !isBuilding);
  }
  void OnClickAward() { CB_GetAward(); }
};

// The part for a building that produces.
class CFHouseCont1 : public Component {
 public:
  Ref<CFHouseAwardCell> resObjCell;
  Ref<Text> txtNext;
  Ref<SceneObject> objNormal, txtMAX, img_ad;
  Ref<CostLine> txt_cost, txt_cost2;
  Ref<Button> BtnLvUp2, BtnLvUp2_1;
  Ref<ads::TimedUpgrade> objTimeCD;
  Callback<int64_t, int64_t> onTotals;  // what can be collected, and the cap

  // Draws the part for one building and keeps it for the buttons and the timer. It is called again
  // at each change of the records, so everything it starts must first be stopped.
  void SetInfo(const Ref<User_siege_occupy>& building) {
    held = building;
    base_occupy_lv = Port_CityFight::GetBaseSiegeOccupyLV(held->lv, held->sid);
    // The price of a rise stands in the row of the current level, so both that row and the next
    // one must exist. If 10 is the last level, there is no row for 11 and txtMAX is shown instead
    // of the buttons.
    const bool hasNext = base_occupy_lv && Port_CityFight::GetBaseSiegeOccupyLV(held->lv + 1, held->sid);
    if (hasNext) {
      txt_cost->set(base_occupy_lv->cost);
      // The second price can be an ad in place of a cost. The line is then left empty and the
      // picture of an ad is shown.
      txt_cost2->set(byAd() ? "" : base_occupy_lv->cost2);
      show(img_ad, byAd());
      needs(BtnLvUp2, txt_cost.get(), &CostLine::canPay);
      needs(BtnLvUp2_1, this,
            [this](bool tell) { return byAd() ? port<ads::Port_AD>()->mayWatch(ads::ModelADType::MAPUP, tell) : txt_cost2->canPay(tell); });
    }
    const bool busy = objTimeCD->follow({.type = ads::UpgradeJob::onWorldMap,
                                         .id = held->sid,
                                         .endsAt = held->upgrade_time,
                                         .name = "Siege" + text(held->sid),
                                         .settle = "Siege.judgeUpingEnd",
                                         .changed = {this, &CFHouseCont1::levelChanged}});
    // While an upgrade runs, neither the buttons nor txtMAX is shown, unless the building is at
    // its last level.
    show(objNormal, hasNext && !busy);
    show(txtMAX, !hasNext);
    setText(txtNext, nextYields());
    refresh();
    // Ends the timer of the previous SetInfo, as each redraw would otherwise add one more.
    cancelAll();
    every(1, &CFHouseCont1::refresh, 1);
  }
  void LvUpOccupy() { afterWarning({this, &CFHouseCont1::ToLvUpGod}); }
  // The second way to rise. For an ad, only the warning about the lost batch can come first. For a
  // price there is a question anyway, so the warning is put into its text and the player is asked
  // once.
  void LvUpOccupy2() {
    if (byAd()) return afterWarning({this, &CFHouseCont1::ToLvUpSpar});
    const std::string building = Port_CityFight::ListBase_siege.find(held->sid)->name;
    askToRaise(building, base_occupy_lv->cost2, say(losesBatch() ? "Siege/restarts" : "Siege/eitherWay"),
               {this, &CFHouseCont1::ToLvUpSpar});
  }

 private:
  // Needs the row of the current level; SetInfo asks it only once hasNext has shown that there is
  // one.
  bool byAd() const { return base_occupy_lv->cost2 == "ad"; }
  std::string nextYields() const {
    std::vector<std::string> lines;
    for (const Yield& yield : sieges()->yieldsOf(held->sid, 1))
      lines.push_back(say("Siege/willYield", CommonCellData(yield.mark + ":1").name, rateOf(yield), Func::NumAddUint(double(yield.cap))));
    return join(lines, "\n");
  }
  // Redraws the products and adds them up for the slider. Two products with 30 of 100 and 50 of
  // 300 report 80 and 400.
  void refresh() {
    int64_t amount = 0, cap = 0;
    showCopies(resObjCell, sieges()->yieldsOf(held->sid), [&](CFHouseAwardCell& cell, const Yield& yield, int) {
      // Set before SetData, which reads it to choose between the collectable amount and the bare
      // cap.
      cell.CB_GetAward = {this, &CFHouseCont1::GetOccupAward};
      cell.SetData(yield, sieges()->isUpgrading(held->sid));
      needs(cell.btn, this,
            [this, waits = yield.amount() > 0](bool tell) { return (waits || unmet(tell, "Events/nothingYet")) && mayCollect(tell); });
      amount += yield.amount();
      cap += yield.cap;
    });
    onTotals(amount, cap);
  }
  bool mayCollect(bool tell) const {
    constexpr int leastPause = 60;
    // The pause must be exceeded: 60 seconds after a harvest is still too soon, 61 is enough.
    return Singleton::curServerTime() - held->harvest_time > leastPause || unmet(tell, "Siege/soon");
  }
  void GetOccupAward() {
    // The key contains the building, so collecting from one doesn't hold up another.
    if (port<FuncPort>()->NoTimeToNext("CFHouse" + text(held->sid), 2)) return;
    api(sieges().get(), "Siege.getOccupAward", {{"sid", held->sid}}, [](const Json& reply) { showGained(reply); });
  }

  bool losesBatch() const { return std::ranges::any_of(sieges()->yieldsOf(held->sid), &Yield::IsTipLvUp); }
  // Asks first when a rise would cost the batch in progress, and goes on only if the player
  // agrees. With nothing to lose, it goes on at once.
  void afterWarning(Callback<> rise) {
    if (losesBatch()) tip()->ViewAnswer(say("Siege/askUpgrade"), rise);
    else rise();
  }
  // Both ways to rise share this key, for all buildings, so a press of one button soon after the
  // other is ignored as well.
  static bool risesTooFast() { return port<FuncPort>()->NoTimeToNext("lvupCB0.4", 1.2f); }
  // The server tells the ways apart by update_type: 1 pays the first price, 2 the second, be it a
  // cost or an ad.
  void rise(int way) { Port_CityFight::ToApiLvUpBuilding({{"sid", held->sid}, {"update_type", way}}, {this, &CFHouseCont1::levelChanged}); }
  void ToLvUpGod() {
    if (!risesTooFast()) rise(1);
  }
  void ToLvUpSpar() {
    if (risesTooFast()) return;
    if (!byAd()) return rise(2);
    // Copies the building's id now, because the panel may show another building by the time the ad
    // has been watched.
    const auto name = [sid = held->sid](Json& ask) { ask.set("sid", sid), ask.set("update_type", 2); };
    port<ads::Port_AD>()->SeeAD(ads::ModelADType::MAPUP, false, {this, &CFHouseCont1::levelChanged}, {sieges().get(), name});
  }
  void levelChanged(const Json& reply) { showGained(reply); }  // the panel redraws itself when the records change

  Ref<User_siege_occupy> held;
  Ref<Base_siege_occupy_lv> base_occupy_lv;
};

// The part for an occupied building site.
class CFHouseCont2 : public Component {
 public:
  Ref<CFHouseAwardCell> resObjCell;
  Ref<CostLine> txt_cost2;
  Ref<Button> BtnBuild;

  void SetInfo(const Ref<User_siege_occupy>& building) {
    sid = building->sid;
    // Level 0 is the building site, and the cost in its row is the price of building.
    if (const Ref<Base_siege_occupy_lv> site = Port_CityFight::GetBaseSiegeOccupyLV(0, sid)) txt_cost2->set(site->cost);
    needs(BtnBuild, txt_cost2.get(), &CostLine::canPay);
    // The cells get no CB_GetAward, so they show what the building would hold, without a button to
    // collect.
    showCopies(resObjCell, sieges()->yieldsOf(sid), [](CFHouseAwardCell& cell, const Yield& yield, int) { cell.SetData(yield, false); });
  }
  void OnClickBuild() {
    // The reply only moves the guide on. The panel changes to the production when the siege port
    // reports the new record.
    api(sieges().get(), "Siege.setOccupyType", {{"sid", sid}}, [](const Json&) { weakNext("ClickBuild1"); });
  }

 private:
  int sid = 0;
};

// Chooses the part to show from the player's record: the fight while the building isn't occupied,
// the site at level 0, and the production from level 1. UpdateUI makes this choice at each opening
// and, while the panel is active, at each change in the siege port, so the buttons needn't redraw
// anything after a reply.
class CityFightInfoHouse : public SiegePanel {
 public:
  Ref<Text> txt_lv2, txtTip;
  Ref<SceneObject> leftCont, cFHouseCont3, btnDispatchCont;
  Ref<Slider> Img_slider;
  Ref<CommonCell> cellHead;
  Ref<CFHouseCont1> cFHouseCont1;
  Ref<CFHouseCont2> cFHouseCont2;
  Ref<CellItemList> cellItemList;
  Ref<Button> BtnGoFight, btnDispatch;

  void onCreate() override {
    SiegePanel::onCreate();
    needs(BtnGoFight, this, &CityFightInfoHouse::mayFight);
    // Bound here, ahead of any SetInfo, because the first refresh already reports its totals.
    cFHouseCont1->onTotals = {this, &CityFightInfoHouse::UpdateSlider};
    cellHead->onPointerClick = {this, [this](const Ref<CommonCell>&) { OnClickDispatch(); }};
    sieges()->onValueChanged.add(this, [this](const std::string&) {
      if (object().active()) UpdateUI();
    });
  }
  void OnBeforeShow() override {
    Ref<CityFightCellVo> vo;
    if (take(GetPinelineData(), vo)) showBuilding(vo->base_siege);
    // Marks the next drawing as the first one, so that opening a building of level 3 doesn't play
    // the animation of a rise.
    shownLv = -1;
    UpdateUI();
  }
  void OnClickDispatch() {
    if (!base_siege) return;
    weakNext("OpenDispatch");
    OpenUI("CityFightDispatch", {.parent = container(Layer::FrontTop), .data = CityFightCellVo::of(base_siege)});
  }

 private:
  void UpdateUI() {
    const Ref<User_siege_occupy> held = base_siege ? sieges()->GetUserOccupyById(base_siege->id) : nullptr;
    // A record can exist before the building is occupied, so both are checked. The level counts
    // only when occupied.
    const bool occupied = held && held->isoccupy, built = occupied && held->lv > 0;
    show(cFHouseCont3, base_siege && !occupied);
    show(cFHouseCont2, occupied && !built);
    show(cFHouseCont1, built);
    show(leftCont, built);
    show(btnDispatchCont, built && !base_siege->producesDispatch.empty());
    if (!base_siege) return;
    weakNext("CityFightCellAwake");
    if (built) showWorks(held);
    else if (occupied) showSite(held);
    else showFight();
    const int lv = occupied ? held->lv : 0;
    // Plays when the level rises while the panel is open, such as from 0 to 1 when the site is
    // built. Occupying the building leaves it at 0 and plays nothing.
    if (shownLv >= 0 && lv > shownLv) OnPlayAni();
    shownLv = lv;
  }
  void showFight() {
    const Ref<SiegeFight> fight = Port_CityFight::fightOf(*base_siege);
    // Without a fight in the tables, the building's own difficulty stands in for the level and the
    // prizes stay empty.
    setText(txt_lv2, say("Number/lv") + text(fight ? fight->lv : base_siege->difficulty));
    cellItemList->setData(fight ? fight->award_win_fixed : "");
  }
  void showSite(const Ref<User_siege_occupy>& held) {
    weakNext("CityFightCellAwake2");
    setText(txt_lv2, "");
    cFHouseCont2->SetInfo(held);
  }
  void showWorks(const Ref<User_siege_occupy>& held) {
    setText(txt_lv2, say("Number/lv") + text(held->lv));
    cFHouseCont1->SetInfo(held);
    show(cellHead, held->pid != 0);
    // A pid of 0 means that no hero is assigned, so there is no head to draw.
    if (!held->pid) return;
    const Ref<CommonCellData> hero = make<CommonCellData>("p_" + text(held->pid) + ":1");
    hero->hideNum = true;
    cellHead->Data(hero);
  }
  void UpdateSlider(int64_t produceNum, int64_t produceMax) {
    // A cap of 0 counts as empty, which also avoids dividing by it below.
    const bool idle = sieges()->isUpgrading(base_siege->id), counts = !idle && produceMax > 0;
    // The bar takes a fraction and the text whole per cent, rounded down: 120 of 500 gives 0.24
    // and 24%, and 199 of 200 reads 99%.
    setPart(Img_slider, counts ? float(produceNum) / float(produceMax) : 0, text(counts ? produceNum * 100 / produceMax : 0) + "%");
    setText(txtTip, say(idle ? "Manor/upgrading" : "Siege/producing"));
  }
  void OnPlayAni() { burst(Img_house); }
  bool mayFight(bool tell) const override {
    // The record's existence alone means that the player has got this far; isoccupy isn't asked.
    // The checks of SiegePanel come after it.
    const bool isReached = base_siege && sieges()->GetUserOccupyById(base_siege->id);
    return (isReached || unmet(tell, "World/siegeClosed")) && SiegePanel::mayFight(tell);
  }
  void fightBegins() override { weakNext("ClickFightOn"); }

  int shownLv = -1;
};

DESCRIBE("zelq.ui.cityfight.CFHouseAwardCell", CFHouseAwardCell, void, imgAward, txtTipCD, txtSpeed, txtMax, objBuilding, btn,
         OnClickAward);
DESCRIBE("zelq.ui.cityfight.CFHouseCont1", CFHouseCont1, void, resObjCell, txtNext, objNormal, txtMAX, img_ad, txt_cost, txt_cost2,
         BtnLvUp2, BtnLvUp2_1, objTimeCD, LvUpOccupy, LvUpOccupy2);
DESCRIBE("zelq.ui.cityfight.CFHouseCont2", CFHouseCont2, void, resObjCell, txt_cost2, BtnBuild, OnClickBuild);
DESCRIBE("zelq.ui.cityfight.CityFightInfoHouse", CityFightInfoHouse, SiegePanel, txt_lv2, txtTip, leftCont, cFHouseCont3, btnDispatchCont,
         Img_slider, cellHead, cFHouseCont1, cFHouseCont2, cellItemList, BtnGoFight, btnDispatch, OnClickDispatch);

}  // namespace
}  // namespace siege

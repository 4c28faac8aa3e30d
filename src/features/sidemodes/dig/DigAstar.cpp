// The mine's screen, and the popup before the fight with one of its bosses.
#include "data/heroes/Port_Formation.h"
#include "features/sidemodes/dig/DigMapManager.h"
#include "features/sidemodes/dig/Port_DigAStar.h"
#include "features/sidemodes/field/rivals.h"
#include "features/stages/trials/hub.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks.h"
#include "ui/blocks/needs.h"
#include "ui/popups/awards.h"
#include "ui/screens.h"
#include "ui/top/MainTop.h"
#include "ui/views/UIViewManager.h"

namespace sidemodes {
namespace {

// Each renew asks the server for the state, and opened then fills the screen from the shared
// userDig and starts the clock. When the week runs out, tick asks again, which leads back to
// opened.
class DigAstar : public UIViewController<> {
 public:
  Ref<DigMapManager> mapManage;
  Ref<SceneObject> contStart, objTipGetKey;
  Ref<Text> txtLayer, txtTime, txtNum, txtKey, txtNumSlide;
  Ref<ChestBar> slideBox;

  void renew() override;
  void OnClickEnter();
  void OnClickBox(int index);
  void OnClickBuyShovel() { digs()->TipBuySholvel(); }
  void OnClickCloseTipGetKey() {
    // The tip ignores taps for 1.2 seconds after it appears, counted from the moment that opened
    // notes under the same name.
    if (!tapComesTooSoon("TipDigDoorOpen", 1.2f)) show(objTipGetKey, false);
  }
  void onEnable() override { MainTop::SetMoneyTypeDic(40, true); }
  void onDisable() override {
    MainTop::SetMoneyTypeDic(40, false);
    // Stops the clock along with the screen's other timers; the next opened starts it again.
    cancelAll();
  }

 private:
  void opened();
  void showProgress();
  void tick();
  // The server time at which the week ends, set by each opened and counted down by tick.
  int64_t timeMonday = -1;
};
DESCRIBE("zelq.ui.dig.DigAstar", DigAstar, ViewController, mapManage, contStart, objTipGetKey, txtLayer, txtTime, txtNum, txtKey,
         txtNumSlide, slideBox, OnClickEnter, OnClickBox, OnClickBuyShovel, OnClickCloseTipGetKey);

void DigAstar::renew() {
  story::backLeadsToHub(*this);
  digs()->ToApiOpen({this, &DigAstar::opened});
  weakNext("OpenDigAstar");
}

// The last layer has no hatch, so it needs no key.
static bool isLastLayer() { return digs()->userDig->map >= Port_DigAStar::BaseInit()->mapMax; }

void DigAstar::opened() {
  // SetShowKey stands before the layer test, so that it runs on the last layer too. In the other
  // order && would skip it there.
  const bool wonTheKey = digs()->SetShowKey(false) && !isLastLayer(), mustEnter = digs()->userDig->enter4week == 0;
  // Called only to note the moment, so its result is dropped. It starts the pause during which the
  // tip can't be closed.
  if (wonTheKey) tapComesTooSoon("TipDigDoorOpen", 1.2f);
  show(objTipGetKey, wonTheKey);
  timeMonday = Func::GetCurDateMonday();
  digs()->OnChangeValueUser.addOnce(this, &DigAstar::showProgress);
  show(contStart, mustEnter);
  mapManage->SetData(mustEnter);
  showProgress();
  // This method runs after each reply to ToApiOpen, so the previous clock is cancelled first;
  // otherwise several would tick side by side.
  cancel(&DigAstar::tick);
  every(1, &DigAstar::tick, 0);
}

void DigAstar::showProgress() {
  const User_dig& dig = *digs()->userDig;
  setText(txtLayer, say("Dig/layer", dig.map));
  setText(txtNum, digsLeftLine(dig.free));
  // The last layer is tested first, so its text wins even if a key is held.
  setText(txtKey, say(isLastLayer() ? "Dig/lastLayer" : dig.keyMap >= 1 ? "Dig/keyHeld" : "Dig/keyWithChief"));
  std::vector<ChestBar::Step> boxes;
  for (const Ref<Base_dig_award_num> row : Base_dig_award_num::table.all()) {
    // The number of boxes so far is also the index of this row's state, so the table and numAw
    // must keep the same order. "2" means taken, and a missing state counts as not taken.
    const bool taken = boxes.size() < dig.numAw.size() && dig.numAw[boxes.size()] == "2";
    boxes.push_back({double(row->num), taken});
    // Each pass overwrites the line, so the last row's goal remains: with goals 10, 30 and 50 and
    // 12 digs it ends as "12/50".
    setText(txtNumSlide, text(dig.num) + "/" + text(row->num));
  }
  slideBox->set(dig.num, boxes);
}

void DigAstar::tick() {
  const int64_t left = timeMonday - Singleton::curServerTime();
  setText(txtTime, say("Time/endsIn", left > 0 ? Func::dateFormatDay(left) : "00:00:00"));
  if (left > 0) return;
  // The clock stops before the state is asked for, so the end of the week sends one request and
  // not one each second. The reply restarts it with a new end.
  cancel(&DigAstar::tick);
  if (UIViewManager::FindPanel("TipDigFight")) CloseUI("TipDigFight");
  OnClickCloseTipGetKey();
  digs()->ToApiOpen({this, &DigAstar::opened});
}

void DigAstar::OnClickEnter() {
  if (tapComesTooSoon("digEnter", 2) || mapManage->IsPlayingAnim()) return;
  // The start panel goes away and the entry plays only from the callback, not on the tap itself.
  digs()->ToApiEnterFirstWeek({this, [this] { show(contStart, false), mapManage->PlayEnter(); }});
}

void DigAstar::OnClickBox(int index) {
  const std::vector<std::string>& states = digs()->userDig->numAw;
  // Only the state "1" can be claimed. Other states, or none at all, fall through to a look at the
  // contents and the number of digs needed.
  if (size_t(index) < states.size() && states[size_t(index)] == "1")
    return digs()->ToApiGetBoxAward(index, {digs().get(), [](const Json& reply) { showGains(reply); }});
  const Ref<Base_dig_award_num> row = Base_dig_award_num::table.all()[size_t(index)];
  showBoxContents(row->award, say("Dig/boxAfter", row->num));
}

// Draws the boss and the bought boosts from the data it was opened with. A purchase calls UpdateUI
// again, so the damage, the count and the button's condition follow the new number.
class TipDigFight : public UIViewController<TipDigFightVO> {
 public:
  Ref<Image> bossImg;
  Ref<Text> txtType, txtProperty, txtNum, txtMoney;
  Ref<CellItemList> itemList;
  Ref<Button> btnBuy;

  void UpdateUI() override;
  void OnClickBuy();
  void OnClickFight() {
    OnClickClose();
    digs()->ToFight(boss());
  }
  void OnClickClose() { CloseUI("TipDigFight"); }

 private:
  const User_dig_map& boss() const { return *Data()->data->userData; }
  static std::string price() { return Func::MoneyItemToIcon(Port_DigAStar::BaseInit()->proUpCost, 30, "", true); }
  // With proUpMax at 10, a boost can still be bought at 9 and no longer at 10.
  bool mayBoost() const { return boss().content2 < Port_DigAStar::BaseInit()->proUpMax; }
};
DESCRIBE("zelq.ui.dig.TipDigFight", TipDigFight, UIViewController<TipDigFightVO>, bossImg, txtType, txtProperty, txtNum, txtMoney, itemList,
         btnBuy, OnClickBuy, OnClickFight, OnClickClose);

void TipDigFight::UpdateUI() {
  needs("OnClickFight", this, hasCrew);
  const Base_dig_init& settings = *Port_DigAStar::BaseInit();
  sayPrice(txtMoney, settings.proUpCost);
  // The small addition lifts a product that float rounding left just under a whole number: .1 per
  // boost and 3 boosts should read as 30, not 29.
  setText(txtProperty, say("Dig/damage", toInt(settings.proUp * float(boss().content2) * 100 + .001f)));
  setText(txtNum, say("Dig/rallied", text(boss().content2) + "/" + text(settings.proUpMax)));
  needs(btnBuy, this, [this](bool tell) { return mayBoost() || unmet(tell, "Dig/highMorale"); });
  setPicture(bossImg, Data()->data->bossPicture());
  setText(txtType, Func::ColorQuality(boss().bossName(), boss().type));
  itemList->setData(as<std::string>(boss().ContentJsonData["aw"]));
}

void TipDigFight::OnClickBuy() {
  // Nothing is sent until the player has answered the question below, and the redraw waits for the
  // server's reply.
  const auto buy = [this] { digs()->ToApiGuWu(boss().sortId, {this, [this] { tip()->ViewSys(say("Dig/moraleRose")), UpdateUI(); }}); };
  tip()->ViewAnswer(say("Dig/askMorale", price() + " "), {this, buy});
}

}  // namespace
}  // namespace sidemodes

// The escort screen: the player's caravan with its guards, and the robbers' road.
#include "data/heroes/PetPort.h"
#include "data/heroes/Port_Formation.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/sidemodes/escort/panels.h"
#include "features/sidemodes/field/rivals.h"
#include "features/stages/trials/attempts.h"
#include "features/stages/trials/hub.h"
#include "net/refusal.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "ui/blocks/needs.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"

namespace sidemodes {
namespace {

// The page has two tabs, the player's own caravan and the robbers' road, and a third panel that
// takes the place of both while a journey or a chosen target is shown. Dart.init brings the data
// when the page opens or is renewed; later changes arrive through the events of the two ports. The
// panels don't know the page: they report through callbacks set in OnBeforeShow.
class EscortController : public UIViewController<> {
 public:
  Ref<SceneObject> cont, infoPanel1, parent;
  Ref<TabController> tabs;
  Ref<Box> yard, obj_House;
  Ref<EscortPanelTwo> infoPanel2;
  Ref<EscortPanelThree> infoPanel3;
  std::vector<Ref<HeroModel>> escortmodels;
  Ref<CellItemList> cellItemList;
  Ref<Text> txt_vipLv, txt_vipLvName, txtFightMy, txtCDTime, txtLeftTimes, txtJtimes;
  Ref<Button> btnAdd, btnAdd2, btnGo, btnGetAward;

  void OnBeforeShow() override;
  void renew() override { api(this, "Dart.init", {}, &EscortController::UpdateUI); }
  void OnClickTab(int index) { index ? OnClickBtnTwo() : OnClickBtnOne(); }
  void OnClickGo();
  void OnClickBtnGetAward();
  void OnClickBtnAddNum() { story::offerAttempts(escortsOnSale()); }
  void OnClickBtnAdd_JNum() { story::offerAttempts(robberiesOnSale()); }
  void OnClickRules() { OpenUI("EscortInfoTip", {.parent = container(Layer::Front)}); }
  void onStart() override {
    underlay<Road>(*yard);
    needs(btnGo, this, &EscortController::maySetOut);
    // While there is no caravan record the need counts as met, because the offer would have to
    // read that record.
    needs(btnAdd, this, [this](bool tell) { return !escorts()->u_Dart || story::sellsAttempts(escortsOnSale(), tell); });
    needs(btnAdd2, this, [this](bool tell) { return !escorts()->u_Dart || story::sellsAttempts(robberiesOnSale(), tell); });
  }

 private:
  static const User_dart& record() { return *escorts()->u_Dart; }
  static const Base_vip& rights() { return *VipPort::GetCurrLvBase(); }
  // With a right to 3 escorts and 1 used, 2 are left; a lower right than the number used gives 0,
  // not a negative count.
  static int escortsLeft() { return std::max(0, rights().dart_haul_num - record().haul_num); }
  bool maySetOut(bool tell) const;
  story::AttemptOffer escortsOnSale() { return onSale(23, &User_dart::buy_haul_num, escortsLeft(), "Purse/moreCaravans"); }
  story::AttemptOffer robberiesOnSale() {
    return onSale(24, &User_dart::buy_robber_num, escorts()->robberiesLeft(), "Purse/moreRobberies");
  }
  story::AttemptOffer onSale(int costType, int User_dart::*bought, int left, TextId title);
  void OnClickBtnOne();
  void OnClickBtnTwo();
  void lookAlongRoad();
  void UpdateUI();
  void UpdataText();
  void changeValueUser();
  void SetMyModel();
  void showJourney(const Ref<EscortOtherDataVo>& target);
};
DESCRIBE("zelq.ui.escort.EscortController", EscortController, ViewController, cont, tabs, infoPanel1, parent, yard, obj_House, infoPanel2,
         infoPanel3, escortmodels, cellItemList, txt_vipLv, txt_vipLvName, txtFightMy, txtCDTime, txtLeftTimes, txtJtimes, btnAdd, btnAdd2,
         btnGo, btnGetAward, OnClickTab, OnClickGo, OnClickBtnGetAward, OnClickBtnAddNum, OnClickBtnAdd_JNum, OnClickRules);

void EscortController::OnBeforeShow() {
  story::backLeadsToHub(*this);
  port<UserPort>()->onValueChanged.addOnce(this, &EscortController::changeValueUser);
  escorts()->OnValueChanged.addOnce(this, &EscortController::UpdataText);
  infoPanel2->chosen = {this, &EscortController::showJourney};
  infoPanel2->emptied = {this, &EscortController::lookAlongRoad};
  infoPanel3->closed = {this, [this] { show(cont, true); }};
  infoPanel3->arrived = {this, &EscortController::OnClickBtnGetAward};
  infoPanel3->missed = {this, &EscortController::lookAlongRoad};
  // A VIP level without the right to buy attempts doesn't get the button at all.
  show(btnAdd, rights().dart_buy_haul_num > 0);
  show(btnAdd2, rights().dart_buy_robber_num > 0);
  api(this, "Dart.init", {}, [this](const Json& reply) {
    // The leaders must be stored before a journey is shown, since the panel looks them up by uid
    // when one blocks the way.
    if (reply.has("other_encounter")) escorts()->SetEncounter(reply["other_encounter"]);
    UpdateUI();
    // The flag is cleared as it is read, so only the first opening after a robbery leads to the
    // road. It goes before a caravan under way, which would otherwise open its journey.
    if (std::exchange(escorts()->comesFromRoad, false)) {
      tabs->OnSwitchTab(1);
      OnClickTab(1);
    } else if (record().schedule == Port_dart::travelling) {
      showJourney(nullptr);
    }
  });
}

void EscortController::UpdateUI() {
  setText(txt_vipLv, say("Vip/mark") + text(VipPort::VipLv()));
  // A VIP level without its own row in the table leaves the cart and its description as they are.
  if (const Ref<Base_dart> kind = Port_dart::ownKind()) {
    cartIn(*obj_House, kind->quality);
    setText(txt_vipLvName, kind->info);
  }
  UpdataText();
  changeValueUser();  // the heroes may be stronger by now
}

void EscortController::UpdataText() {
  cellItemList->setData(escorts()->ownLoad());
  // Attempts bought yesterday may be left, but today's total doesn't include them.
  const auto outOf = [](TextId text, int left, int today) { return say(text, left, std::max(left, today)); };
  // With 3 left and a total of 2 for today, the text says 3 of 3 instead of 3 of 2.
  setText(txtLeftTimes, outOf("Escort/escortsLeft", escortsLeft(), rights().dart_haul_num + record().buy_haul_num));
  setText(txtJtimes, outOf("Escort/robberiesLeft", escorts()->robberiesLeft(), rights().dart_robber_num + record().buy_robber_num));
  // Exactly one of the two buttons is shown: a caravan that has arrived must be cleared by taking
  // its award before the next can go.
  show(btnGo, record().schedule != Port_dart::arrived);
  show(btnGetAward, record().schedule == Port_dart::arrived);
  const bool isTravelling = record().schedule == Port_dart::travelling;
  setText(btnGo->label, say(isTravelling ? "Escort/toCaravan" : "Escort/setOut"));
  if (isTravelling) {
    // A countdown still running would write over the text set next.
    stopCountdown(txtCDTime);
    return setText(txtCDTime, say("Escort/travels"));
  }
  // waiting_time is a moment in server time, not a duration; maySetOut compares it with the same
  // clock.
  countdown(txtCDTime, record().waiting_time, renewsPage,
            [](int64_t left) { return left < 1 ? "" : say("Popups/againIn", Func::dateFormat("h:m:s", left)); });
}

// Runs on each change of the player's data, but sends the power only if it differs from the one
// last sent. That starts at -1, so even a power of 0 is sent once.
void EscortController::changeValueUser() {
  const int power = User_pet::UserDartPower();
  // The new power is noted before the server has taken it. If the call fails, the 0 makes the next
  // comparison differ, and the power is sent again.
  const OrElse tellNextTime{this, [] { escorts()->fightDart = 0; }};
  if (std::exchange(escorts()->fightDart, power) != power) api(this, "Fight.UpdateDartFight", {{"dartFight", text(power)}}, [] {});
  SetMyModel();
}

void EscortController::SetMyModel() {
  setText(txtFightMy, shortNumber(User_pet::UserDartPower()));
  showOwnGuards(escortmodels);
  heroes::CarWithCrew::in(parent)->CreateTowerHaveHero();
}

// A null target means the player's own caravan. The rest of the page stays hidden until the panel
// calls closed.
void EscortController::showJourney(const Ref<EscortOtherDataVo>& target) {
  show(cont, false);
  show(infoPanel3, true);
  infoPanel3->SetData(target);
}

// Tells whether the button may be used; with tell set, the player also hears the first need that
// is unmet. The checks stop there, so two messages don't come at once.
bool EscortController::maySetOut(bool tell) const {
  // With a caravan on its way the button only opens the journey, which needs neither rested horses
  // nor an attempt.
  if (!escorts()->u_Dart || record().schedule == Port_dart::travelling) return true;
  if (record().waiting_time >= Singleton::curServerTime()) return unmet(tell, "Escort/horsesRest");
  return (escortsLeft() > 0 || unmet(tell, "Escort/noneLeft")) && hasCrew(tell);
}

void EscortController::OnClickGo() {
  if (record().schedule == Port_dart::travelling) return showJourney(nullptr);
  if (!Port_dart::ownKind()) return;
  api(this, "Dart.toteStart", {{"did", Port_dart::ownKind()->id}}, [this](const Json& reply) {
    // As on opening, the leaders go in before the panel that looks them up.
    if (reply.has("other_encounter")) escorts()->SetEncounter(reply["other_encounter"]);
    showJourney(nullptr);
  });
}

// Reached both from the button and from the journey panel, when the caravan gets to its end with
// the panel open.
void EscortController::OnClickBtnGetAward() {
  api(escorts().get(), "Dart.getAward", {{"did", record().did}}, [](const Json& reply) { showGains(reply); });
}

// Builds the offer for either kind of attempt; the member pointer selects which count of purchases
// it reads. That count is passed as a function, so it is read from the current record whenever the
// offer asks for it.
story::AttemptOffer EscortController::onSale(int costType, int User_dart::*bought, int left, TextId title) {
  return {.costType = costType,
          .bought = [bought] { return record().*bought; },
          .hasAttempts = left > 0,
          .onSuccess = {this, &EscortController::UpdataText},
          .title = title};
}

void EscortController::OnClickBtnOne() {
  MainTopBtn::setTitleName("Escort", say("Escort/title"));
  show(infoPanel1, true);
  show(infoPanel2, false);
}

void EscortController::OnClickBtnTwo() {
  // A tap on the tab that is already open doesn't fetch another list.
  if (!infoPanel2->object().activeSelf()) lookAlongRoad();
}

// Fetches caravans and only then switches the panels, so the old view stays until there is
// something to show. It also serves to refill the road when it is empty or a chosen caravan was
// missed.
void EscortController::lookAlongRoad() {
  api(this, "Dart.matchDataAotu", {}, [this](const Json& reply) {
    MainTopBtn::setTitleName("Escort", say("Escort/robbersRoad"));
    show(infoPanel1, false);
    show(infoPanel2, true);
    infoPanel2->Setdata(Port_dart::inLanes(reply["user_dart_robber"]));
  });
}

class EscortInfoTip : public UIViewController<> {
 public:
  Ref<CellItemList> cellItemList;

  // Shows what the player's present VIP level would carry, even if a caravan with another load is
  // on its way.
  void OnBeforeShow() override { cellItemList->setData(Port_dart::ownKind() ? Port_dart::ownKind()->award : ""); }
  void OnClickClose() { CloseUI("EscortInfoTip"); }
};
DESCRIBE("zelq.ui.escort.EscortInfoTip", EscortInfoTip, ViewController, cellItemList, OnClickClose);

}  // namespace
}  // namespace sidemodes

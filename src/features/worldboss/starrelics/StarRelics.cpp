// The player's wagon among the star relics: its time, its finds, and the fight for the next stage.
#include "data/columns.h"
#include "data/heroes/Port_Formation.h"
#include "features/heroes/lineup/CarWithCrew.h"
#include "features/worldboss/starrelics/Port_HangupCopy.h"
#include "features/worldboss/starrelics/TipRankGet_InfoAward.h"
#include "services/Language.h"
#include "services/Singleton.h"
#include "stage/persons/PersonModel.h"
#include "ui/blocks.h"
#include "ui/popups/pieces.h"
#include "ui/screens.h"
#include "ui/top/MainTopBtn.h"
#include "ui/views/renewal.h"

using namespace relics;

namespace {

// Sells the finds of the next hours, without the wait.
class StarRelicsTip : public Component {
 public:
  Ref<Text> txtInfo;
  Ref<CostLine> txtCost;
  Ref<SceneObject> objTip;
  Ref<Button> btnEnter;

  // The popup doesn't send the purchase itself; it calls what it was given here, so Show() must
  // come before OnClickEnter().
  void Show(Callback<> buy);
  void OnClickEnter();
  void OnClickClose() { object().setActive(false); }

 private:
  void UpdateUI();
  Callback<> CB_Buy;
};

class StarRelics : public ViewController {
 public:
  Ref<SceneObject> tfomParent, objNoAward, objAwardHalf, objAwardFull, cellItemListCont;
  Ref<Text> txtPass, txtName, txtTime, txtGold;
  Ref<Slider> hold;
  Ref<Button> btnGet, btnFight;
  Ref<StarRelicsTip> tipSpeed;

  void onStart() override;
  void renew() override;
  void OnBeforeHide() override { port<Port_HangupCopy>()->OnChangeValueUser.removeAll(this); }

  void OnClickGetAward();
  void OnClickSpeedTime();
  void OnClickOpenMissionAward();
  void OnClickFight();

 private:
  void CreateMyCar();
  void CB_ApiOpen();
  void UpdateUI();
  void UpdataTime();
  void UpdateItem();
  void ToApiGetMissionAward();
  Ref<Base_hangupcopy> baseCopy;  // null: not known yet, and no button does anything
  int64_t minuteShown = 0;        // the minute in which the finds were last drawn
};

TipRankGet_InfoAward_OpenVo::Rows CreatListData() {
  TipRankGet_InfoAward_OpenVo::Rows rows;
  // The table may hold stages beyond cidMax; they get no row.
  const int last = Port_HangupCopy::BaseInit()->cidMax;
  for (const Ref<Base_hangupcopy> stage : Port_HangupCopy::ListBase()) {
    // Stages without a prize are left out. The break after this expects the table sorted by id,
    // since the first stage past the limit ends the list.
    if (stage->awardsStep.empty()) continue;
    if (stage->id > last) break;
    const auto row = make<TipRankGet_InfoAwardCell_VO>();
    row->award = stage->awardsStep;
    row->name = say("Relics/winStage", stage->id);
    row->status = port<Port_HangupCopy>()->stateOfStep(stage->id);
    row->progress = say("Popups/progress", row->status == Port_HangupCopy::unearned ? "0/1" : "1/1");
    rows.add(row);
  }
  return rows;
}

}  // namespace

DESCRIBE("zelq.ui.starrelics.StarRelicsTip", StarRelicsTip, void, txtInfo, txtCost, objTip, btnEnter, OnClickEnter, OnClickClose);
DESCRIBE("zelq.ui.starrelics.StarRelics", StarRelics, ViewController, tfomParent, txtPass, txtName, txtGold, txtTime, hold, objNoAward,
         objAwardHalf, objAwardFull, cellItemListCont, btnGet, btnFight, tipSpeed, OnClickGetAward, OnClickSpeedTime,
         OnClickOpenMissionAward, OnClickFight);

// --- the quick award

void StarRelicsTip::Show(Callback<> buy) {
  CB_Buy = std::move(buy);
  // A renewal while the popup is open asks the server again, so price and remaining awards are
  // redrawn from fresh data.
  renewBy(*this, {this, [this] { Port_HangupCopy::ToApiOpen({this, &StarRelicsTip::UpdateUI}); }});
  object().setActive(true);
  UpdateUI();
}

void StarRelicsTip::UpdateUI() {
  const Ref<Port_HangupCopy> relics = port<Port_HangupCopy>();
  setText(txtInfo, say("Relics/askHours", Port_HangupCopy::BaseInit()->time4awardsQuick));
  // Beyond the last price step GetBaseAwCostByNum() would still return the last price, so the line
  // is emptied when no quick award is left. The button then gives way to objTip.
  txtCost->set(relics->hasQuickAwardsLeft() ? relics->GetBaseAwCostByNum() : "");
  show(btnEnter, relics->hasQuickAwardsLeft());
  needs(btnEnter, txtCost.get(), &CostLine::canPay);
  show(objTip, !relics->hasQuickAwardsLeft());
}

void StarRelicsTip::OnClickEnter() {
  CB_Buy();
  OnClickClose();
}

// --- the screen

void StarRelics::onStart() {
  CreateMyCar();
  // Starts before the server has answered; UpdataTime() does nothing until baseCopy is known.
  every(1, &StarRelics::UpdataTime, 0);
}

void StarRelics::renew() {
  needs(btnFight, this, hasCrew);
  needs("OnClickSpeedTime", this, [this](bool tell) {
    const Port_HangupCopy& relics = *port<Port_HangupCopy>();
    // baseCopy is tested first because it is set only from existing userData, which this line goes
    // on to read.
    if (baseCopy && relics.userData->timeStart == 0) return unmet(tell, "Relics/notBegun");
    return tell || !baseCopy || relics.hasQuickAwardsLeft();  // a tap always opens the popup, which says if none are left
  });
  Port_HangupCopy::ToApiOpen({this, &StarRelics::CB_ApiOpen});
}

void StarRelics::CreateMyCar() {
  const Ref<heroes::CarWithCrew> car = heroes::CarWithCrew::in(tfomParent);
  // Set before the car is created, so that it is in place whenever loading finishes. The model is
  // looked up only then, as it doesn't exist yet at this point.
  car->onComplete = {this, [this] {
                       if (const Ref<PersonModel> model = tfomParent->getBelow<PersonModel>()) model->SetAction("Run");
                     }};
  car->CreateTowerHaveHero();
}

void StarRelics::CB_ApiOpen() {
  weakNext("OpenStarRelics");
  // Runs after each renewal, while OnBeforeHide() removes the listener again. The direct call
  // below draws the data that came before the listener was added.
  port<Port_HangupCopy>()->OnChangeValueUser.addOnce(this, &StarRelics::UpdateUI);
  UpdateUI();
}

void StarRelics::UpdateUI() {
  const Ref<User_hangupcopy> mine = port<Port_HangupCopy>()->userData;
  // Everything else on this screen takes a null baseCopy as "not ready", so it is set before
  // anything is drawn.
  baseCopy = mine ? Port_HangupCopy::GetBaseByCID(mine->cid) : nullptr;
  if (!baseCopy) return;
  const Ref<Base_hangupcopy_init> rules = Port_HangupCopy::BaseInit();
  setText(txtPass, say("Relics/stage", baseCopy->id));
  setText(txtName, baseCopy->name);
  std::vector<std::string> rates;
  for (const std::string& entry : split(baseCopy->awardsMinute))
    rates.push_back(Func::MoneyItem2Icon(entry, 30) + say("Relics/perMinutes", countOfEntry(entry), rules->ratetime));
  setText(txtGold, mine->timeStart == 0 ? "" : join(rates, "  "));
  // Below the last stage there is always a next fight; on the last one only until it is won. With
  // a cidMax of 50, stage 49 shows the button, and stage 50 hides it once isPass is 1.
  show(btnFight, baseCopy->id < rules->cidMax || (baseCopy->id == rules->cidMax && mine->isPass != 1));
  // Called directly, because UpdataTime() redraws the finds only when the minute changes, and
  // collecting or a new stage can change them within the same minute.
  UpdateItem();
  UpdataTime();
}

void StarRelics::UpdataTime() {
  if (!baseCopy) return;
  const Ref<Port_HangupCopy> relics = port<Port_HangupCopy>();
  const int64_t began = relics->userData->timeStart, maxSecond = Port_HangupCopy::BaseInit()->timeMax * 3600;
  // Counts from the start of gathering and stops at the limit: with a timeMax of 8, nine hours
  // give 28800. The lower bound covers a start slightly ahead of the server clock.
  const int64_t elapsed = began == 0 ? 0 : std::clamp<int64_t>(Singleton::curServerTime() - began, 0, maxSecond);
  setText(txtTime, say("Relics/gathering", began == 0 ? "--:--:--" : Func::dateFormat("xx:xx:xx", elapsed)));
  setPart(hold, float(elapsed) / float(maxSecond));
  // An exact comparison is enough, since the clamp above ends precisely on maxSecond.
  show(objAwardFull, elapsed == maxSecond);
  sparkle(btnGet, elapsed == maxSecond);
  // Unlike the bar, this counts from the last save, just as pendingAward() does. The finds are
  // rebuilt only when this minute changes, not on each tick.
  const int64_t minute = began == 0 ? 0 : relics->secondsSinceSaved() / 60;
  if (minute == minuteShown) return;
  minuteShown = minute;
  UpdateItem();
}

void StarRelics::UpdateItem() {
  // Reads userData without a test, so both callers check baseCopy first. An empty text means
  // nothing to collect: the list and the button disappear.
  const std::string pending = port<Port_HangupCopy>()->pendingAward();
  show(objNoAward, pending.empty());
  show(objAwardHalf, !pending.empty());
  show(cellItemListCont, !pending.empty());
  show(btnGet, !pending.empty());
  showAwards(cellItemListCont, pending);
}

// --- buttons

void StarRelics::OnClickGetAward() {
  if (baseCopy) Port_HangupCopy::ToApiGetAward({this, [](const Json& reply) { showGained(reply); }});
}

void StarRelics::OnClickSpeedTime() {
  // The tap only opens the popup; the request goes out when the player confirms there.
  if (baseCopy) tipSpeed->Show({this, [this] { Port_HangupCopy::ToApiSpeedAward({this, [](const Json& reply) { showGained(reply); }}); }});
}

void StarRelics::OnClickOpenMissionAward() {
  if (!baseCopy) return;
  const auto steps = make<TipRankGet_InfoAward_OpenVo>();
  steps->title = say("Relics/stagePrizes");
  // The rows are a snapshot of the current states, which is why they have to be built anew after
  // prizes are collected.
  steps->listData = CreatListData();
  steps->CB_GetAward = {this, &StarRelics::ToApiGetMissionAward};
  OpenUI("TipRankGet_InfoAward", {.parent = container(Layer::FrontTop), .data = steps, .isAdd = true});
}

// Collects all earned prizes, whichever row was pressed.
void StarRelics::ToApiGetMissionAward() {
  const auto collected = [](const Json& reply) {
    showGained(reply);
    // The popup is still open at this point, so it is handed new rows in which the collected
    // prizes have changed state.
    TipRankGet_InfoAward_OpenVo::onRowsChanged(CreatListData());
  };
  Port_HangupCopy::ToApiMissionAward({this, collected});
}

void StarRelics::OnClickFight() {
  if (!baseCopy) return;
  weakNext("StarRelicsFight");
  // ToFight() looks up the stage again from userData and does nothing while a battle is already
  // loading, so a second tap has no effect.
  port<Port_HangupCopy>()->ToFight();
}

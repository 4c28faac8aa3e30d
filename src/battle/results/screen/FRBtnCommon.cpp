/*
 * Shows the buttons of a result and turns presses and keys into the ways out of it. The shared
 * state is listBtnData, which ties buttons to what they currently do; showing, gilding and
 * pressing all go by it. Init starts a countdown, Reset stops it, and ViewBtn replaces the whole
 * list by a set from ConfigBtn, ADConfigBtn or ADOver. Clicks and keys both end in OnClick, which
 * usually closes the frame and hands the state to FightResult.
 */
#include "battle/results/screen/FRBtnCommon.h"

#include "battle/results/questions.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "battle/session/neighbours.h"
#include "data/player/UserPort.h"
#include "data/stats/Property.h"
#include "engine/interface/screen.h"
#include "services/Language.h"
#include "ui/blocks/needs.h"
#include "ui/cells/CommonCellData.h"
#include "ui/touch/TouchControl.h"
#include "ui/views/HearsBack.h"
#include "ui/views/shell.h"

DESCRIBE("M.Battle.UI.FRBtnCommon", FRBtnCommon, void, btnStats, btnLeft, btnMiddleLeft, btnMiddleRight, btnRight, imgBoxBox);

void FRBtnCommon::onCreate() {
  for (const Ref<Button>& button : {btnStats, btnLeft, btnMiddleLeft, btnMiddleRight, btnRight}) {
    button->onClick.add(this, [this, button] { OnClick(button); });
    // Looks the entry up at each call, because the list changes while the buttons stay the same. A
    // button without an entry passes this check, but OnClick ignores it.
    needs(button, this, [this, button](bool tell) {
      const auto data = std::ranges::find(listBtnData, button, &BtnData::btn);
      return data == listBtnData.end() || MayPress(*data, tell);
    });
  }
  btnRight->object().name = "R1";  // names that the guides use
  btnMiddleRight->object().name = "Y2";
  HideButtons();
  screen.onKey.add(this, &FRBtnCommon::onKey);
  onBackKey(object(), {this, &FRBtnCommon::onKeyDownEsc});
}

bool FRBtnCommon::MayPress(const BtnData& data, bool tell) { return !data.grey && FightResult::MayFight(data.state, tell); }

void FRBtnCommon::HideButtons() {
  for (const Ref<Button>& button : {btnLeft, btnMiddleLeft, btnMiddleRight, btnRight}) show(button, false);
}

void FRBtnCommon::Init(const Ref<FightEndVo>& record) {
  vo = record;
  listBtnData = {{btnStats, ResultBtnState::Stats}};
  run(NextSecond());
}

Routine FRBtnCommon::NextSecond() {
  if (frBase->hideBtn) co_await seconds(1);
  listBtnData.push_back({btnRight, ResultBtnState::ToTownNoData, true});
  ViewOnceBtn(listBtnData.back());
  // Counts from 10 down to 0, so the button stays locked for 11 seconds. The label is written
  // after ViewOnceBtn, which sets the state's name; the same call after the loop brings that name
  // back.
  for (int left = TIME_HOLD; left >= 0; --left) {
    setText(btnRight->label, say("Result/secondsLeft", left));
    co_await seconds(1);
  }
  listBtnData.back().grey = false;
  ViewOnceBtn(listBtnData.back());
  GildMainButton();
  frBase->RaiseBar();
}

void FRBtnCommon::Reset(const Ref<FightEndVo>& record) {
  vo = record;
  // The countdown works on the last entry of the list, so it must stop before the list is
  // replaced.
  stopRoutines();
  if (frBase->hideBtn) HideButtons();
  else ResetBtn();
}

// --- showing buttons

void FRBtnCommon::ViewBtn(Buttons buttons) {
  stopRoutines();
  HideButtons();
  listBtnData = std::move(buttons);
  for (const BtnData& data : listBtnData) ViewOnceBtn(data);
  // Added after the loop, so that the button of the statistics keeps its place and label.
  listBtnData.insert(listBtnData.begin(), {btnStats, ResultBtnState::Stats});
  GildMainButton();
  ViewTip();
}

static bool watchesAd(const BtnData& data) { return data.state == ResultBtnState::ShowAD || data.state == ResultBtnState::GetDownAD; }

void FRBtnCommon::ViewOnceBtn(const BtnData& data) {
  SceneObject& button = data.btn->object();
  // Moving each button to the end puts them in the order of the list: with btnRight before
  // btnMiddleLeft in the list, btnRight stands first.
  button.setIndex(int(button.parent()->children().size()) - 1);
  button.setActive(data.isShow);
  setText(data.btn->label, GetButtonName(data.state));
  if (!imgBoxBox || !imgBoxBox->object().below(button)) return;
  const bool pictured =
      watchesAd(data) && GameInfo::outcome().adInfo && GameInfo::outcome().adInfo->pic != "-1" && !GameInfo::outcome().adInfo->pic.empty();
  show(imgBoxBox, pictured);
  if (pictured) setPicture(imgBoxBox, CommonCellData(Any(GameInfo::outcome().adInfo->pic + ":1")).picture());
}

// Makes one button golden: the last that can be pressed. It is never an advertisement, and the town only if there is no other.
void FRBtnCommon::GildMainButton() {
  Ref<Button> main;
  for (const BtnData& data : listBtnData) {
    data.btn->kind = "plain";
    if (!data.isShow || data.btn == btnStats || watchesAd(data) || !MayPress(data, false)) continue;
    // With collecting, an advertisement and the next stage in the list, the next stage turns gold.
    // With a way back followed by the town, the way back stays gold.
    if (!main || data.state != ResultBtnState::ToTown) main = data.btn;
  }
  if (main) main->kind = "gold";
}

void FRBtnCommon::ViewTip() {
  constexpr int arenaGuide = 0, stepsLeft = 2;
  const Ref<FightStartArena> arena = GameInfo::kind().as<FightStartArena>();
  if (!arena || !arena->isWeakTip) return;
  if (!port<UserPort>()->GetWeakByID(arenaGuide)) loadedPlayer()->WeakArr.emplace_back(arenaGuide, stepsLeft);
  guideAfterArena(&object());
}

// Goes by the button itself and not by isShow, so it also passes over buttons that HideButtons has
// hidden since.
FRBtnCommon::Buttons::iterator FRBtnCommon::FindShown(ResultBtnState state) {
  return std::ranges::find_if(listBtnData, [&](const BtnData& data) { return data.state == state && data.btn->object().activeSelf(); });
}

void FRBtnCommon::SubBtn(ResultBtnState state) {
  const auto found = FindShown(state);
  if (found == listBtnData.end()) return;
  show(found->btn, false);
  listBtnData.erase(found);
}

void FRBtnCommon::RemakeNameBtn(ResultBtnState state, const std::string& newName) {
  if (const auto found = FindShown(state); found != listBtnData.end()) setText(found->btn->label, newName);
}

// --- pressing buttons

void FRBtnCommon::onKey(std::string key) {
  if (key == "enter") onKeyDownEnter();
  if (key == "space") onKeyDownSpace();
}

// Presses the first button that leads out, and the town's only if there is no other.
void FRBtnCommon::onKeyDownEsc() {
  Ref<Button> out;
  for (const BtnData& data : listBtnData) {
    if (data.btn == btnStats || !data.btn->object().active() || watchesAd(data)) continue;
    const bool toTown = data.state == ResultBtnState::ToTown || data.state == ResultBtnState::ToTownNoData;
    // With the town listed before the way back, the town is taken first and then replaced by the
    // way back, where the loop stops.
    if (!out || !toTown) out = data.btn;
    if (!toTown) break;
  }
  if (out) PressByKey(out);
}

void FRBtnCommon::PressByKey(const Ref<Button>& button) {
  if (canPress(button)) OnClick(button);
}

void FRBtnCommon::OnClick(const Ref<Button>& button) {
  constexpr double betweenPresses = 2;
  const auto found = std::ranges::find(listBtnData, button, &BtnData::btn);
  if (!isCanClickFight || found == listBtnData.end()) return;

  // A copy, because the calls below may replace listBtnData and leave the iterator invalid.
  const BtnData pressed = *found;
  if (pressed.state == ResultBtnState::Stats) return hud().ShowGameDataStatsUI(true);  // a look at them doesn't block the next press
  isCanClickFight = false;
  after(
      betweenPresses, [this] { isCanClickFight = true; }, Clock::real);  // game time may be stopped
  // These two states are left to derived bars. They skip MayPress, and the frame isn't closed
  // here.
  if (pressed.state == ResultBtnState::ToEnterFightUI) return ToEnterFightUI();
  if (pressed.state == ResultBtnState::ToNextFight) return ToNextFight();
  // A refused press has already started the pause between presses too.
  if (!MayPress(pressed, false)) return FightResult::TipInGrey(pressed);
  weakNext("FightNextBtn");
  teachNext("FightGoOn");
  frBase->Close();
  FightResult::OnResultBtn(this, pressed.state);
}

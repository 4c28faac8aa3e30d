// Which buttons each kind of fight has.
#include "battle/results/endings.h"
#include "battle/results/panels/FEVictoryCommon.h"
#include "battle/results/questions.h"
#include "battle/results/screen/FRBtnCommon.h"
#include "battle/session/GameInfo.h"
#include "battle/session/launch.h"
#include "data/OpenFunc.h"
#include "data/stages/Port_copy.h"
#include "data/stages/idle.h"
#include "engine/io/prefs.h"
#include "services/Language.h"

static bool hasWon() { return GameInfo::hasWon(); }

// --- story stages

// Saves the functions that this stage has opened. The town announces them when the player is back.
static void rememberOpenedFunctions(int cid) {
  constexpr int byStage = 4;
  // Starts from the saved list, so functions noted after earlier stages stay in it, and one that
  // is already there isn't added twice.
  std::vector<std::string> opened = split(prefs().get(OpenFunc::announcementKey()));
  for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
    if (row->mid == cid && row->openType == byStage && row->tip() == 1 && !std::ranges::count(opened, text(row->typeID)))
      opened.push_back(text(row->typeID));
  prefs().set(OpenFunc::announcementKey(), join(opened));
}

// Returns whether the next stage is offered. It isn't if something has opened that the player should see first.
static bool mayGoOnAfter(const FightStartCommon& fight) {
  const Ref<Port_copy> stages = port<Port_copy>();
  // What the stage itself opens counts only while fight.isPass is false, so winning a passed stage
  // again isn't held back by it.
  if (!fight.nextPass || stages->hasOpenFunc(fight.oldLv) || (!fight.isPass && stages->hasOpenFuncCid(fight.id, true))) return false;
  const Ref<User_copy> stage = stages->GetSection(fight.id);
  if (!stage || stage->isPass == fight.isPass) return true;
  const std::vector<int> allowed = listOf<int>(Json(stage->baseData()->btnStatus));
  // Only a list of exactly four numbers can refuse: 1,1,0,1 does, because its third number isn't
  // 1, while 1,1,1,1 or a list of another length allows the next stage.
  return allowed.size() != 4 || allowed[2] == 1;
}

FRBtnCommon::Buttons FRBtnCommon::Stage() const {
  Buttons buttons = CollectOr(ResultBtnState::ToCopy, true);
  if (!hasWon()) return buttons;
  const FightStartCommon& fight = *GameInfo::kind().as<FightStartCommon>();
  if (!fight.isPass && port<Port_copy>()->hasOpenFuncCid(fight.id, false)) rememberOpenedFunctions(fight.id);
  // Added last, so GildMainButton prefers it to the button to collect.
  if (mayGoOnAfter(fight)) buttons.push_back({btnMiddleRight, ResultBtnState::NextCopy});
  return buttons;
}

// --- all kinds

FRBtnCommon::Buttons FRBtnCommon::CollectOr(ResultBtnState back, bool offersAd) const {
  // The way back is listed only when there are no awards. Otherwise collecting takes its place,
  // followed by the advertisement if one is open.
  if (!GameInfo::outcome().hasAddWards) return {{btnRight, back}};
  Buttons buttons{{btnRight, ResultBtnState::GetDownNoAD}};
  if (offersAd && FightResult::IsOfferOpen()) buttons.push_back({btnMiddleLeft, ResultBtnState::GetDownAD});
  return buttons;
}

static ResultBtnState back() { return Ending::present().back; }

FRBtnCommon::Buttons FRBtnCommon::Collect() const { return CollectOr(back(), false); }
FRBtnCommon::Buttons FRBtnCommon::CollectMore() const { return CollectOr(back(), hasWon()); }
// Here and in BackAndTown the town is listed first, so it also stands first on the screen. The
// sets differ in the buttons used, and so in the keys: Enter presses btnLeft, which leads back
// here and to town there.
FRBtnCommon::Buttons FRBtnCommon::TownAndBack() const { return {{btnMiddleLeft, ResultBtnState::ToTown}, {btnLeft, back()}}; }
FRBtnCommon::Buttons FRBtnCommon::BackAndTown() const { return {{btnLeft, ResultBtnState::ToTown}, {btnMiddleLeft, back()}}; }
FRBtnCommon::Buttons FRBtnCommon::Back() const { return {{btnLeft, back()}}; }
// On btnRight, so Space presses it; the button of Back is btnLeft, which answers to Enter.
FRBtnCommon::Buttons FRBtnCommon::Endless() const { return {{btnRight, back()}}; }
FRBtnCommon::Buttons FRBtnCommon::Helper() const { return {{btnRight, ResultBtnState::ToTown}, {btnLeft, back()}}; }
FRBtnCommon::Buttons FRBtnCommon::Escort() const { return {{btnLeft, ResultBtnState::ToTownNoData}, {btnMiddleLeft, back()}}; }

FRBtnCommon::Buttons FRBtnCommon::SideStory() const {
  const bool goesOn = hasWon() && GameInfo::kind().as<FightStartGaiden>()->nextPass != 0;
  // The last entry is always listed, but its button is hidden after a defeat or when nextPass is
  // 0.
  return {{btnLeft, back()}, {btnMiddleLeft, ResultBtnState::GaidenReFight}, {btnRight, ResultBtnState::GaidenNextCopy, false, goesOn}};
}

FRBtnCommon::Buttons FRBtnCommon::Team() const {
  // After a victory both buttons are hidden, which leaves the statistics.
  return {{btnLeft, ResultBtnState::ToTown, false, !hasWon()}, {btnMiddleLeft, back(), false, !hasWon()}};
}

FRBtnCommon::Buttons FRBtnCommon::Tower() const {
  if (!hasWon()) return {{btnLeft, back()}, {btnMiddleLeft, ResultBtnState::ToTown}};
  // After a victory there is no button to town, and NextTower is hidden when no layer follows.
  return {{btnLeft, back()}, {btnMiddleLeft, ResultBtnState::NextTower, false, towerHasNextLayer()}};
}

FRBtnCommon::Buttons FRBtnCommon::Armoury() const {
  return {{btnMiddleLeft, back()}, {btnRight, ResultBtnState::NextEquipTower, false, hasWon() && equipTowerGoesOn()}};
}

FRBtnCommon::Buttons FRBtnCommon::ConfigBtn() {
  // A pointer to one of the sets above. If the present ending names none, the way back is the one
  // button.
  const auto buttons = Ending::present().buttons;
  return buttons ? (this->*buttons)() : Buttons{{btnMiddleLeft, back()}};
}

FRBtnCommon::Buttons FRBtnCommon::ADConfigBtn() {
  if (!Ending::present().offersNow()) return {};
  return {{btnRight, ResultBtnState::BreakOutAD}, {btnMiddleLeft, ResultBtnState::ShowAD}};
}

// The button to collect after an advertisement, if one was offered.
FRBtnCommon::Buttons FRBtnCommon::ADOver() {
  // The qualified name calls this class's own version, even if a derived bar overrides
  // ADConfigBtn.
  if (FRBtnCommon::ADConfigBtn().empty()) return {};
  return {{btnRight, ResultBtnState::OverADGetDown}};
}

// --- the newer modes

namespace {
// These bars don't ask Ending, so the sets around an advertisement are listed without checking for
// an offer. Without awards, btnRight leaves through ToEnterFightUI, which OnClick calls directly.
class ModeBar : public FRBtnCommon {
 public:
  Buttons ConfigBtn() override {
    return {{btnRight, GameInfo::outcome().hasAddWards ? ResultBtnState::GetDownNoAD : ResultBtnState::ToEnterFightUI}};
  }
  Buttons ADConfigBtn() override { return {{btnRight, ResultBtnState::BreakOutAD}, {btnMiddleLeft, ResultBtnState::ShowAD}}; }
  Buttons ADOver() override { return {{btnRight, ResultBtnState::OverADGetDown}}; }
  void ToEnterFightUI() override { FightResult::LeaveBack(); }
};

class FRBtnMining : public ModeBar {};

class FRBtnPlanetRuins : public ModeBar {
  Buttons ConfigBtn() override {
    Buttons buttons = ModeBar::ConfigBtn();
    const Ref<Base_hangupcopy_init> ruins = Base_hangupcopy_init::table.first([](const Base_hangupcopy_init&) { return true; });
    // No stage follows cidMax, so the button is left out there, and also when the table has no
    // row.
    if (hasWon() && ruins && ruinsStage() != ruins->cidMax) buttons.push_back({btnMiddleRight, ResultBtnState::ToNextFight});
    return buttons;
  }
  std::string GetButtonName(ResultBtnState state) const override {
    return state == ResultBtnState::ToNextFight ? say("Result/nextStage") : ModeBar::GetButtonName(state);
  }
  void ToNextFight() override {
    // The next fight starts in the callback handed to the panel, not here. This needs a
    // ResultFrame whose panel is an FEVictoryCommon.
    cast<FEVictoryCommon>(cast<ResultFrame>(frBase)->content())->MoveY_ItemCell({this, [] { BattleLaunch::NextFight(ruinsFight()); }});
  }
};

class FRBtnSiegeCarChallenge : public ModeBar {};
}  // namespace

// The base named here is FRBtnCommon, because ModeBar has no description of its own.
DESCRIBE("M.Battle.UI.FRBtnMining", FRBtnMining, FRBtnCommon);
DESCRIBE("M.Battle.UI.FRBtnPlanetRuins", FRBtnPlanetRuins, FRBtnCommon);
DESCRIBE("M.Battle.UI.FRBtnSiegeCarChallenge", FRBtnSiegeCarChallenge, FRBtnCommon);

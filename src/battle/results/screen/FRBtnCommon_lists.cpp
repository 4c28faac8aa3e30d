// Which buttons each kind of fight has.
#include "battle/results/FightEndBase.h"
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

// The town announces them when the player is back.
static void rememberOpenedFunctions(int cid) {
  constexpr int byStage = 4;
  std::vector<std::string> opened = split(prefs().get(OpenFunc::announcementKey()));
  for (const Ref<Base_openFunc> row : OpenFunc::baseList.all())
    if (row->mid == cid && row->openType == byStage && row->tip() == 1 && !std::ranges::count(opened, text(row->typeID)))
      opened.push_back(text(row->typeID));
  prefs().set(OpenFunc::announcementKey(), join(opened));
}

// Not when something has opened that he should see first.
static bool mayGoOnAfter(const FightStartCommon& fight) {
  const Ref<Port_copy> stages = port<Port_copy>();
  if (!fight.nextPass || stages->hasOpenFunc(fight.oldLv) || (!fight.isPass && stages->hasOpenFuncCid(fight.id, true))) return false;
  const Ref<User_copy> stage = stages->GetSection(fight.id);
  if (!stage || stage->isPass == fight.isPass) return true;
  const std::vector<int> allowed = listOf<int>(Json(stage->baseData()->btnStatus));
  return allowed.size() != 4 || allowed[2] == 1;
}

FRBtnCommon::Buttons FRBtnCommon::StageButtons() const {
  Buttons buttons = CollectOr(ResultBtnState::ToCopy, true);
  if (!hasWon()) return buttons;
  const FightStartCommon& fight = *GameInfo::kind().as<FightStartCommon>();
  if (!fight.isPass && port<Port_copy>()->hasOpenFuncCid(fight.id, false)) rememberOpenedFunctions(fight.id);
  if (mayGoOnAfter(fight)) buttons.push_back({btnMiddleRight, ResultBtnState::NextCopy});
  return buttons;
}

// --- all kinds

static bool sideStoryGoesOn() { return GameInfo::kind().as<FightStartGaiden>()->nextPass != 0; }

FRBtnCommon::Buttons FRBtnCommon::CollectOr(ResultBtnState back, bool offersAd) const {
  if (!GameInfo::outcome().hasAddWards) return {{btnRight, back}};
  Buttons buttons{{btnRight, ResultBtnState::GetDownNoAD}};
  if (offersAd && FightResult::IsOfferOpen()) buttons.push_back({btnMiddleLeft, ResultBtnState::GetDownAD});
  return buttons;
}

FRBtnCommon::Buttons FRBtnCommon::ConfigBtn() {
  using enum ResultBtnState;
  using Kind = FightStartTypeEnum;
  const bool won = hasWon();
  const auto townOr = [&](ResultBtnState back) { return Buttons{{btnMiddleLeft, ToTown}, {btnLeft, back}}; };
  switch (GameInfo::kind().type) {
    case Kind::Common: return StageButtons();
    case Kind::DailyCopy: return {{btnMiddleLeft, ToTown}};
    case Kind::Arena: return CollectOr(ToArena, false);
    case Kind::LadderSuper: return CollectOr(ToArenaSuper, false);
    case Kind::BossWorld: return CollectOr(WorldBoss, won);
    case Kind::TimeLimitBoss: return CollectOr(ToCityFightTimeLimitBoss, won);
    case Kind::BossGuild: return CollectOr(BossGuild, won);
    case Kind::Santa: return CollectOr(ToBiographies, won);
    case Kind::Siege: return CollectOr(ToCityFight, won);
    case Kind::Pets: return CollectOr(ToPets, won);
    case Kind::Hunt: return townOr(ToHunt);
    case Kind::RobGold: return townOr(ToRobGold);
    case Kind::Ladder: return townOr(ToLadder);
    case Kind::Rank: return townOr(Rank);
    case Kind::TeamBoss: return townOr(TeamBoss);
    case Kind::Guild: return townOr(Guild);
    case Kind::TentCamp: return townOr(ToCamp);
    case Kind::Campaign: return townOr(Campaign);
    case Kind::Famous: return townOr(Famous);
    case Kind::Gaiden:
      return {{btnLeft, Gaiden}, {btnMiddleLeft, GaidenReFight}, {btnRight, GaidenNextCopy, false, won && sideStoryGoesOn()}};
    case Kind::Wulin: return {{btnLeft, Wulin}};
    case Kind::Reward: return {{btnLeft, Reward}};
    case Kind::Chest: return {{btnLeft, ToChest}};
    case Kind::ProtectionCarriage: return {{btnLeft, ToProtect}};
    case Kind::Endless: return {{btnRight, ToEndless}};
    case Kind::BossWorldHelp: return {{btnRight, ToTown}, {btnLeft, WorldBoss}};
    case Kind::Homeland: return {{btnLeft, ToTown}, {btnMiddleLeft, ToPrison}};
    case Kind::Escort: return {{btnLeft, ToTownNoData}, {btnMiddleLeft, ToEscort}};
    case Kind::Maze: return {{btnLeft, ToTown}, {btnMiddleLeft, ToMaze}};
    case Kind::Team: return {{btnLeft, ToTown, false, !won}, {btnMiddleLeft, TeamBoss, false, !won}};
    case Kind::Tower: return {{btnLeft, Tower}, {btnMiddleLeft, won ? NextTower : ToTown, false, !won || towerHasNextLayer()}};
    case Kind::EquipTower: return {{btnMiddleLeft, ToEquipTower}, {btnRight, NextEquipTower, false, won && equipTowerGoesOn()}};
    default: return {{btnMiddleLeft, ToPets}};
  }
}

static bool offersMoreWhenWon(const FightStartType& kind) {
  return kind.isArena() || kind.isArenaSuper() || kind.isBossWorld() || kind.isTimeLimtBoss() || kind.isBossGuild() || kind.isSiege() ||
         kind.isPets();
}

FRBtnCommon::Buttons FRBtnCommon::ADConfigBtn() {
  const FightStartType& kind = GameInfo::kind();
  if (!kind.isCopy() && !kind.isSanta() && !(hasWon() && offersMoreWhenWon(kind))) return {};
  return {{btnRight, ResultBtnState::BreakOutAD}, {btnMiddleLeft, ResultBtnState::ShowAD}};
}

// Whoever was offered an advertisement can collect after it.
FRBtnCommon::Buttons FRBtnCommon::ADOver() {
  if (FRBtnCommon::ADConfigBtn().empty()) return {};
  return {{btnRight, ResultBtnState::OverADGetDown}};
}

// --- the newer modes

namespace {
class ModeBar : public FRBtnCommon {
 public:
  Buttons ConfigBtn() override {
    return {{btnRight, GameInfo::outcome().hasAddWards ? ResultBtnState::GetDownNoAD : ResultBtnState::ToEnterFightUI}};
  }
  Buttons ADConfigBtn() override { return {{btnRight, ResultBtnState::BreakOutAD}, {btnMiddleLeft, ResultBtnState::ShowAD}}; }
  Buttons ADOver() override { return {{btnRight, ResultBtnState::OverADGetDown}}; }
};

class FRBtnMining : public ModeBar {
  void ToEnterFightUI() override { FightResult::LeaveTo("DigAStar"); }
};

class FRBtnPlanetRuins : public ModeBar {
  Buttons ConfigBtn() override {
    Buttons buttons = ModeBar::ConfigBtn();
    const Ref<Base_hangupcopy_init> ruins = Base_hangupcopy_init::table.first([](const Base_hangupcopy_init&) { return true; });
    if (hasWon() && ruins && ruinsStage() != ruins->cidMax) buttons.push_back({btnMiddleRight, ResultBtnState::ToNextFight});
    return buttons;
  }
  std::string GetButtonName(ResultBtnState state) const override {
    return state == ResultBtnState::ToNextFight ? say(17026) : ModeBar::GetButtonName(state);
  }
  void ToEnterFightUI() override { FightResult::LeaveTo("StarRelics"); }
  void ToNextFight() override {
    cast<FEVictoryCommon>(cast<ResultFrame>(frBase)->content())->MoveY_ItemCell({this, [] { BattleLaunch::NextFight(ruinsFight()); }});
  }
};

class FRBtnSiegeCarChallenge : public ModeBar {
  void ToEnterFightUI() override {
    const Ref<FightEndSiegeCarChallenge> end = cast<FightEndSiegeCarChallenge>(GameInfo::descriptor().fightEndBase);
    FightResult::LeaveTo(end->endRetunViewName, end->endReturnData);
  }
};
}  // namespace

DESCRIBE("M.Battle.UI.FRBtnMining", FRBtnMining, FRBtnCommon);
DESCRIBE("M.Battle.UI.FRBtnPlanetRuins", FRBtnPlanetRuins, FRBtnCommon);
DESCRIBE("M.Battle.UI.FRBtnSiegeCarChallenge", FRBtnSiegeCarChallenge, FRBtnCommon);

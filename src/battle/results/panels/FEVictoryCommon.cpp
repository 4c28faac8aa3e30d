/*
 * Shows the awards, gold, experience, ranks and stars of a finished fight, then plays their
 * collection before the battle is left. Reset starts viewAwake, which fills the panel one frame
 * later. Collecting is a chain of callbacks: the cells move, then a box opens or coins fly if
 * there are any, then the caller's onComplete runs. progress guards that chain, and its steps
 * share the record in vo.
 */
#include "battle/results/panels/FEVictoryCommon.h"

#include "battle/results/FightResult.h"
#include "battle/results/questions.h"
#include "battle/results/screen/FEExp.h"
#include "battle/results/screen/FightEndCellItemList.h"
#include "battle/results/screen/widgets.h"
#include "battle/session/FightStartPvp.h"
#include "battle/session/GameInfo.h"
#include "data/columns.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "engine/motion/tween.h"
#include "services/Language.h"
#include "stage/sound/SoundManager.h"
#include "ui/effects/MoveGold.h"
#include "ui/tips/TipPort.h"

DESCRIBE("M.Battle.UI.FEVictoryCommon", FEVictoryCommon, AwardPanel, starCtrl, txtRank, txtBestRank, txtNothing, goAwardList, mainExp,
         txt_gold, delayBtn, fullStar);

static bool isGold(const std::string& entry) { return kindOfEntry(entry) == "gold"; }

void FEVictoryCommon::Init(const Ref<FightEndVo>& record) {
  AwardPanel::Init(record);
  if (delayBtn) frBase->hideBtn = true;
  show(goAwardList, false);
}

void FEVictoryCommon::Reset(const Ref<FightEndVo>& record) {
  vo = record;
  if ((commonVo = cast<FightEndCommonVo>(record))) run(viewAwake());
}

void FEVictoryCommon::ShowRanks() {
  if (const Ref<FightEndBossWorldVo> boss = cast<FightEndBossWorldVo>(vo); boss && boss->rank > 0)
    setText(txtRank, say("Ranking/rank", boss->rank));
  const Ref<FightEndArenaVo> ladder = cast<FightEndArenaVo>(vo);
  const Ref<FightStartArena> arena = GameInfo::kind().as<FightStartArena>();
  if (!ladder || ladder->curRank < 0) return;
  // A smaller rank is better: going from 50 to 42 gives 8 and an up arrow, from 42 to 50 gives -8,
  // shown as 8 with a down arrow. If mRank is 0 there is nothing to compare, and no arrow appears.
  const int climbed = arena && arena->mRank ? arena->mRank - ladder->curRank : 0;
  const char* const change = climbed > 0 ? " <color=#FF6400FF>↑{0}</color>" : climbed < 0 ? " <color=#FF5A00FF>↓{0}</color>" : "";
  setText(txtRank, say("Result/rank", ladder->curRank) + format(change, std::abs(climbed)));
  setText(txtBestRank, say("Result/bestRank", ladder->bestRank));
}

Routine FEVictoryCommon::viewAwake() {
  co_await frame();
  ShowRanks();
  // Must come before the gold loop, as it can append an advertisement's awards to vo->awards,
  // which that loop reads.
  ShowAwards();
  int64_t goldBefore = loadedPlayer()->gold;
  // The player's gold is taken to include the awards, so they come off again: with 1200 now and a
  // gold entry of 200, the label starts from 1000, and goldVOcb later raises it to 1200.
  for (const std::string& entry : split(vo->awards))
    if (isGold(entry)) goldBefore -= countOfEntry(entry);
  setText(txt_gold, shortNumber(double(goldBefore)));

  setText(txtNothing, vo->awards.empty() && commonVo->expRole <= 0 ? say("Result/nothing") : "");
  reveal(goAwardList);
  show(mainExp, commonVo->expRole > 0);
  if (commonVo->expRole > 0) {
    mainExp->SetExp(commonVo->expRole, commonVo->lastExp, commonVo->lv, commonVo->gold);
    mainExp->StartRun();
  }
  ShowStars(starCtrl, fullStar ? 3 : std::max(vo->star, -1));
  showTeachInFight();
  frBase->ResetBtn();
  if (!IsCollectedByBar()) setText(txt_gold, shortNumber(double(loadedPlayer()->gold)));  // no gold will fly there
}

// --- collecting

void FEVictoryCommon::Collect(bool) {
  MoveY_ItemCell({this, [this] { InvokeOverBtn(); }});
}

// Plays the collecting, but only once: the server can refuse the fight that onComplete asks for, and the player then presses again.
void FEVictoryCommon::MoveY_ItemCell(Callback<> onComplete) {
  if (progress == Collected) return onComplete();
  // A press while the collecting still plays is dropped together with its onComplete. The first
  // press sets Collecting and goes on.
  if (std::exchange(progress, Collecting) == Collecting) return;
  const Callback<> done{this, [this, onComplete] { progress = Collected, onComplete(); }};
  itemCtrl->MoveY(int(itemCtrl->listCell().size()), {this, [this, done] { OpenBox(done); }});
}

void FEVictoryCommon::OpenBox(Callback<> onComplete) {
  constexpr int boxType = 15;
  const std::vector<std::string> entries = split(vo->awards);
  // The first box found ends the search: openBoxes takes over onComplete, and no coins fly.
  for (const std::string& entry : entries)
    if (const Ref<Base_item> item = CommonCellData(Any(entry)).originData.as<Base_item>(); item && item->type == boxType)
      return openBoxes(kindOfEntry(entry) + ":1", onComplete);
  if (std::ranges::any_of(entries, isGold)) MoveGold(onComplete);
  else onComplete();
}

void FEVictoryCommon::MoveGold(Callback<> onComplete) {
  constexpr double flight = 0.6;
  const auto coins = make<MoveGoldVo>();
  coins->num = 10;
  coins->speed = 35;
  coins->randomTime = .3f;
  coins->IsFront = false;
  coins->cb = {this, &FEVictoryCommon::goldVOcb};
  for (const Ref<FightEndCell>& cell : itemCtrl->listCell())
    if (isGold(cell->entry)) coins->itemVos.push_back({&cell->object(), &txt_gold->object(), cell->entry});
  tip()->MoveGold(coins);
  SoundManager::PlayKeySound2D("GetPrizeTip", {.busName = "UI"});
  // The chain goes on after a fixed 0.6 seconds and does not wait for goldVOcb.
  after(flight, [onComplete] { onComplete(); });
}

void FEVictoryCommon::goldVOcb() {
  setText(txt_gold, shortNumber(double(loadedPlayer()->gold)));
  txt_gold->object().local.scale = {1.2f, 1.2f, 1};
  scale(&txt_gold->object(), {1, 1, 1}, 0.15);
}

void FEVictoryCommon::InvokeOverBtn() { FightResult::LeaveBack(); }

namespace {
// Adds nothing but a type of its own, so that DESCRIBE can register it under the panel name that
// the Santa row uses.
class FEVictorySanta : public FEVictoryCommon {};
}  // namespace
DESCRIBE("M.Battle.UI.FEVictorySanta", FEVictorySanta, FEVictoryCommon);

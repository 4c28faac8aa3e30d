/*
 * Turns a way to a stage into a list row with a go button and a sweep button, and puts such rows
 * in order. stageOf brings three tables into one shape, ListedStage, which both inOrder and
 * UpdateUI work from. UpdateUI sets isOpen and sweepVO, which the button checks and clicks read
 * later, so it has to run first. Changes to items or to the player's data refresh only the sweep
 * button, while a reset of attempts goes through UpdateUI again.
 */
#include "features/bag/sources/StageWay.h"

#include "data/OpenFunc.h"
#include "data/items/ItemPort.h"
#include "data/player/UserPort.h"
#include "data/player/VipPort.h"
#include "data/stages/Port_copy.h"
#include "data/stages/campaign.h"
#include "engine/core/sorting.h"
#include "ui/blocks/needs.h"

namespace bag {

DESCRIBE("zelq.ui.getway.StageWay", StageWay, void, txt_title, Allstar, btnSweep, btnGoto, lockObj, onClickTo, onClickSweep);

namespace {

// A row in the list: a stage of the story, of a side story or of a campaign.
struct ListedStage {
  Ref<StageRow> row;
  Ref<StageProgress> record;  // null: the player hasn't reached it
  bool isOffered = false;     // its kind of stage is unlocked
  // Compared from left to right, so (5, 4, 0) ranks above (5, 3, 1), and both above (4, 9, 0). The
  // parts come from different columns in each table, so places should be compared within one kind
  // of stage.
  std::tuple<int, int, int> place;
  std::string title;
};

ListedStage ofStory(const GetWayToVo& way) {
  const Ref<Base_copy> row = Base_copy::table.find(way.copyID);
  // An ID without a row gives no record either, so UpdateUI draws such a stage as closed.
  if (!row) return {};
  const bool isElite = way.copyType == Base_copy::TYPE_ELITE, isStory = way.copyType == Base_copy::TYPE_MAIN;
  const char* kind = isStory ? "Ways/stageOf" : isElite ? "Ways/eliteStageOf" : "Ways/hardStageOf";
  // Only elite stages have an unlock of their own here; for other story stages the record alone
  // decides.
  return {row,
          port<Port_copy>()->GetCopyBuyID(row->id),
          !isElite || OpenFunc::IsOpen(BtnFuncCellType::j精英副本),
          {row->part, row->pass, row->type},
          say(kind) + way.name()};
}

ListedStage ofSideStory(int cid) {
  const Ref<Base_copyactivity_outcast> row = Base_copyactivity_outcast::table.find(cid);
  if (!row) return {};
  return {row,
          sideStoryRecord(cid),
          OpenFunc::IsOpen("Swordsman", {}, false),
          {row->chapter, row->stage, row->pass},
          format("{0} {1}-{2}", row->conditionInfo, row->stage, row->pass)};
}

ListedStage ofCampaign(int cid) {
  const Ref<Base_copyactivity_campaign> row = Base_copyactivity_campaign::table.find(cid);
  if (!row) return {};
  return {row,
          reachedCampaign(cid).as<User_copyactivity_campaign>(),
          OpenFunc::IsOpen("Campaign", {}, false),
          {row->chapter, row->pass, row->type},
          row->name + " " + text(row->pass) + (row->type == 0 ? say("Ways/normal") : say("Ways/hard"))};
}

ListedStage stageOf(const GetWayToVo& way) {
  if (way.gotoType == GoToType::CopySword) return ofSideStory(way.copyID);
  return way.gotoType == GoToType::CopyCampaign ? ofCampaign(way.copyID) : ofStory(way);
}

Ref<CopySweepBtnStatusVO> sweepOf(const Ref<StageProgress>& record) {
  if (const Ref<User_copy> story = cast<User_copy>(record)) return make<CopySweepBtnStatusVO>(story);
  if (const auto side = cast<User_copyactivity_outcast>(record)) return make<CopySweepBtnStatusVO>(side);
  // A campaign's record matches neither cast, and the null makes UpdateUI hide the sweep button.
  return nullptr;
}

}  // namespace

std::vector<Ref<GetWayToVo>> StageWay::inOrder(std::vector<Ref<GetWayToVo>> ways) {
  std::map<const GetWayToVo*, std::tuple<int, int, int>> places;
  for (const Ref<GetWayToVo>& way : ways) {
    const ListedStage stage = stageOf(*way);
    // A record implies a row, so openLv can be read after the first test. A stage without a
    // record, or above the player's level, gets -1 and sinks to the end of the descending sort.
    places[way.get()] = stage.record && loadedPlayer()->lv >= stage.row->openLv ? stage.place : std::tuple(-1, 0, 0);
  }
  sortBy(ways, [&](const Ref<GetWayToVo>& a, const Ref<GetWayToVo>& b) { return places[a.get()] > places[b.get()]; });
  return ways;
}

void StageWay::onCreate() {
  port<ItemPort>()->onValueChanged.add(this, &StageWay::showSweep);
  port<UserPort>()->onValueChanged.add(this, &StageWay::showSweep);  // the player can buy provisions without leaving the list
}

void StageWay::UpdateUI() {
  const ListedStage stage = stageOf(*Data());
  isOpen = stage.record && stage.isOffered;
  sweepVO = isOpen ? sweepOf(stage.record) : nullptr;
  setText(txt_title, stage.title);
  Allstar->have = isOpen ? stage.record->starNum : 0;
  Allstar->most = 3;
  show(lockObj, !isOpen);
  show(btnSweep, bool(sweepVO));
  // On a closed stage the check fails with or without tell; tellWhyClosed runs only when a reason
  // is wanted.
  needs(btnGoto, this, [this](bool tell) { return isOpen ? GetWayPortV2::isElsewhere(*Data(), tell) : tell && tellWhyClosed(); });
  needs(btnSweep, this, &StageWay::maySweep);
  showSweep();
}

void StageWay::showSweep() {
  if (!sweepVO) return;
  sweepVO->SetData();
  // Both states are labelled as a reset, but maySweep lets only canReset through, and onClickSweep
  // then asks for the reset. usedUp is refused with its reason.
  const bool isUsedUp = sweepVO->status == CopySweepBtnStatusVO::usedUp || sweepVO->status == CopySweepBtnStatusVO::canReset;
  setText(btnSweep->label, isUsedUp ? say("Stage/reset") : say("Ways/sweep"));
}

bool StageWay::tellWhyClosed() const {
  const GetWayToVo& way = *Data();
  const bool ofSide = way.gotoType == GoToType::CopySword, ofCampaign = way.gotoType == GoToType::CopyCampaign;
  // For side stories and campaigns the lock of the feature comes first. The hint about the
  // previous stage is given only if the feature itself is open.
  if (!ofSide && !ofCampaign) Port_copy::TipNoOpenCopy(way.copyID);
  else if (OpenFunc::IsOpen(ofSide ? "Swordsman" : "Campaign", {}, true)) tip()->ViewSys(say("请先完成上一关再试"));
  return false;
}

bool StageWay::maySweep(bool tell) {
  if (!sweepVO || sweepVO->status == CopySweepBtnStatusVO::allowed || sweepVO->status == CopySweepBtnStatusVO::canReset) return true;
  if (tell) {
    sweepVO->TipSys();
    refused(sweepVO->status);
  }
  return false;
}

void StageWay::onClickTo() {
  GetWayPortV2::ToSys(*Data());
  left();
}

void StageWay::onClickSweep() {
  if (!sweepVO) return;
  if (sweepVO->status == CopySweepBtnStatusVO::canReset) return askToReset();
  // Takes wanted and leaves it empty, so a later sweep can't inherit it.
  const auto sweep = make<RaidsV2VO>(RaidsV2VO::toSweep, sweepVO->data, std::exchange(RaidsV2VO::wanted, ""));
  GetWayPortV2::CloseTip();
  OpenUI("RaidsV2", {.parent = container(Layer::Top), .data = sweep});
  left();
}

static std::string moreResetsByVip() {
  const auto next = VipPort::GetVipNextNum("resetEliteT");
  return next ? "\n" + say("Vip/allowsMore", next->lv, next->more) : "";
}

void StageWay::askToReset() {
  // After the reset, UpdateUI builds a new sweepVO from the record, so label and check follow the
  // new state.
  sweepVO->askToReset(say("Ways/resetsLeft", sweepVO->resetNumToday) + moreResetsByVip(),
                      {this, [this] { tip()->ViewSys(say("Ways/attemptsReset")), UpdateUI(); }});
}

}  // namespace bag
